import { regulars } from '../../services/community/people';
import { FIRST_EPISODE, LivePlayer } from '../../services/live/testing/live-player';
import { chatOn } from '../driver/chat';
import { hostRoom, roomPhone } from '../driver/room-phones';
import type { StandIn } from '../driver/stand-in';
import { type Bench, median } from '../measures/bench';
import { slowDown } from '../measures/slow-phone';
import { placeOnStage, repeatTaps, tapToPaint } from '../measures/taps';

const PAUSE = 400;
/** Milliseconds that nobody feels. */
const AT_ONCE = 100;
/**
 * Shared by every call of `write`, so that message ids stay unique across channels and calls.
 */
let written = 0;

/**
 * All messages of a call go into one transaction. Their text repeats one to four times in turn, so
 * rows differ in length: the first has one sentence, the fourth has four, the fifth one again.
 */
function write({ services }: StandIn, userId: string, cid: string, count: number) {
  services.state.transaction(() => {
    for (let done = 0; done < count; done++) {
      const message = { id: `bench-${written++}`, text: 'One more chapter. '.repeat(1 + (done % 4)) };
      services.chat.act(userId, 'sendMessage', { cid, message });
    }
  });
}

async function storyTapsUnderChatter(standIn: StandIn) {
  const phone = await roomPhone(standIn, 'Hana');
  const room = await hostRoom(phone, FIRST_EPISODE);
  const guest = await LivePlayer.connect(standIn.address);
  await guest.ask('join', { multiplayerId: room.id, storyId: room.storyId, newRoom: false });
  await phone.tap('Start Now');
  await phone.page.locator('.live-chat-section .chat-list').waitFor({ state: 'attached' });
  await phone.waitForLoadingScreen();
  await slowDown(phone);
  const taps = async () =>
    median(await repeatTaps(phone, 5, 900, async () => tapToPaint(phone, await placeOnStage(phone))));
  // The quiet median comes first, in the same room with the same guest, so that the chatter is
  // what differs between the two.
  const quiet = await taps();
  const userId = await chatOn(phone).userId();
  const chatter = setInterval(() => write(standIn, userId, `livestream:${room.channel}`, 1), 100);
  // Without the `finally`, a failed tap would leave the interval writing into whatever runs next.
  const busy = await taps().finally(() => clearInterval(chatter));
  guest.socket.disconnect();
  return busy / quiet;
}

export const bench: Bench = {
  services: { community: true },
  async run(standIn) {
    const phone = await standIn.phone();
    const chat = chatOn(phone);
    await phone.tap('Chat');
    await chat.row('The Lounge').waitFor();
    write(standIn, await chat.userId(), 'public:writers', 100);
    write(standIn, await chat.userId(), 'public:general', 5000);
    write(standIn, regulars.kofi.accountId, 'public:general', 1);
    await slowDown(phone);
    const opening = async (channel: string) =>
      median(
        await repeatTaps(phone, 5, PAUSE, async () => {
          // The time is taken before the back button, so the way back to the list doesn't count.
          const time = await tapToPaint(phone, chat.row(channel), '.chat-message');
          await phone.fire('backbutton');
          return time;
        }),
      );
    // The awaits run one after the other, so the two channels never compete for the phone.
    const [short, long] = [await opening('Writers’ Room'), await opening('The Lounge')];

    await chat.open('The Lounge');
    let count = 0;
    const sends = await repeatTaps(phone, 7, 1000, async () => {
      // Holding the answer back for 800 ms keeps the row in its `sending` state long enough to be
      // seen. It must be set anew before each send, as it holds for the next request.
      standIn.answerNext('/sendMessage', { stall: 800 });
      await chat.field.fill(`Hello ${count++}`);
      return tapToPaint(phone, phone.page.locator('.chat-composer__send'), '.chat-message.sending');
    });
    let rows = 0;
    // Going to the top again and again pages back through the history. The highest count is kept,
    // as rows may be taken away again between two looks.
    for (let page = 0; page < 50; page++) {
      await phone.page.locator('.chat-list__scroller').evaluate(list => list.scrollTo(0, 0));
      await phone.page.waitForTimeout(200);
      rows = Math.max(rows, await phone.page.locator('.chat-list__row').count());
    }
    await phone.close();
    return [
      { name: 'Chat: send to the own row (ms)', value: median(sends), limit: AT_ONCE },
      { name: 'Chat: opening 5,000 messages against 100', value: long / short, limit: 1.25 },
      { name: 'Chat: most rows while paging through 5,000', value: rows, limit: 60 },
      {
        name: 'Room: a tap under ten messages a second against a quiet one',
        value: await storyTapsUnderChatter(standIn),
        limit: 1.25,
      },
    ];
  },
};
