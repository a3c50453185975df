import type { BookTagGroup } from '../../../contracts/engine/catalogue';
import type { HashtagGroup } from '../../../contracts/game-server/configuration';
import { runtime } from '../../config/runtime';

/** Makes the tags of the offered groups known to the app; a group without tags is skipped. */
export function fillHashtagTables(data: Record<string, BookTagGroup>, groups: HashtagGroup[]) {
  runtime.HASHTAG_GROUP_DATA = data;
  runtime.HASHTAG_GROUPS = groups;
  const offered = groups.flatMap(({ group }) =>
    Object.hasOwn(data, group) ? (data[group]?.tags ?? []) : [],
  );
  for (const { title, label } of offered) runtime.HASHTAG_LABELS[title] = label;
  const steamy = offered.filter(({ nsfw }) => nsfw);
  runtime.ALL_HASHTAGS = [...new Set(offered.map(({ title }) => title))];
  runtime.NSFW_HASHTAGS = [...new Set(steamy.map(({ title }) => title))];
}
