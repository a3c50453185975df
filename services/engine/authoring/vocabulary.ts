/*
 * Holds the lists that draft and file translate between: the file names its types, expressions and
 * backgrounds, while the draft stores numbers. `idOf` and `nameOf` go the two ways over any of the
 * lists.
 */
import { type EngineExpression, type EngineType, StepTypes } from '../../../contracts/engine/creation';
import type { StoryStepType } from '../../../contracts/story-content';
import { LibraryAssets } from '../../../library/compiler/assets';
import { expressions } from '../../../library/compiler/expressions';
import { LIBRARY_FOLDER } from '../../sample-library';

/**
 * An id that isn't in `StepTypes` gives undefined in spite of the cast.
 */
export const kindOf = ({ stepTypeId }: { stepTypeId: number }) =>
  Object.entries(StepTypes).find(([, id]) => id === stepTypeId)?.[0] as StoryStepType;

export const SPOKEN_KINDS: StoryStepType[] = ['Dialogue', 'Choice', 'Thinking', 'Reaction', 'Texting'];

/**
 * Ids are positions counted from 1, so "free" among the answer types is 4. Drafts store these ids:
 * add new values at the end, since one put in between shifts the meaning of those after it.
 */
const numbered = (values: string[]): EngineType[] => values.map((value, index) => ({ id: index + 1, value }));

export const ANSWER_TYPES = numbered([
  'active',
  'erotic',
  'romantic',
  'free',
  'passive',
  'paid',
  'ftue',
  'multi',
]);
export const MODIFIER_TYPES = numbered(['bonus_content']);

/**
 * An unknown or missing value gives null, and callers choose their own fallback.
 */
export const idOf = (types: EngineType[], value?: string) =>
  types.find(type => type.value === value)?.id ?? null;
export const nameOf = (types: EngineType[], id: number | null) => types.find(type => type.id === id)?.value;

/** "dark_dome" reads "Dark dome". */
export const labelOf = (name: string) =>
  name
    .replace(/[^a-z]+/g, ' ')
    .trim()
    .replace(/^./, letter => letter.toUpperCase());

export const EXPRESSIONS: EngineExpression[] = numbered(expressions).map(type => ({
  ...type,
  title: labelOf(type.value),
}));

export const BACKGROUNDS = numbered([...new LibraryAssets(LIBRARY_FOLDER).backgrounds]);

export const LIMITS = {
  book_title_max: { max: 50 },
  story_title_max: { max: 50 },
  story_summary_max: { max: 300 },
};
