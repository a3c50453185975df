/*
 * Shapes a draft's books, episodes, branches and steps into what the editor reads, without
 * changing the draft. The views build on one another: an episode contains its book, and the
 * details of a branch extend its summary with the location and the converted steps. Pictures get
 * their full URL from the address that is passed down, and a branch's type is worked out from its
 * shape each time.
 */
import type {
  BranchDetails,
  BranchSummary,
  EngineBackground,
  EngineBook,
  EngineCharacter,
  EngineEpisode,
  EngineLocation,
  EngineStep,
} from '../../../contracts/engine/creation';
import {
  type Draft,
  type DraftBranch,
  type DraftLocation,
  type DraftStep,
  type Script,
  UPLOADS,
} from './drafts';
import { isChoice, isEnding } from './to-episode-file';
import { BACKGROUNDS, EXPRESSIONS, idOf, kindOf, labelOf } from './vocabulary';

// A draft's parts as the editor reads them. `address` is where the stand-in is reached.

export const backgroundsAt = (address: string): EngineBackground[] =>
  BACKGROUNDS.map(({ id, value: alias }) => ({
    id,
    alias,
    label: labelOf(alias),
    imageUrl: `${address}/assets/prod/backgrounds/${alias}.jpg`,
  }));

/**
 * A cover counts as the writer's own when its image path begins with `UPLOADS`.
 */
export const toBook = ({ id, uuid, title, tags, cover }: Draft, address: string): EngineBook => ({
  id,
  uuid,
  title,
  tags,
  imageAlt: { images: { small: `${address}/images${cover.portraitAlt.medium}` } },
  hasOwnCover: cover.image.startsWith(UPLOADS),
});

export const toEpisode = (draft: Draft, address: string): EngineEpisode => ({
  id: draft.episodeId,
  uuid: draft.episodeUuid,
  internal_uuid: draft.internalUuid,
  title: draft.episodeTitle,
  summary: draft.summary,
  bookId: draft.id,
  book: toBook(draft, address),
});

/**
 * An alias without a background gives 0, an id that no background has, since they are numbered
 * from 1.
 */
export const toLocation = ({ id, title, alias }: DraftLocation): EngineLocation => ({
  id,
  title,
  backgroundId: idOf(BACKGROUNDS, alias) ?? 0,
  isDefault: false,
});

/**
 * The player's character is called "You" whatever its record says. In an image path the first
 * "assets/img" gives way to the address, so "assets/img/a.png" becomes the address followed by
 * "/a.png"; without an image the URL is undefined.
 */
export const charactersOf = ({ characters }: Script, address: string): EngineCharacter[] =>
  characters.map(({ id, record: { name, isPlayer = false, type, properties = {} } }) => ({
    id,
    name: isPlayer ? 'You' : name,
    isPlayer,
    side: 'default',
    // The editor lays the author's own clothes under every "woman"; readers see the rest of the cast as drawn.
    type: isPlayer || type !== 'woman' ? type : undefined,
    properties,
    imageUrl: properties.image?.replace('assets/img', address),
  }));

/**
 * The step's fields are passed on as they are, ids included. A null or unknown id gives null for
 * the character or the expression.
 */
export const toStep = (script: Script, step: DraftStep, address: string): EngineStep => ({
  ...step,
  character: charactersOf(script, address).find(({ id }) => id === step.characterId) ?? null,
  expression: EXPRESSIONS.find(({ id }) => id === step.characterExpressionId) ?? null,
});

/**
 * The order decides: a branch without a target is an ending even if it holds nothing but Checks.
 */
function typeOf(branch: DraftBranch): BranchSummary['type'] {
  if (isChoice(branch)) return 'choice';
  if (isEnding(branch)) return 'ending';
  // The length is tested because `every` is true for an empty list, which would make a branch
  // without steps a "check".
  return branch.steps.length > 0 && branch.steps.every(step => kindOf(step) === 'Check') ? 'check' : 'story';
}

/**
 * The count includes hidden steps without data, which readers never get.
 */
export function toSummary(branch: DraftBranch): BranchSummary {
  const { id, title, locationId, gotoBranchId, steps } = branch;
  return { id, title, locationId, gotoBranchId, type: typeOf(branch), steps_count: steps.length };
}

export function toDetails(
  script: Script,
  branch: DraftBranch,
  address: string,
): BranchDetails & BranchSummary {
  // A location that is unset or no longer in the script gives null, not an error.
  const location = script.locations.find(({ id }) => id === branch.locationId);
  return {
    ...toSummary(branch),
    location: location ? toLocation(location) : null,
    stepTypeMode: branch.stepTypeMode ?? 'regular',
    steps: branch.steps.map(step => toStep(script, step, address)),
  };
}
