/*
 * Measures how soon a host's advance shows as text on a viewer's slow phone, first in a quiet room
 * and then under a stream of emojis and cheers. The median of taps when reading alone is the
 * yardstick for both. Host and fan are bare connections without a screen, and only the viewer has
 * a phone. Advances are worked out from the room object inside the service, so the host follows
 * the real story. At the end the rest of the episodes is played through to compare memory.
 */
import type { Advance } from '../../contracts/live/records';
import { playersOf } from '../../services/game-server/players';
import type { Room } from '../../services/live/room';
import { BEGINNING, LivePlayer } from '../../services/live/testing/live-player';
import { followRoomLink, roomPhone } from '../driver/room-phones';
import type { StandIn } from '../driver/stand-in';
import { type Bench, percentile } from '../measures/bench';
import { growth } from '../measures/growth';
import { hasNewText, markNewTexts } from '../measures/new-texts';
import { slowDown } from '../measures/slow-phone';
import { eventToPaint, placeOnStage, repeatTaps, tapToPaint } from '../measures/taps';

const TITLE = 'Saffron After Midnight';
/**
 * The order counts: the next episode is the entry behind the room's current one.
 */
const EPISODES = [7201, 7202, 7203];
const STEPS = 20;
const PAUSE = 600;
const ARRIVAL = 'advance-arrived';

/**
 * Only sockets opened after this script has run are watched, so it must come before the phone
 * follows the room link. The listener is added in the constructor, ahead of those of the app, and
 * so the arrival is told before the app handles the message.
 */
const TELL_ARRIVALS = `globalThis.WebSocket = class extends WebSocket {
  constructor(...parts) {
    super(...parts);
    this.addEventListener('message', ({ data }) => String(data).includes('["advance"') && dispatchEvent(new Event('${ARRIVAL}')));
  }
}`;

/** The next visible step, along the first answer and the first case. */
function nextPlace(
  room: Room,
  { branch, index }: Pick<Advance, 'branch' | 'index'> = room.lastAdvance!,
): Advance {
  // A first answer or case without a goto leads to the next index, and the step's own goto is not
  // asked then. From index 4 without a goto comes index 5; a goto that names only a branch starts
  // there at 0, and one without a branch stays in the current one.
  const step = room.stepAt({ branch, index });
  const goto = (step?.answers?.[0] ?? step?.switch?.[0] ?? step)?.goto;
  const next = goto
    ? { branch: goto.branch || branch, index: goto.index ?? 0 }
    : { branch, index: index + 1 };
  // Past the end there is no step and no type, so that place is returned as it is. The episode
  // loop below relies on this to notice the end.
  const type = room.stepAt(next)?.type;
  return type === 'Remember' || type === 'Check' ? nextPlace(room, next) : { ...next, branchId: 0 };
}

async function tapsAlone(standIn: StandIn) {
  const phone = await standIn.phone();
  await phone.reader.open(TITLE);
  await slowDown(phone);
  await phone.page.evaluate(markNewTexts, 'click');
  const taps = await repeatTaps(phone, STEPS, PAUSE, async () =>
    tapToPaint(phone, await placeOnStage(phone), hasNewText, 500),
  );
  await phone.close();
  return percentile(taps, 0.5);
}

/** A viewer on a slow phone: how soon the host's advances show, and whether episodes pile up in memory. */
export const bench: Bench = {
  async run(standIn) {
    const alone = await tapsAlone(standIn);
    const [host, fan] = await Promise.all([
      LivePlayer.connect(standIn.address),
      LivePlayer.connect(standIn.address),
    ]);
    const multiplayerId = (await host.join(0, { storyId: EPISODES[0] }))!;
    const { rooms, state } = standIn.services;
    const room = rooms.get(multiplayerId)!;
    await fan.join(multiplayerId);
    room.host!.isCreator = true;
    state.transaction(() => Object.assign(playersOf(state).get(fan.id)!, { hearts: 100_000 }));
    await host.ask('startMultiplayer', BEGINNING);
    const relay = (event: string, data: object) =>
      host.post('/broadcastToRoomFromClient', { room: multiplayerId, event, data });
    // The place is worked out at each call from the room's last advance, so one advance has to be
    // through before the next is asked for.
    const advance = () => relay('advance', nextPlace(room));

    const phone = await roomPhone(standIn, 'Viewer');
    await phone.page.evaluate(TELL_ARRIVALS);
    await followRoomLink(phone, multiplayerId);
    await phone.reader.waitForStory();
    await slowDown(phone);
    // The new texts are marked from the arrival here, not from a click, since the viewer only
    // watches.
    await phone.page.evaluate(markNewTexts, ARRIVAL);
    const measure = async () =>
      percentile(
        await repeatTaps(phone, STEPS, PAUSE, () => eventToPaint(phone, ARRIVAL, advance, hasNewText, 1000)),
        0.5,
      );
    const quiet = await measure();
    // Two posts every 200 ms make ten a second. They are not awaited, so a slow answer does not
    // thin out the stream.
    const storm = setInterval(() => {
      void relay('emoji_v2', { key: 'fire' });
      void fan.post('/multiplayerCheer', { multiplayerId, cheeredPlayerId: host.id, cheerId: 1 });
    }, 200);
    // The stream is stopped even if the measurement fails, or the timer would go on posting.
    const busy = await measure().finally(() => clearInterval(storm));

    const leaderboard = phone.page.locator('.lb-podium');
    const { memory } = await growth(phone, 1, EPISODES.length, async () => {
      // An episode that still has steps is simply played on. Otherwise the room moves on first,
      // from 7201 to 7202 for example. Behind the last entry there is none, so there may be no
      // more rounds than episodes.
      if (!room.stepAt(room.lastAdvance!)) {
        const storyIdInt = EPISODES[EPISODES.indexOf(room.storyId) + 1];
        await host.ask('setNextEpisode', { nextStoryInfo: { storyIdInt } as never });
        await host.ask('startMultiplayer', BEGINNING);
        // The old leaderboard has to be gone, or the wait at the end of this round would be met by
        // it at once.
        await leaderboard.waitFor({ state: 'detached' });
        await phone.reader.waitForStory();
      }
      // Waits for both the relay and the pause, so advances are at least 150 ms apart and never
      // overlap.
      while (room.stepAt(room.lastAdvance!)) await Promise.all([advance(), phone.page.waitForTimeout(150)]);
      await leaderboard.waitFor();
    });
    for (const player of [host, fan]) player.socket.disconnect();
    return [
      { name: 'Together: an advance to its text, median (ms)', value: quiet },
      { name: 'Together: the same against a tap when reading alone', value: quiet / alone, limit: 1.25 },
      { name: 'Together: the same under ten emojis and cheers a second', value: busy / alone, limit: 1.5 },
      { name: 'Together: memory after three episodes against one', value: memory, limit: 1.2 },
    ];
  },
};
