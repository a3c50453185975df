/*
 * Finds rows of the level, trait and tutorial tables by level, experience or position. A level or
 * trait lookup without a row logs an error and gives undefined, which the caller has to handle.
 */
import {
  LEVEL_DATA,
  type LevelRow,
  TRAIT_LEVEL_DATA,
  type TraitLevelRow,
  TUTORIAL_STEP,
} from '../../config/tables';
import { log } from '../log';
import { startUpperCase } from '../text/text-case';

export function getLevelData(level: number | string): LevelRow | undefined {
  const row = LEVEL_DATA[Number(level)];
  if (!row) log.error(`NO LEVEL DATA FOUND FOR LEVEL: ${level}`);
  return row;
}

/** The row of the highest level that the experience reaches. */
export function getLevelDataByXp(experience: number): LevelRow | undefined {
  // The search runs from the end, so it gives the highest level only while the rows stand in
  // rising order of `exp`.
  const row = LEVEL_DATA.findLast(({ exp }) => exp <= experience);
  if (!row) log.error(`NO LEVEL DATA FOUND FOR XP: ${experience}`);
  return row;
}

export function getTraitLevelData(level: number | string): TraitLevelRow | undefined {
  // Level 1 is at index 0 here, whereas `LEVEL_DATA` is indexed by the level itself.
  const row = TRAIT_LEVEL_DATA[Number(level) - 1];
  if (!row) log.error(`NO TRAIT LEVEL DATA FOUND FOR LEVEL: ${level}`);
  return row;
}

/** The step's number over all tutorials; 0 for a position that the section lacks. */
export function getTutorialStep(section: string, position: number): number {
  const name = section.toLowerCase();
  // The name is in lower case by now, so "AVATAR" and "avatar" both look up "Avatar".
  const step = TUTORIAL_STEP[startUpperCase(name)]?.[position];
  log.info(`[HISTORY] { ${name} : ${position} } => ${step ?? 'ERROR'}`);
  return step ?? 0;
}
