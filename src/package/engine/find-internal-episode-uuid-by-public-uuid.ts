import type { EngineService } from '../../net/engine-service';
import { CreationToolsEngineService } from './creation-tools-engine-service';

/** The uuid with which the editor opens a published episode; null on any failure. */
export function findInternalEpisodeUuidByPublicUuid(lookup: {
  engine: EngineService;
  episodePublicUuid: string;
}) {
  const client = new CreationToolsEngineService(lookup.engine, {
    name: 'findInternalEpisodeUuidByPublicUuid()',
  });
  return client.findInternalEpisodeUuidByPublicUuid(lookup.episodePublicUuid.toLowerCase());
}
