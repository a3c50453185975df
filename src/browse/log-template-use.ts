import type { BookRecord, EpisodeId } from '../../contracts/story-content';
import { app } from '../app/registry';

/** The reader has opened a template's cover from one of the lists; without an episode the first one counts. */
export function logTemplateUse(
  { id, episodes }: BookRecord,
  location: 'filtered' | 'write_button_list' | 'search' | 'discovery',
  episodeId?: EpisodeId,
) {
  const episode = episodeId ? episodes?.find(({ uuid }) => uuid === episodeId) : episodes?.[0];
  if (episodeId && !episode) return;
  app.Managers.analytics.logEvent('use_this_prompt', {
    location,
    story_id: id,
    episode_id: episode?.uuid ?? null,
    revision: episode?.revision ?? null,
  });
}
