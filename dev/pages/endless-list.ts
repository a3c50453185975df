import { El } from '../../src/core/elements';
import { InfiniteScroller } from '../../src/core/ui/lists/infinite-scroller';
import type { DevelopmentPage } from '../development-page';
import './endless-list.css';

const COUNT = 10_000;
const SENTENCE = 'The lamp turned once more over the black water, and nobody on the pier said a word. ';

interface Row {
  commentId: number;
  text: string;
}

/** Texts of one to six sentences: every row has a height of its own. */
const row = (commentId: number): Row => ({
  commentId,
  text: SENTENCE.repeat(1 + ((commentId * 7919) % 6)),
});

export const page: DevelopmentPage = {
  title: 'Endless list: 10,000 uneven rows',
  group: 'Interface',
  open(host, scope) {
    const container = El('div', 'endless-list');
    host.append(container);
    const scroller = new InfiniteScroller<Row>(
      container,
      {
        getMessageCount: () => COUNT,
        createTombstone: () => El('div', 'endless-list-row tombstone'),
        render(item, recycled) {
          const element = recycled ?? El('div', 'endless-list-row', [El('h3'), El('p')]);
          element.querySelector('h3')!.textContent = `Comment ${item.commentId}`;
          element.querySelector('p')!.textContent = item.text;
          return element;
        },
        async fetch(_type, _run, loadedCount) {
          await new Promise(resolve => setTimeout(resolve, 30));
          return Array.from({ length: 50 }, (_, index) => row(loadedCount + index));
        },
      },
      'comment',
      Array.from({ length: 50 }, (_, index) => row(index)),
    );
    scope.add(() => scroller.dispose());
  },
};
