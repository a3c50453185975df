/*
 * Gives a signed-in player one cohort of each A/B test among the sample episodes. Every request
 * groups the cohorts by test anew, and a digest of the account's uuid and the test's key picks
 * one. No draw is stored, so a player keeps a cohort only while the list for that test stays the
 * same.
 */
import type { AbTestsApi } from '../../contracts/ab-tests';
import type { EpisodeAbTest } from '../../contracts/story-content';
import { digest, signedInAccount } from '../accounts';
import { type Handlers, type Service, serve } from '../plumbing/framework';
import { sampleEpisodes } from '../sample-library';

/** The cohorts of each test that the sample episodes take part in. */
function runningTests() {
  const tests = new Map<string, EpisodeAbTest[]>();
  for (const { entry } of sampleEpisodes()) {
    if (!entry.abTest) continue;
    const { name, mainKey, secondaryKey } = entry.abTest.test;
    const key = [name, mainKey, secondaryKey].join(' ');
    // Cohorts keep the order of the episodes, which decides what a drawn index means.
    tests.set(key, [...(tests.get(key) ?? []), entry.abTest]);
  }
  return tests;
}

/** Always the same cohort for the same player. */
const draw = (cohorts: EpisodeAbTest[], seed: string) =>
  cohorts[Buffer.from(digest(seed)).readUInt32BE(0) % cohorts.length] as EpisodeAbTest;

const handlers = {
  'GET /user/getTestValues': call => {
    const { uuid } = signedInAccount(call);
    return { ok: true, tests: [...runningTests()].map(([key, cohorts]) => draw(cohorts, uuid + key)) };
  },
} satisfies Handlers<AbTestsApi>;

/** The A/B-test service. */
export const abTests: Service = serve<AbTestsApi>('/ab')(handlers);
