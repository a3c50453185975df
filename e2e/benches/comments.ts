/*
 * Fills the thread of the story on the cover with 5,000 comments, then looks at its board in three
 * ways: what repeated openings leave behind, how the long list behaves under flicks, and how soon
 * a tap shows the first comment. `open` and `close` wait until the board has its comments or is
 * gone, so that no round runs into the next. The phone is slowed only after the openings are
 * counted, and the network only before the timed taps.
 */
import type { CommentsApi } from '../../contracts/comments';
import { PRAISE } from '../../services/community/comment-talk';
import { crowd } from '../../services/community/people';
import { sampleLibrary } from '../../services/sample-library';
import { commentsOn } from '../driver/comments';
import type { StandIn } from '../driver/stand-in';
import { type Bench, median } from '../measures/bench';
import { timeEmptyDialog } from '../measures/empty-dialog';
import { flickedList } from '../measures/flicked-list';
import { growth } from '../measures/growth';
import { LONG_TASK_MS, slowDown, slowNetwork } from '../measures/slow-phone';
import { repeatTaps, tapToPaint } from '../measures/taps';

const COMMENTS = 5000;
/**
 * Serves both as the element that scrolls and as the root under which elements are counted.
 */
const ROWS = '.comment-list__rows';
/** Longer than the cover's guard against double taps. */
const PAUSE = 900;

/**
 * The title must belong to a library record with at least one episode; otherwise the lookup
 * throws. Authors take turns through `crowd`.
 */
function writeLongThread({ services }: StandIn, title: string) {
  const story_id = sampleLibrary().find(({ record }) => record.title === title)!.episodes[0]!.storyId;
  for (let count = 0; count < COMMENTS; count++) {
    // Start and length both go round, which gives comments of uneven height: number 23 starts at
    // entry 3 and takes up to four entries.
    const message = PRAISE.slice(count % 20)
      .slice(0, 1 + (count % 4))
      .join(' ');
    const ask = services.community!.as(crowd[count % crowd.length]!).server<CommentsApi>('/game/v4');
    ask('/postStoryMessage', { story_id, branch: 'intro', message });
  }
}

export const bench: Bench = {
  services: { community: true },
  async run(standIn) {
    const phone = await standIn.phone();
    const comments = commentsOn(phone);
    // Reading the title off the cover makes sure that the filled thread is the one the board will
    // open.
    writeLongThread(standIn, (await comments.cover.locator('.cover__title').textContent())!);
    const close = async () => {
      await phone.fire('backbutton');
      await phone.page.locator('.comment-board').waitFor({ state: 'detached' });
    };
    const open = async () => {
      await comments.openBoard();
      await comments.pane.locator('.comment').first().waitFor();
    };
    // The two counts are 30 openings apart, so what the first few load for good doesn't look like
    // a leak.
    const grown = await growth(phone, 3, 33, () => open().then(close));

    await slowDown(phone);
    await open();
    const list = await flickedList(phone, { list: ROWS, row: '.comment' });
    const countElements = () => phone.page.locator(`${ROWS} *`).count();
    // The pause lets the list settle after the jump. The count that follows is the yardstick for
    // the most elements seen while flicking, so it has to be taken on the same open board.
    await phone.page.locator(ROWS).evaluate(rows => rows.scrollTo(0, 2500));
    await phone.page.waitForTimeout(PAUSE);
    const atThirdPage = await countElements();
    await close();

    await slowNetwork(phone);
    // The empty dialog gets the same number of taps and the same pauses as the board, so the ratio
    // of the medians shows what the comments themselves add.
    const empty = await repeatTaps(phone, 7, PAUSE, () => timeEmptyDialog(phone));
    const board = await repeatTaps(phone, 7, PAUSE, async () => {
      const time = await tapToPaint(phone, comments.cover.locator('.showcase-story-comments'), '.comment');
      await close();
      return time;
    });
    return [
      { name: 'Comments: tap to first comment (ms)', value: median(board) },
      {
        name: 'Comments: the same against an empty dialog',
        value: median(board) / median(empty),
        limit: 1.5,
      },
      { name: 'Thread of 5,000: distance flicked down (px)', value: list.distance },
      {
        name: 'Thread of 5,000: most elements against those at page 3',
        value: list.elements / atThirdPage,
        limit: 1.2,
      },
      { name: 'Thread of 5,000: jumps', value: list.jumps, limit: 0 },
      { name: 'Thread of 5,000: longest task (ms)', value: list.longestTask, limit: LONG_TASK_MS },
      { name: 'Comments: elements after 30 more openings', value: grown.elements, limit: 1.02 },
      { name: 'Comments: listeners after 30 more openings', value: grown.listeners, limit: 1.02 },
    ];
  },
};
