import type { AbTestsApi } from '../../contracts/ab-tests';
import type { EpisodeAbTest } from '../../contracts/story-content';
import { waitAtMost } from '../core/timing/waits';
import type { HttpClient } from './http-client';

declare module '../app/registry' {
  interface Managers {
    abTestService: ABTestService;
  }
}

interface Options {
  http: HttpClient;
  abTestUrl: string;
  /** The story engine's token names the player. */
  authHeaders: () => Record<string, string>;
  /** How many seconds an answer stays good, from the remote settings. */
  cacheTime: () => Promise<number | undefined>;
  logEvent: (name: string, parameters: Record<string, unknown>, data: Record<string, unknown>) => void;
}

/** Until then a book waits for the reader's cohorts; later it opens in its usual version. */
const PATIENCE = 1500;

/** Which cohort of each running test the player belongs to. */
export class ABTestService {
  static readonly CONTROL_COHORT = 'control';
  private testValues: EpisodeAbTest[] | null = null;
  private cacheUpdateTime = 0;
  private loading: Promise<EpisodeAbTest[] | null> | undefined;

  constructor(private readonly options: Options) {}

  /** Null when the service can't say; an earlier answer then stays for `getTestValuesCached`. */
  async getTestValues(isCacheDisabled = false): Promise<EpisodeAbTest[] | null> {
    if (!isCacheDisabled) {
      const lifetime = ((await this.options.cacheTime()) || 0) * 1000;
      if (Date.now() - this.cacheUpdateTime <= lifetime) return this.testValues;
    }
    this.loading ??= this.load().finally(() => {
      this.loading = undefined;
    });
    return (await waitAtMost(this.loading, PATIENCE)) ?? null;
  }

  getTestValuesCached() {
    return this.testValues;
  }

  /** Resolves when no request is under way, or when its answer takes too long. */
  async whenAnswered() {
    if (this.loading) await waitAtMost(this.loading, PATIENCE);
  }

  /** A test that has ended is not found. */
  static getTestByName(tests: EpisodeAbTest[], name: string, mainKey?: string, secondaryKey?: string) {
    const found = tests.find(
      ({ test }) =>
        test.name === name &&
        test.mainKey === mainKey &&
        test.secondaryKey === secondaryKey &&
        (!test.endTime || Date.parse(test.endTime) > Date.now()),
    );
    return found ?? null;
  }

  getAnalyticsProps({ abTest }: { abTest?: EpisodeAbTest }) {
    return abTest ? { test_name: abTest.test.name, cohort_name: abTest.cohort.name } : {};
  }

  private async load(): Promise<EpisodeAbTest[] | null> {
    const { http, abTestUrl, authHeaders } = this.options;
    try {
      const { ok, tests } = await http.ask<AbTestsApi['GET /user/getTestValues']['answer']>(
        `${abTestUrl}/user/getTestValues`,
        { headers: authHeaders(), withSession: true },
      );
      if (!ok || !tests) return null;
      this.testValues = tests;
      this.cacheUpdateTime = Date.now();
      return tests;
    } catch (error) {
      console.error('[ABTestGameService.getTestValues error]:', error);
      return null;
    } finally {
      this.report();
    }
  }

  private report() {
    if (!this.testValues) return;
    const cohorts = this.testValues.map(({ test, cohort }) => [test.name, cohort.name]);
    this.options.logEvent('ab_tests_internal_config', {}, Object.fromEntries(cohorts));
  }
}
