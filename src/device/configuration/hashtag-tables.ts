import type { BookTagGroup } from '../../../contracts/engine/catalogue';
import type { HashtagGroup } from '../../../contracts/game-server/configuration';
import { runtime } from '../../config/runtime';

/** Makes all tags known by name, and those of the offered groups for choosing; a group without tags is skipped. */
export function fillHashtagTables(data: Record<string, BookTagGroup>, groups: HashtagGroup[]) {
  runtime.HASHTAG_GROUP_DATA = data;
  runtime.HASHTAG_GROUPS = groups;
  const offered = groups.flatMap(({ group }) =>
    Object.hasOwn(data, group) ? (data[group]?.tags ?? []) : [],
  );
  const all = Object.values(data).flatMap(({ tags }) => tags ?? []);
  for (const { title, label } of [...all, ...offered]) runtime.HASHTAG_LABELS[title] = label;
  const steamy = offered.filter(({ nsfw }) => nsfw);
  runtime.ALL_HASHTAGS = [...new Set(offered.map(({ title }) => title))];
  runtime.NSFW_HASHTAGS = [...new Set(steamy.map(({ title }) => title))];
}
