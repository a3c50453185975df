import type { EpisodeId } from '../../../contracts/story-content';
import type { ServerGateway } from '../../net/server-gateway';
import { OwnedEntry } from '../../storage/owned-entry';
import { AnswerPurchasingViewService, type PurchasePartners } from './answer-purchasing-view-service';
import { DecisionHistoryFactory } from './decision-history';

interface Partners extends PurchasePartners {
  server: PurchasePartners['server'] & Pick<ServerGateway, 'getEpisodeDecisionHistory' | 'rememberDecisions'>;
}

/** Opens the sale of answers for each episode start. Keep one for the app: decisions may still wait in it. */
export class AnswerPurchasingViewServiceFactory {
  private readonly histories: DecisionHistoryFactory;

  constructor(private readonly partners: Partners) {
    this.histories = new DecisionHistoryFactory(
      partners.server,
      new OwnedEntry(partners.store, 'unsentDecisions', partners.playerId),
    );
  }

  /** Fails when the server doesn't say what has been paid for already. */
  async create(episodeId: EpisodeId, isPlayingLive: () => boolean) {
    const history = await this.histories.create(episodeId, isPlayingLive());
    const service = new AnswerPurchasingViewService(this.partners, isPlayingLive, history);
    // The app may have ended in the middle of a payment. The next payment looks again if this fails.
    if (service.hasOpenPayment && !isPlayingLive()) await service.settleOpenPayment().catch(() => undefined);
    return service;
  }
}
