/*
 * Turns the save points of a thread into the list from which a reader picks where to restart.
 * loadReplayPoints fetches memories, save points and episode, lets pickPoints choose the start and
 * the first visit to each choice, and fills in the texts with the memories of each point. The
 * start always comes first in the result, even if none was saved.
 */
import type { EngineSavePoint } from '../../../contracts/engine/threads';
import type { BookId, EpisodeContent, EpisodeId, StoryCharacters } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { thumbnailAddress } from '../../catalog/books/cover-address';
import { getBackground, getObjectOfAllBranchesWithChoicesByStory } from '../../catalog/episode-files';
import { log } from '../../core/log';
import { escapeText, TrustedMarkup } from '../../core/markup';
import {
  episodeStart,
  isEpisodeStart,
  type ReplayPoint,
  toEngineForm,
} from '../../memory/progress/save-point';
import type { Thread } from '../../memory/progress/threads';
import { MemoryDisplayMode } from '../../memory/variables/memory';
import { convertMemoriesToServerResponseFormat } from '../../memory/variables/memory-values';
import { insertPlayerName } from '../text/player-names';
import { storySanitizeText } from '../text/story-sanitize-text';

export const pointType = { START: 1, CHOICE: 2, OTHER: 3 } as const;

/** The episode that is to be replayed, and the thread whose points are offered. */
export interface ReplayedEpisode {
  bookId: BookId;
  episodeId: EpisodeId;
  /** From 1. */
  episodeNum: number;
  episodeTitle: string;
  thread: Thread;
}

/**
 * One row of the list. The start has listIndex 0 and the choices follow from 1, in the order of
 * the save points.
 */
export interface ResetPoint {
  type: (typeof pointType)[keyof typeof pointType];
  title: TrustedMarkup;
  image: string;
  branchName: string;
  savePoint: ReplayPoint;
  listIndex: number;
  isSeeProgressLinkVisible: boolean;
  episodeId: EpisodeId;
}

/**
 * Sanitises the text before it is wrapped as markup; a missing text counts as an empty one.
 */
export const formatted = (text = '') => new TrustedMarkup(storySanitizeText(text));

/** The episode's start and the choices that were reached, each by its first save point. */
export function pickPoints(
  savePoints: readonly EngineSavePoint[],
  content: Pick<EpisodeContent, 'branches' | 'choice_indices' | 'scenes'>,
) {
  const branches = getObjectOfAllBranchesWithChoicesByStory(content);
  // Final points must go before the search for first visits, as they would otherwise hide later
  // ones: "intro! a! intro" gives the start at 2, and no choice.
  const firsts = savePoints
    .filter(({ isFinal }) => !isFinal)
    .filter((point, place, all) => all.findIndex(other => other.branchName === point.branchName) === place);
  const choices = firsts.flatMap(point => {
    if (isEpisodeStart(point)) return [];
    const branch = branches[point.branchName];
    const scene = content.scenes[branch?.scene ?? ''];
    // A point that no longer fits the content is logged and left out, so that the others can still
    // be offered.
    if (!branch || !scene) {
      log.warn(`Error encountered trying to load savepoints ${point.branchName}: no choice with a scene`);
      return [];
    }
    // The first step of the branch supplies the text. A branch without steps is left out silently.
    const [step] = branch.steps;
    return step ? [{ point, text: step.text ?? '', image: getBackground(scene.alias) }] : [];
  });
  return { start: firsts.find(isEpisodeStart), choices };
}

/** Throws when the points, or the episode in which they lie, can't be had. */
export async function loadReplayPoints(
  { bookId, episodeId, episodeNum, thread }: ReplayedEpisode,
  startText: string,
): Promise<ResetPoint[]> {
  const { choiceMemoryManager: memory } = app.Managers;
  // The three requests run side by side, and the failure of one rejects the whole call.
  const [bank, savePoints, episode] = await Promise.all([
    memory.getMemoryBlueprint(bookId),
    thread.getSavePoints(episodeId),
    app.episodes.getStoryInfo(episodeId),
  ]);
  if (!episode) throw new Error('SavePointsReplayPointsMenu prepareList: missing story data');
  // Asks for the revision of the first save point, so that the branch names match the file in
  // which they were saved. Without save points no revision is given.
  const content = await app.episodeFiles.getStoryData(episodeId, savePoints[0]?.revision ?? undefined);
  const isSeeProgressLinkVisible = bank.getMemoriesToShowIn(MemoryDisplayMode.PANEL).length > 0;
  // Taken before the states of the points are loaded into the same bank further down.
  const defaults = bank.getValueRecords();
  const { start, choices } = pickPoints(savePoints, content);
  // Begins with a made-up start, which a saved one overrides field by field. The starting
  // variables are computed only if no saved state exists.
  const beginning = {
    ...toEngineForm(
      episodeStart({ bookId, episodeId, episodeRevision: episode.version, memorySnapshot: [] }),
    ),
    ...start,
    state: start?.state ?? (await memory.getVariablesForStartOfEpisode(bank, thread, episodeNum)),
  };
  // Escaped before it is inserted, because the texts around it are treated as markup.
  const name = escapeText(app.playerAvatarManager.getAvatarName());
  const cover = thumbnailAddress(episode);

  return [{ point: beginning, text: startText, image: cover }, ...choices].map(
    ({ point, text, image }, listIndex) => {
      // All points share one bank, so each loads its own state and substitutes its text before the
      // next has its turn. The defaults lie underneath: with a default of 0, a value of 5 from one
      // point falls back to 0 at the next if that one doesn't hold the variable.
      bank.loadFromSaveState(convertMemoriesToServerResponseFormat({ ...defaults, ...point.state }));
      const clean = storySanitizeText(insertPlayerName(text, name));
      return {
        type: listIndex === 0 ? pointType.START : pointType.CHOICE,
        title: new TrustedMarkup(
          memory.substituteVariablesFrom(bank, content.characters as StoryCharacters, clean),
        ),
        image,
        branchName: point.branchName,
        savePoint: { ...point, episodeId },
        listIndex,
        isSeeProgressLinkVisible,
        episodeId,
      };
    },
  );
}
