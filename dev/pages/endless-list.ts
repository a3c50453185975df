/*
 * Feeds an infinite scroller with 10,000 comments that are computed from their ids, so that an id
 * gives the same row each time it is asked for. The first page goes in with the constructor; later
 * ones come from fetch, which goes on from the count already loaded.
 */
import { El } from '../../src/core/elements';
import { sleep } from '../../src/core/timing/waits';
import { InfiniteScroller } from '../../src/core/ui/lists/infinite-scroller';
import type { DevelopmentPage } from '../development-page';
import './endless-list.css';

const COUNT = 10_000;
const PAGE = 50;
const READERS = ['Mira Vale', 'Tomasz', 'A. Okonjo', 'ines_reads', 'Night Ferry', 'Jun'];
const SENTENCES = [
  'The lamp turned once more over the black water, and nobody on the pier said a word.',
  'I chose the letter.',
  'Who else went back to the chapel first?',
  'That ending!',
  'She knew the whole time, and I only saw it on my second reading.',
  'The tram scene is my favourite by far.',
];

interface Row {
  commentId: number;
  name: string;
  text: string;
}

/**
 * The modulo wraps any seed of zero or more into the list, which must not be empty. Row 3 takes
 * name 93 % 6 = 3, 'ines_reads', and 1 + 23757 % 6 = 4 sentences, at 3, 2, 1 and 0.
 */
const pick = <Value>(values: readonly Value[], seed: number) => values[seed % values.length]!;

/** Comments of one to six sentences: every row has a height of its own. */
const row = (commentId: number): Row => ({
  commentId,
  name: pick(READERS, commentId * 31),
  text: Array.from({ length: 1 + ((commentId * 7919) % 6) }, (_, index) =>
    pick(SENTENCES, commentId + index * 5),
  ).join(' '),
});

const rows = (from: number) => Array.from({ length: PAGE }, (_, index) => row(from + index));

export const page: DevelopmentPage = {
  title: 'Endless list',
  group: 'Interface',
  intro: '10,000 comments of uneven height. Only those near the screen have elements.',
  open(host, scope) {
    const container = El('div', 'endless-list');
    host.classList.add('endless-list-holder');
    host.append(container);
    const scroller = new InfiniteScroller<Row>(
      container,
      {
        getMessageCount: () => COUNT,
        createTombstone: () => El('div', 'endless-list-row tombstone'),
        render(item, recycled) {
          // A recycled element has come through here before, so its heading and paragraph exist
          // and only their texts change.
          const element = recycled ?? El('div', 'endless-list-row', [El('h3'), El('p')]);
          element.dataset.id = String(item.commentId);
          element.querySelector('h3')!.textContent = item.name;
          element.querySelector('p')!.textContent = item.text;
          return element;
        },
        // The loaded count serves as the next first id, which holds because ids start at 0 and
        // pages are whole: 200 pages of 50 make up COUNT exactly.
        async fetch(_type, _run, loadedCount) {
          await sleep(30);
          return rows(loadedCount);
        },
      },
      'comment',
      rows(0),
    );
    scope.add(() => scroller.dispose());
  },
};
