/*
 * Checks that a card which reports missing data looks its story up again, and drops the message,
 * once the browser says that it is online.
 */
import { expect, it } from 'vitest';
import type { Lobby } from '../../../contracts/live/records';
import { app } from '../../app/registry';
import { LiveStreamsPreviewItem } from './live-streams-preview-item';

it('asks again for a story that couldn’t be had without the network', async () => {
  let story: object | undefined;
  // The stub reads the variable at the time of the call, so the assignment below changes the next
  // answer.
  Object.assign(app, { episodes: { getStoryInfo: async () => story } });
  const { el } = new LiveStreamsPreviewItem({ story_id: 1 } as Lobby, async () => undefined);
  await expect.poll(() => el.textContent).toContain('missing data');
  story = { book: {} };
  window.dispatchEvent(new Event('online'));
  await expect.poll(() => el.textContent).not.toContain('missing data');
});
