import type { BookId, EpisodeAbTest } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { ABTestService } from '../../net/ab-test-service';

/** What the choice of a variant reads of an episode. */
export interface TestedEpisode {
  story: BookId;
  /** From 1. */
  chapter: number;
  abTest?: EpisodeAbTest | null;
}

const TEST_NAMESPACE = 'episodes';

/** Chooses each chapter's episode where a book publishes several versions of it for a test. */
export const ABTestEpisodes = {
  /** By the cohorts that the player had at the last look. */
  getEpisodesBasedOnABTest<Episode extends TestedEpisode>(episodes: Episode[]) {
    return ABTestEpisodes.filterEpisodesBasedOnABTest(
      app.Managers.abTestService.getTestValuesCached(),
      episodes,
    );
  },

  /** Two lists with an episode for each chapter, in their order: the player's, and the control versions. */
  filterEpisodesBasedOnABTest<Episode extends TestedEpisode>(
    abTestValues: EpisodeAbTest[] | null | undefined,
    episodesList: Episode[],
  ) {
    const chapters = ABTestEpisodes.getEpisodesGroupedByChapter(episodesList).filter(Boolean);
    const pairs = chapters.map(versions => choose(versions, abTestValues ?? []));
    return {
      finalEpisodesList: pairs.map(({ own }) => own),
      episodesWithControlGroup: pairs.map(({ control }) => control),
    };
  },

  /** Indexed by chapter; an episode without a proper chapter belongs to none. */
  getEpisodesGroupedByChapter<Episode extends TestedEpisode>(episodesList: Episode[]): Episode[][] {
    const chapters: Episode[][] = [];
    for (const episode of episodesList) {
      const { chapter } = episode;
      if (!Number.isInteger(chapter) || chapter < 1) continue;
      chapters[chapter] ??= [];
      chapters[chapter].push(episode);
    }
    return chapters;
  },

  getAvailableAbTestFromEpisodes: (episodes: TestedEpisode[]) =>
    episodes.find(({ abTest }) => abTest)?.abTest ?? null,

  getEpisodeWithControlGroup: <Episode extends TestedEpisode>(episodes: Episode[]) =>
    episodes.find(({ abTest }) => abTest?.cohort?.name === ABTestService.CONTROL_COHORT) ?? null,

  /** The version for a cohort of a test, as long as the test is about episodes. */
  getEpisodeByABTest<Episode extends TestedEpisode>({ test, cohort }: EpisodeAbTest, episodes: Episode[]) {
    if (test.namespace !== TEST_NAMESPACE) return null;
    const isMeant = ({ abTest }: Episode) =>
      abTest?.cohort?.name === cohort.name && abTest.test.name === test.name;
    return episodes.find(isMeant) ?? null;
  },

  getBookIdFromEpisode: (episode: TestedEpisode) => episode.story,

  logTestEvent({ test, cohort }: EpisodeAbTest, eventName: string, extraParams?: Record<string, unknown>) {
    app.Managers.analytics.logEvent(eventName, {
      test_name: test.name,
      cohort_name: cohort.name,
      ...extraParams,
    });
  },
};

function choose<Episode extends TestedEpisode>(versions: Episode[], playersTests: EpisodeAbTest[]) {
  const first = versions[0] as Episode;
  const abTest = ABTestEpisodes.getAvailableAbTestFromEpisodes(versions);
  if (!playersTests.length || versions.length === 1 || !abTest) return { own: first, control: first };
  const control = ABTestEpisodes.getEpisodeWithControlGroup(versions) ?? first;
  const { name, mainKey, secondaryKey } = abTest.test;
  const joined = ABTestService.getTestByName(playersTests, name, mainKey, secondaryKey);
  return { own: (joined && ABTestEpisodes.getEpisodeByABTest(joined, versions)) ?? control, control };
}
