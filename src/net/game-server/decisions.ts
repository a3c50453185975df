import type { Decision, PlayThroughRequest } from '../../../contracts/game-server/decisions';
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { askAhead } from '../../core/timing/ask-ahead';
import type { GameServerConnection } from './connection';

interface PlayThroughQuery
  extends Omit<PlayThroughRequest, 'isMultiplayer' | 'forceReuseExisting' | 'variablesTemplate'> {
  /** Story variables' default values by name. */
  memoryTemplate: Record<string, unknown>;
  /** A fresh play-through in place of the one there is. */
  fromBeginning?: boolean;
}

/** Answers that the reader chose, and play-throughs of the time before threads. */
export function decisions(server: GameServerConnection) {
  const historyOf = askAhead((episodeId: EpisodeId) =>
    server.post('/getDecisionHistoryForPlaythrough', { episode_id: episodeId }, { identity: 'user_id' }),
  );

  return {
    getEpisodeDecisionHistory: (episodeId: EpisodeId) => historyOf(episodeId),
    askForDecisionsAhead: historyOf.ahead,
    rememberDecisions: (list: Decision[]) =>
      server
        .post('/rememberDecisions', { decisions: list }, { identity: 'user_id' })
        // What was asked for before may lack them.
        .finally(historyOf.forget),
    choiceMemory_getPlaythrough: ({ memoryTemplate, fromBeginning = false, ...place }: PlayThroughQuery) =>
      server.post('/choiceMemory/getPlaythroughV2', {
        ...place,
        isMultiplayer: fromBeginning,
        forceReuseExisting: !fromBeginning,
        variablesTemplate: memoryTemplate,
      }),
    /** Takes the number of the episode about to start. */
    choiceMemory_getLastFinishedPlaythroughOfPreviousEpisode: (storyUuid: BookId, chapter: number) =>
      server.post('/choiceMemory/getLastFinishedPlaythrough', { storyUuid, chapter }),
  };
}
