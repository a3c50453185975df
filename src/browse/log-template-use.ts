import type { BookRecord } from '../../contracts/story-content';
import { app } from '../app/registry';

/** The reader has opened a template's cover from one of the lists. */
export function logTemplateUse({ id, episodes }: BookRecord, location: 'filtered' | 'write_button_list') {
  const first = episodes?.[0];
  app.Managers.analytics.logEvent('use_this_prompt', {
    location,
    story_id: id,
    episode_id: first?.uuid ?? null,
    revision: first?.revision ?? null,
  });
}
