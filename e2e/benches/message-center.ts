import type { CommentsApi } from '../../contracts/comments';
import { messagesOf } from '../../services/comments/messages';
import { PRAISE } from '../../services/community/comment-talk';
import { crowd } from '../../services/community/people';
import { fileActivity, type News } from '../../services/messages/activity';
import { messagesOn } from '../driver/messages';
import { playerIdOf } from '../driver/room-phones';
import type { StandIn } from '../driver/stand-in';
import { type Bench, median } from '../measures/bench';
import { timeEmptyDialog } from '../measures/empty-dialog';
import { flickedList } from '../measures/flicked-list';
import { growth } from '../measures/growth';
import { LONG_TASK_MS, slowDown, slowNetwork } from '../measures/slow-phone';
import { repeatTaps, tapToPaint } from '../measures/taps';

/**
 * The row names below spell this number out, so a change here has to be made there as well.
 */
const ITEMS = 2000;
const ROWS = '.message-panel';
const PAUSE = 400;

/**
 * The top-level message of story 7101 has to exist before this runs, as all replies are hung below
 * it. People, texts and kinds are each picked by remainder, so the result is the same in every
 * run: count 0 files a reply, 1 a like, 2 a group chat, 3 a reply again.
 */
function fillFeed({ services: { state, community } }: StandIn, playerId: string) {
  const parent = messagesOf(state).first({ storyId: 7101, branch: 'intro', parentId: null })!;
  for (let count = 0; count < ITEMS; count++) {
    const person = crowd[count % crowd.length]!;
    const text = PRAISE[count % PRAISE.length]!;
    const reply = { story_id: 7101, branch: 'intro', parent_id: parent.id, message: text };
    // A reply is posted in every round, also for a like or a group chat, because all three kinds
    // refer to a message by this id.
    const { id } = community!.as(person).server<CommentsApi>('/game/v4')('/postStoryReply', reply) as {
      id: number;
    };
    const extra = { user: { name: person.name }, channel: { name: 'Theories' }, message: { text } };
    const kinds: News[] = [
      { type: 'reply', id },
      { type: 'like', id },
      { type: 'group_chat', subType: 1, channelId: 'theories', messageId: id, extra },
    ];
    state.transaction(() => fileActivity(state, playerId, kinds[count % kinds.length]!, person.playerId));
  }
}

export const bench: Bench = {
  services: { community: true },
  async run(standIn) {
    const phone = await standIn.phone();
    const messages = messagesOn(phone);
    fillFeed(standIn, await playerIdOf(phone));
    // Waits until the screen is hidden, or the next tap on the bell could meet the list of the
    // visit before.
    const leave = async () => {
      await phone.fire('backbutton');
      await messages.screen.waitFor({ state: 'hidden' });
    };
    // The first visits fall into the time in which the app still loads other code.
    const grown = await growth(phone, 15, 45, () => messages.open().then(leave));

    await slowDown(phone);
    await messages.open();
    const list = await flickedList(phone, { list: ROWS, row: '.activity' });
    await leave();

    await slowNetwork(phone);
    const empty = await repeatTaps(phone, 7, PAUSE, () => timeEmptyDialog(phone));
    // The time is taken before leaving, so the way back does not count. The empty dialog is timed
    // under the same slowing, which makes the quotient depend less on the machine: 120 ms against
    // 100 ms gives 1.2, below the limit of 1.5.
    const bell = await repeatTaps(phone, 7, PAUSE, async () => {
      const time = await tapToPaint(phone, 'Messages', '.activity');
      await leave();
      return time;
    });
    return [
      { name: 'Messages: bell to first row (ms)', value: median(bell) },
      { name: 'Messages: the same against an empty screen', value: median(bell) / median(empty), limit: 1.5 },
      { name: 'Feed of 2,000: distance flicked down (px)', value: list.distance },
      { name: 'Feed of 2,000: most elements', value: list.elements, limit: 1200 },
      { name: 'Feed of 2,000: jumps', value: list.jumps, limit: 0 },
      { name: 'Feed of 2,000: longest task (ms)', value: list.longestTask, limit: LONG_TASK_MS },
      { name: 'Messages: elements after 30 more visits', value: grown.elements, limit: 1.02 },
      { name: 'Messages: listeners after 30 more visits', value: grown.listeners, limit: 1.02 },
    ];
  },
};
