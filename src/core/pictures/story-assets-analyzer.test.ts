/*
 * Feeds the same episode three times to one analyzer and reads the totals from the arguments of a
 * silenced `console.table`. The analyzer keeps its counts from call to call until `init` clears
 * them, so the order of the calls matters. Stubbed looks give ann a body and a mouth for each
 * expression, and the player no picture.
 */
import { expect, test, vi } from 'vitest';
import type { EpisodeContent } from '../../../contracts/story-content';
import { StoryAssetsAnalyzer } from './story-assets-analyzer';

test('steps are counted by character and by picture over all episodes, until it starts afresh', () => {
  vi.spyOn(console, 'log').mockReturnValue();
  const table = vi.spyOn(console, 'table').mockReturnValue();
  const analyzer = new StoryAssetsAnalyzer({
    getPlayerAvatarProps: () => undefined,
    getComposition: ({ expression }) => [{ src: 'body/tan.png' }, { src: `mouth/${expression}.png` }],
  });
  const says = (alias: string, expression?: string) => ({
    type: 'Dialogue',
    character: { alias, expression },
  });
  // Three of the five steps count: "nobody" isn't among the episode's characters, and the Text
  // step has no character. The player's step adds to "you" but to no picture, so tan.png stands at
  // 2, from ann's two steps.
  const steps = [says('you'), says('ann', 'smile'), says('nobody'), { type: 'Text' }, says('ann', 'sad')];
  const episode = {
    branches: { intro: { steps }, empty: {} },
    characters: { ann: { name: 'Ann' }, you: { name: 'You', isPlayer: true } },
  } as unknown as EpisodeContent;

  analyzer.getCharactersRepeatedNum('book', episode);
  expect(table.mock.calls).toEqual([
    [
      [
        ['tan.png', 2],
        ['smile.png', 1],
        ['sad.png', 1],
      ],
    ],
    [
      [
        ['ann', 2],
        ['you', 1],
      ],
    ],
  ]);
  analyzer.getCharactersRepeatedNum('book', episode);
  // Each call prints the pictures first and the characters second, so the last call holds the
  // characters.
  expect(table.mock.lastCall).toEqual([
    [
      ['ann', 4],
      ['you', 2],
    ],
  ]);
  analyzer.init();
  analyzer.getCharactersRepeatedNum('book', episode);
  expect(table.mock.lastCall).toEqual([
    [
      ['ann', 2],
      ['you', 1],
    ],
  ]);
});
