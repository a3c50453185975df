import { expect, test, vi } from 'vitest';
import { preloadImage } from '../loaders/loading-look';
import { Header } from './header';

vi.mock('../loaders/loading-look', () => ({ preloadImage: vi.fn() }));

test('a portrait that could not be loaded shows once the network is back', async () => {
  document.body.innerHTML = '<div id="header-container"></div>';
  vi.mocked(preloadImage).mockRejectedValueOnce(new Error('offline')).mockResolvedValue();
  new Header({} as never).updateProfilePic('/portrait.png');
  await Promise.resolve();
  const portrait = document.querySelector<HTMLElement>('.profile_button')!;
  expect(portrait.style.backgroundImage).toBe('');
  window.dispatchEvent(new Event('online'));
  await vi.waitFor(() => expect(portrait.style.backgroundImage).toContain('/portrait.png'));
});
