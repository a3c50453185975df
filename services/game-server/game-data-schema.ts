/*
 * Describes the shape of the data a device sends about its player, key by key, with zod. Only
 * shapes and types are checked here; how a dump and the stored copy are joined is the business of
 * mergeGameData.
 */
import { z } from 'zod';
import { anyRecord, text } from '../plumbing/checks';

const mapOf = <Value extends z.ZodType>(value: Value) => z.record(text(), value);
const numbers = mapOf(z.number());

/**
 * Loose, so fields not named here are kept, where a plain z.object would strip them. The history
 * inside is a plain one and keeps just its five counters.
 */
const user = z.looseObject({
  version: text(),
  color: text(),
  name: text().optional(),
  avatarURL: z.string().optional(),
  history: z.object({
    decisions: z.number(),
    stories: z.number(),
    tutorialStep: z.number(),
    profileStep: z.number(),
    timeSpent: z.number(),
  }),
  tutorials: mapOf(z.boolean()),
});

/** Each key of a player's data. A device that knows nothing of one sends null, or leaves it out. */
export const GAME_DATA = {
  compatible: z.number().nullish(),
  dailyLimitStatus: z.object({ requestsToday: z.number(), endOfDay: z.number() }).nullish(),
  ftueChapters: z.array(z.unknown()).nullish(),
  lastMailId: z.number().nullish(),
  lastReplyId: z.number().nullish(),
  lastSeen: numbers.nullish(),
  lockoutTimers: numbers.nullish(),
  playerHistory: z.object({ last_story: text(), last_story_finished: text() }).nullish(),
  playerLevel: z.object({ playerLevel: z.number(), playerXp: z.number(), bankedXp: numbers }).nullish(),
  playThroughs: numbers.nullish(),
  purchases: mapOf(z.literal(true)).nullish(),
  receiveKeyTimers: mapOf(z.unknown()).nullish(),
  storyProgress: mapOf(anyRecord()).nullish(),
  storyRewardable: mapOf(z.literal(1)).nullish(),
  times: numbers.nullish(),
  user: user.nullish(),
};
