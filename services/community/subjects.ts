import type { Service } from '../plumbing/framework';
import { table } from '../plumbing/state';
import type { ServiceTools } from '../tools';
import { groupChat } from './chat/group-chat';
import { comments } from './comments';
import { Community, type Subject } from './community';
import { engineEvents } from './engine-events';
import { fans } from './fans';
import { friends } from './friends';
import { messages } from './messages';
import { players } from './players';
import { promotions } from './promotions';
import { reading } from './reading';
import { liveRooms } from './rooms/sample-rooms';
import { scheduledEvents } from './schedule';
import { spinOffs } from './spin-offs';

/** In the order in which they are filled; a subject may build on those above it. */
const SUBJECTS: Subject[] = [
  // Everything else needs the players.
  players,
  reading,
  fans,
  friends,
  comments,
  messages,
  scheduledEvents,
  spinOffs,
  liveRooms,
  groupChat,
  engineEvents,
  promotions,
];

const filledOf = table<true>('filled-subjects');

/** Fills in the subjects that the database lacks, and brings all to life. */
export function startCommunity(tools: ServiceTools, services: readonly Service[]): Community {
  const { state, rehearsal } = tools;
  const community = new Community(tools, services);
  for (const subject of SUBJECTS.filter(({ name }) => !filledOf(state).has(name))) {
    state.atomically(() => {
      subject.fill?.(community);
      filledOf(state).set(subject.name, true);
    });
  }
  // Nobody needs the mails and pushes of the past.
  rehearsal.reset();
  for (const subject of SUBJECTS) subject.live?.(community);
  return community;
}
