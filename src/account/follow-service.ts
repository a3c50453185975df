import { sameId } from '../core/data/same-id';
import { log } from '../core/log';

declare module '../app/registry' {
  interface App {
    follows: FollowService;
  }
}

type FollowPath = '/subscribeToCreator' | '/unsubscribeFromCreator';

export interface FollowPartners {
  /** Resolves with every answer of the game server, refusals too. */
  server: { postForReply(path: FollowPath, fields: { creatorId: number }): Promise<{ status: number }> };
  /** The player's own list of followed creators. */
  list: {
    creatorSubscriptions: readonly number[] | undefined;
    addLocalCreatorSubscription(creatorId: number): void;
    removeLocalCreatorSubscription(creatorId: number): void;
  };
  /** The player's own creator ids; none for a reader who has published nothing. */
  ownIds(): (number | null | undefined)[];
  /** Tells the player that it didn't work. */
  showRefusal(): void;
  analytics: { logEvent(name: string, parameters: Record<string, unknown>): void };
}

type FollowOutcome = 'changed' | 'unchanged' | 'refused';

/** A creator whose changes are still on their way. */
interface Standing {
  /** What the server is known to have. */
  confirmed: boolean;
  wanted: boolean;
  last: Promise<FollowOutcome>;
  pending: number;
}

/** A person in one of the server's lists. */
interface ListedPerson {
  creatorId?: number | string | null;
  /** By the player. */
  following?: boolean;
}

/** Without a creator the whole list is new. */
type FollowWatcher = (creatorId?: number, isFollowing?: boolean) => void;

/**
 * Follows creators for the whole app. The list changes at once and back again when the server refuses; whoever
 * shows it (a list, a button, the screen behind) watches. Both operations resolve true only when the server
 * made the change: false when it already had it so, or refused (the reader has been told then).
 */
export class FollowService {
  private readonly watchers = new Set<FollowWatcher>();
  private readonly standings = new Map<number, Standing>();
  /** When the server answered each creator's last change. */
  private readonly settled = new Map<number, number>();

  constructor(private readonly partners: FollowPartners) {}

  isFollowing(creatorId: number | string) {
    return this.partners.list.creatorSubscriptions?.includes(Number(creatorId)) ?? false;
  }

  isOwn(creatorId: number | string | undefined) {
    return this.partners.ownIds().some(id => Boolean(id) && sameId(id, creatorId));
  }

  /** Whether to offer it: not for those whom the player follows, nor for themselves. */
  canFollow(creatorId: number | string) {
    return !this.isFollowing(creatorId) && !this.isOwn(creatorId);
  }

  async subscribeToCreator(creatorId: number | string | null | undefined) {
    return (await this.follow(creatorId)) === 'changed';
  }

  /** For callers that tell "already following" from a refusal. */
  follow(creatorId: number | string | null | undefined) {
    return this.change(Number(creatorId), true);
  }

  /** `followedFrom` names the screen for the analytics. */
  async unSubscribeToCreator(creatorId: number | string | null | undefined, followedFrom = 'player_profile') {
    return (await this.change(Number(creatorId), false, followedFrom)) === 'changed';
  }

  /** Calls the watcher at every change, also at the one back; returns its removal. */
  watch(watcher: FollowWatcher): () => void {
    this.watchers.add(watcher);
    return () => this.watchers.delete(watcher);
  }

  /** The list has come from the server, which has yet to hear of the changes under way. */
  announceList() {
    for (const [creatorId, { wanted }] of this.standings) this.enter(creatorId, wanted);
    for (const watcher of this.watchers) watcher();
  }

  /** Takes over what the server says of some creators. It was asked at that `performance.now()`: later changes hold. */
  learn(people: readonly ListedPerson[], askedAt: number) {
    for (const { creatorId, following } of people) {
      const id = Number(creatorId);
      if (id && (this.settled.get(id) ?? 0) < askedAt) this.enter(id, Boolean(following));
    }
    this.announceList();
  }

  /** One request after another for each creator: the last tap wins, also on the server. */
  private change(creatorId: number, isFollowing: boolean, followedFrom = ''): Promise<FollowOutcome> {
    if (!creatorId) return Promise.resolve('refused');
    const running = this.standings.get(creatorId);
    if (running?.wanted === isFollowing) return running.last;

    const standing: Standing = running ?? {
      confirmed: this.isFollowing(creatorId),
      wanted: isFollowing,
      last: Promise.resolve('unchanged'),
      pending: 0,
    };
    this.standings.set(creatorId, standing);
    standing.wanted = isFollowing;
    standing.pending++;
    standing.last = standing.last.then(async () => {
      const outcome = await this.settle(creatorId, isFollowing, standing);
      if (followedFrom && outcome === 'changed') {
        const parameters = { creator_id: creatorId, followed_from: followedFrom };
        this.partners.analytics.logEvent('creator_unfollowed', parameters);
      }
      return outcome;
    });
    this.show(creatorId, isFollowing);
    return standing.last;
  }

  private async settle(creatorId: number, isFollowing: boolean, standing: Standing): Promise<FollowOutcome> {
    const outcome = await this.ask(creatorId, isFollowing);
    if (outcome !== 'refused') standing.confirmed = isFollowing;
    if (--standing.pending === 0) {
      this.standings.delete(creatorId);
      this.settled.set(creatorId, performance.now());
      // Not only after a refusal: a list that is on its way may not know of the change.
      this.show(creatorId, standing.confirmed);
    }
    if (outcome === 'refused') this.partners.showRefusal();
    return outcome;
  }

  private async ask(creatorId: number, isFollowing: boolean): Promise<FollowOutcome> {
    try {
      const path = isFollowing ? '/subscribeToCreator' : '/unsubscribeFromCreator';
      const { status } = await this.partners.server.postForReply(path, { creatorId });
      if (status === 201) return 'unchanged';
      if (status >= 200 && status < 300) return 'changed';
      log.error('[FOLLOW]', `The server refused with ${status}`);
    } catch (error) {
      log.error('[FOLLOW]', error);
    }
    return 'refused';
  }

  private enter(creatorId: number, isFollowing: boolean) {
    const { list } = this.partners;
    if (isFollowing) list.addLocalCreatorSubscription(creatorId);
    else list.removeLocalCreatorSubscription(creatorId);
  }

  private show(creatorId: number, isFollowing: boolean) {
    this.enter(creatorId, isFollowing);
    for (const watcher of this.watchers) watcher(creatorId, isFollowing);
  }
}
