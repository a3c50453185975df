/*
 * Checks two things that the header does on window events: it tries a failed portrait again, and
 * it redraws the hearts.
 */
import { expect, test, vi } from 'vitest';
import { Hearts } from '../../account/player/balances';
import { preloadImage } from '../loaders/loading-look';
import { app } from '../registry';
import { Header } from './header';

vi.mock('../loaders/loading-look', () => ({ preloadImage: vi.fn() }));

test('a portrait that could not be loaded shows once the network is back', async () => {
  document.body.innerHTML = '<div id="header-container"></div>';
  // The first load fails and later ones succeed.
  vi.mocked(preloadImage).mockRejectedValueOnce(new Error('offline')).mockResolvedValue();
  new Header({} as never).updateProfilePic('/portrait.png');
  // Gives the rejection its turn, so that the online listener exists before the event is sent.
  await Promise.resolve();
  const portrait = document.querySelector<HTMLElement>('.profile_button')!;
  expect(portrait.style.backgroundImage).toBe('');
  window.dispatchEvent(new Event('online'));
  await vi.waitFor(() => expect(portrait.style.backgroundImage).toContain('/portrait.png'));
});

test('a new balance shows as thousands from 1,000 on', () => {
  document.body.innerHTML = '<div id="header-container"></div>';
  new Header({} as never);
  // Set after the header was made, which reads app.hearts only when it draws the amount.
  app.hearts = new Hearts({} as never, { logEvent() {} } as never);
  app.hearts.setHearts(1500);
  expect(document.querySelector('.user-heart-amount')!.textContent).toBe('1.5 k');
});
