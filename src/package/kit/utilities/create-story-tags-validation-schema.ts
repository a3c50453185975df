/*
 * Builds a Zod schema that checks a list of tag titles against a table of least and greatest
 * counts for each tag group.
 */
import type { TagGroups } from '../../../../contracts/engine/creation';
import { z } from './zod';

const RULES = [
  { name: 'has-art-style', group: 'ArtStyle', least: 1, message: 'Please select Art Style' },
  {
    name: 'has-main-character-type',
    group: 'Protagonist',
    least: 1,
    message: 'Please select who is main character',
  },
  { name: 'has-love-interest', group: 'LoveInterest', least: 1, message: 'Please select love interest' },
  { name: 'has-genre', group: 'Genre', least: 1, message: 'Please select genre' },
  { name: 'maximum-genre', group: 'Genre', most: 5, message: 'Please select 5 or less genres' },
];

/** The rules for a story's tag titles. Issues come in the rules' order; forms show the first. */
export function createStoryTagsValidationSchema(groups: TagGroups) {
  // `prefault` sends a missing list through the rules as an empty one, so it gets the same
  // messages.
  return z
    .array(z.string())
    .prefault([])
    .superRefine((selected, context) => {
      for (const { name, group, least = 0, most = Infinity, message } of RULES) {
        // Counts the group's tags, not the selected titles: a title selected twice counts once,
        // and an unknown one not at all.
        const count = groups[group]?.tags.filter(({ title }) => selected.includes(title)).length ?? 0;
        if (count < least || count > most) context.addIssue({ code: 'custom', message, params: { name } });
      }
    });
}
