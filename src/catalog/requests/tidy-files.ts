import type {
  EpisodeContent,
  StoryAnswer,
  StoryBranch,
  StoryCharacters,
  StoryGoto,
  StoryScene,
  StoryStep,
} from '../../../contracts/story-content';
import { withoutNulls } from '../../core/data/without-nulls';
import { cleanAvatarConfig } from './clean-avatar-config';

// Authoring tools differ: one writes null for what another leaves out, a number as text, or [] for an empty map.
// A file gets the form of its type here, once, so that no reader has to care.

/** In a character's look a null says "explicitly none". */
const LOOKS = ['properties', 'forcedProperties'];

const isRecord = (value: unknown): value is object => typeof value === 'object' && value !== null;
const isEmpty = (value: object | undefined) => Object.keys(value ?? {}).length === 0;
const listOf = <Item>(value: Item[] | undefined): Item[] => (isRecord(value) ? Object.values(value) : []);

function numberOf(value: unknown): number | undefined {
  const number = value === '' ? Number.NaN : Number(value);
  return Number.isFinite(number) ? number : undefined;
}

function tidyGoto(owner: { goto?: StoryGoto }) {
  const { goto } = owner;
  if (goto?.index !== undefined) goto.index = numberOf(goto.index);
  // One that names nothing would lead back to the branch's first step.
  if (goto && !goto.branch && goto.index === undefined && isEmpty(goto.conditional)) delete owner.goto;
  else if (goto && isEmpty(goto.conditional)) delete goto.conditional;
}

function tidyAnswer(answer: StoryAnswer) {
  answer.text = String(answer.text ?? '');
  answer.type ??= 'free';
  if (answer.data?.level !== undefined) answer.data.level = numberOf(answer.data.level);
  if (isEmpty(answer.requirement?.check)) delete answer.requirement;
  for (const list of ['traits', 'modifiers', 'tags'] as const)
    if (answer[list]) answer[list] = listOf(answer[list]);
  tidyGoto(answer);
}

function tidyStep(step: StoryStep) {
  if (step.text !== undefined) step.text = String(step.text);
  if (step.character?.alias === undefined) delete step.character;
  // Any `data` would keep the scene from changing to the branch's.
  if (!Object.values(step.data ?? {}).some(Boolean)) delete step.data;
  if (step.answers) step.answers = listOf(step.answers);
  step.answers?.forEach(tidyAnswer);
  tidyGoto(step);
}

function tidyBranch(branch: StoryBranch) {
  branch.id = numberOf(branch.id) ?? 0;
  branch.steps = listOf(branch.steps);
  if (!branch.scene) delete branch.scene;
  branch.steps.forEach(tidyStep);
}

function tidyScene(scene: StoryScene) {
  const { audio } = scene;
  if (!audio?.url) delete scene.audio;
  else if (typeof audio.settings !== 'string') audio.settings = JSON.stringify(audio.settings ?? {});
}

/**
 * Episode files are tidied once, as they arrive; the rest of the app relies on their form. `revision` is the one that
 * was asked for: a file needn't name its own. Throws when it is no episode at all.
 */
export function tidyEpisode(file: EpisodeContent, revision?: number | string | null): EpisodeContent {
  if (!isRecord(file?.branches)) throw new Error('The episode file has no branches.');
  const episode = withoutNulls(file, LOOKS);
  const { branches, scenes = {} } = episode;
  Object.values(branches).forEach(tidyBranch);
  Object.values(scenes).forEach(tidyScene);
  const setting = { ...episode.setting };
  setting.revision = numberOf(setting.revision) ?? numberOf(revision ?? undefined);
  setting.scene ||= branches.intro?.scene ?? Object.keys(scenes)[0] ?? '';
  if (setting.coAuthors) setting.coAuthors = listOf(setting.coAuthors);
  return {
    ...episode,
    setting,
    scenes: { ...scenes },
    // Only the aliases count, also those without a record.
    characters: Object.fromEntries(Object.keys(file.characters ?? {}).map(alias => [alias, undefined])),
    choice_indices: listOf(episode.choice_indices),
    templateId: episode.templateId ?? null,
  };
}

export function tidyCharacters(file: StoryCharacters): StoryCharacters {
  const characters = Object.entries(withoutNulls(file ?? {}, LOOKS)).filter(([, record]) => isRecord(record));
  for (const [, character] of characters) {
    character.name = String(character.name ?? '');
    if (character.properties) cleanAvatarConfig(character.properties);
  }
  return Object.fromEntries(characters);
}

/** A book's record, in either of its forms. */
export function tidyBook<Book extends { coAuthors: unknown[]; tags: string[] }>(record: Book): Book {
  if (!isRecord(record)) return record;
  const book = withoutNulls(record);
  return { ...book, coAuthors: listOf(book.coAuthors), tags: listOf(book.tags) };
}
