import { hasBlocked } from '../../game-server/blocks';
import type { Room } from '../../live/room';
import type { Community, Subject } from '../community';
import { authors, crowd, host, type Person, regulars, samplePerson } from '../people';
import { ABOUT_TO_BEGIN, announce, bookOfPlan, type Plan, READING_NOW } from '../schedule';
import { HABITS } from './habits';
import { SamplePlayer } from './sample-player';

/** After the last request for rooms, or the last real member. */
const IDLE = 60_000;
/** From a real player's arrival in a sample host's lobby. */
const START_DELAY = { regular: 10_000, competitive: 15_000 };
/** How long a real host waits for company. */
export const LONELY = 5000;
const COMPANIONS = 2;

/** A newcomer may sign in as Amara, whose phone would then be in two places. */
const GUESTS = [...Object.values(regulars).filter(person => person !== regulars.amara), ...crowd];
const HOSTS = [host, ...authors, ...crowd];

interface Kept {
  /** Its place in the library; without one, the book for competitions. */
  book?: number;
  guests: number;
  isRunning: boolean;
  event?: Plan;
}

/** The two rooms that are there whenever somebody looks, each on the first episode of a book. */
const KEPT: Kept[] = [
  { book: 0, guests: 5, isRunning: true, event: READING_NOW },
  { book: 1, guests: 3, isRunning: false },
];
/** Its lobby opens when somebody looks at the schedule. */
const COMPETITION: Kept = { guests: 6, isRunning: false, event: ABOUT_TO_BEGIN };

/** Decides where sample players go. They act only through their sockets and the server's paths. */
export class SampleRooms {
  private readonly players = new Map<string, SamplePlayer>();
  private readonly kept = new Map<Kept, Promise<void>>();
  /** The numbers of the kept rooms. */
  private readonly keptIds = new Map<Kept, number>();
  /** What is about to happen in a room, with its cancellation. */
  private readonly plans = new Map<Room, { name: string; cancel(): void }>();
  private stopIdling: (() => void) | undefined;

  constructor(private readonly community: Community) {
    const { rooms } = community.tools;
    rooms.on('list', waits => waits.push(this.wake()));
    rooms.on('schedule', waits => waits.push(this.wake(), this.keep(COMPETITION)));
    rooms.on('change', room => this.review(room));
    rooms.on('leave', (room, { playerId }) => {
      if (!samplePerson(playerId) && this.playersIn(room).length > 0) this.stayAwake();
    });
  }

  /** The first of these people who is in no room, connected and ready to join one. */
  enlist(people: Person[]): SamplePlayer {
    const { rooms } = this.community.tools;
    const person = people.find(({ playerId }) => !this.players.has(playerId) && !rooms.of(playerId));
    if (!person) throw new Error('All sample people are busy.');
    const player = new SamplePlayer(this.community, person, () => this.players.delete(person.playerId));
    this.players.set(person.playerId, player);
    for (const habit of HABITS) habit(player);
    return player;
  }

  /** Every other guest has allowed the camera already. */
  async sendGuests(multiplayerId: number, storyId: number, count: number) {
    const { rooms, state } = this.community.tools;
    const hostId = rooms.get(multiplayerId)?.host?.mainPlayerId;
    const welcome = GUESTS.filter(({ playerId }) => !hasBlocked(state, hostId, playerId));
    const guests = Array.from({ length: count }, () => this.enlist(welcome));
    await Promise.all(
      guests.map((guest, place) =>
        guest.join({ multiplayerId, storyId, hasCameraPermission: place % 2 ? 0 : 1 }),
      ),
    );
    return guests;
  }

  private wake() {
    this.stayAwake();
    return Promise.all(KEPT.map(kept => this.keep(kept)));
  }

  private keep(kept: Kept) {
    const opening = this.kept.get(kept) ?? this.open(kept);
    this.kept.set(kept, opening);
    return opening;
  }

  private release(kept: Kept) {
    this.kept.delete(kept);
    this.keptIds.delete(kept);
  }

  private async open(kept: Kept) {
    const storyId = Number(bookOfPlan(kept).episodes[0]!.storyId);
    const leader = this.enlist(HOSTS);
    if (kept.event) announce(this.community, kept.event, leader.person);
    await leader.join({ storyId, hasCameraPermission: 1 });
    if (leader.hasLeft) return this.release(kept);
    this.keptIds.set(kept, leader.roomId);
    const [friend] = await this.sendGuests(leader.roomId, storyId, kept.guests);
    await leader.ask('changeRole', { otherPlayerId: friend?.person.playerId, role: 1 }).catch(() => 0);
    if (kept.isRunning) await this.start(leader);
  }

  private start(leader: SamplePlayer) {
    const beginning = {
      branch: 'intro',
      step: 0,
      variables: {},
      clearInactiveUser: false,
      isLeaderboard: false,
    };
    return leader.ask('startMultiplayer', beginning).catch(() => 0);
  }

  private review(room: Room) {
    const kept = [...KEPT, COMPETITION].find(one => this.keptIds.get(one) === room.id);
    const hasEnded = room.members.size === 0;
    const hasRealMembers = this.hasRealMembers(room);
    if (kept && (hasEnded || (room.started && !kept.isRunning))) {
      this.release(kept);
      if (!hasEnded) this.keep(kept).catch(console.error);
    }
    const leader = this.players.get(room.hostId);
    const isKept = [...this.keptIds.values()].includes(room.id);
    if (!room.started && hasRealMembers && leader) {
      this.plan(room, 'start', START_DELAY[room.storyType], () => void this.start(leader));
    } else if (!room.started && hasRealMembers && room.host && room.members.size === 1 && !room.isFull) {
      const count = Math.min(COMPANIONS, room.max - 1);
      this.plan(room, 'company', LONELY, () =>
        this.sendGuests(room.id, room.storyId, count).catch(console.error),
      );
    } else if (!hasRealMembers && !hasEnded && !isKept && room.former.size > 0) {
      this.plan(room, 'go', 0, () => this.dismiss(room));
    } else {
      this.plans.get(room)?.cancel();
      this.plans.delete(room);
    }
  }

  /** A plan that stands already keeps its time. */
  private plan(room: Room, name: string, delay: number, work: () => void) {
    const before = this.plans.get(room);
    if (before?.name === name) return;
    before?.cancel();
    const cancel = this.community.timers.after(delay, () => {
      this.plans.delete(room);
      work();
    });
    this.plans.set(room, { name, cancel });
  }

  private playersIn(room: Room) {
    return [...room.members.keys()].flatMap(id => this.players.get(id) ?? []);
  }

  private hasRealMembers(room: Room) {
    return [...room.members.keys()].some(id => !samplePerson(id));
  }

  private dismiss(room: Room) {
    for (const [kept, id] of this.keptIds) if (id === room.id) this.release(kept);
    for (const player of this.playersIn(room)) player.leave();
  }

  private stayAwake() {
    this.stopIdling?.();
    this.stopIdling = this.community.timers.after(IDLE, () => {
      for (const room of this.community.tools.rooms.all) if (!this.hasRealMembers(room)) this.dismiss(room);
    });
  }
}

/** Life in the live rooms. While nobody looks, no socket and no timer of it exists. */
export const liveRooms: Subject = {
  name: 'live-rooms',
  live: community => void new SampleRooms(community),
};
