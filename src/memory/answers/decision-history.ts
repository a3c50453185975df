import type { Decision } from '../../../contracts/game-server/decisions';
import type { EpisodeId } from '../../../contracts/story-content';
import { log } from '../../core/log';
import { afterwards } from '../../core/timing/afterwards';
import type { ServerGateway } from '../../net/server-gateway';
import type { OwnedEntry } from '../../storage/owned-entry';

/** Knows which answers of an episode the player has paid for. An answer is known by its branch and index. */
export interface IDecisionHistory {
  /** Whether the answer has been paid for. */
  hasMadeDecision(branchName: string, answerIndex: number): boolean;
  /** Doesn't wait for the server. A payment that is found late may belong to another episode. */
  recordDecision(branchName: string, answerIndex: number, heartsPaid?: number, episodeId?: EpisodeId): void;
}

type DecisionServer = Pick<ServerGateway, 'getEpisodeDecisionHistory' | 'rememberDecisions'>;

/** Live sessions remember nothing. */
const nullDecisionHistory: IDecisionHistory = {
  hasMadeDecision: () => false,
  recordDecision() {},
};

/**
 * Sends decisions to the server. What is lost goes out with the next one. Paid ones stay on the device until they
 * have arrived, or the player would pay again after a restart.
 */
class DecisionOutbox {
  private readonly unsent: Decision[];

  constructor(
    private readonly server: DecisionServer,
    private readonly kept: OwnedEntry<Decision[]>,
  ) {
    this.unsent = kept.read() ?? [];
  }

  send(decision: Decision) {
    this.unsent.push(decision);
    if (decision.hearts_paid) this.kept.write([...(this.kept.read() ?? []), decision]);
    afterwards(() => this.sendAll());
  }

  private sendAll() {
    for (const one of this.unsent.splice(0)) {
      this.server.rememberDecisions([one]).then(
        () => one.hearts_paid && this.forget(one),
        error => {
          log.warn('[Decisions] A decision is sent again with the next one.', error);
          this.unsent.push(one);
        },
      );
    }
  }

  private forget(decision: Decision) {
    const others = (this.kept.read() ?? []).filter(
      other => JSON.stringify(other) !== JSON.stringify(decision),
    );
    this.kept.write(others.length > 0 ? others : null);
  }

  unsentOf(episodeId: EpisodeId) {
    const all = [...this.unsent, ...(this.kept.read() ?? [])];
    return all.filter(decision => decision.episode_uuid === episodeId);
  }
}

class RemoteDecisionHistory implements IDecisionHistory {
  private readonly paid = new Map<string, Set<number>>();

  constructor(
    private readonly episodeId: EpisodeId,
    private readonly server: DecisionServer,
    private readonly outbox: DecisionOutbox,
  ) {}

  async initialize() {
    const decisions = await this.server.getEpisodeDecisionHistory(this.episodeId);
    for (const { node_name, answer_index, has_paid } of decisions) {
      if (has_paid) this.markPaid(node_name, answer_index);
    }
    for (const { node_name, answer_index, hearts_paid } of this.outbox.unsentOf(this.episodeId)) {
      if (hearts_paid) this.markPaid(node_name, answer_index);
    }
  }

  hasMadeDecision(branchName: string, answerIndex: number) {
    return this.paid.get(branchName)?.has(answerIndex) ?? false;
  }

  recordDecision(branchName: string, answerIndex: number, heartsPaid?: number, episodeId = this.episodeId) {
    if (heartsPaid && episodeId === this.episodeId) this.markPaid(branchName, answerIndex);
    this.outbox.send({
      episode_uuid: episodeId,
      node_name: branchName,
      answer_index: answerIndex,
      ...(heartsPaid === undefined ? {} : { hearts_paid: heartsPaid }),
    });
  }

  private markPaid(branchName: string, answerIndex: number) {
    const answers = this.paid.get(branchName) ?? new Set();
    this.paid.set(branchName, answers.add(answerIndex));
  }
}

/** Makes the history of each episode start. Keep one for the app: it holds what is still to be sent. */
export class DecisionHistoryFactory {
  private readonly outbox: DecisionOutbox;

  constructor(
    private readonly server: DecisionServer,
    kept: OwnedEntry<Decision[]>,
  ) {
    this.outbox = new DecisionOutbox(server, kept);
  }

  async create(episodeId: EpisodeId, isPlayingLive: boolean): Promise<IDecisionHistory> {
    if (isPlayingLive) return nullDecisionHistory;
    const history = new RemoteDecisionHistory(episodeId, this.server, this.outbox);
    await history.initialize();
    return history;
  }
}
