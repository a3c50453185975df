import { EMOJIS } from '../../live/directory';
import { chance } from '../chance';
import type { SamplePlayer } from './sample-player';

/** Something that every sample player does in a room. It begins before the join. */
export type Habit = (player: SamplePlayer) => void;

/** The time that a person takes to read a question. */
const THINKING = 1500;
/** The friendly ones come first. */
const FAVOURITE_EMOJIS = EMOJIS.slice(0, 9);

const agrees: Habit = player => {
  player.on('requestPermissions', () =>
    player.after(THINKING, () => player.send('setVideoPermissionStatus', { hasCameraPermission: 1 })),
  );
  player.on('requestHostTransfer', ({ transferType }) =>
    player.after(THINKING, () => player.send('makeSelfHost', { transferType })),
  );
};

const sendsEmojis: Habit = player => {
  const { between, pick } = chance(`emojis ${player.person.playerId}`);
  const sendSoon = () =>
    player.after(between(4000, 22_000), () => {
      player.relay('emoji_v2', { key: pick(FAVOURITE_EMOJIS).name });
      sendSoon();
    });
  sendSoon();
};

export const HABITS: Habit[] = [
  // A real host can try every control on them.
  agrees,
  sendsEmojis,
];
