/*
 * Turns the options of the story screen into a play that is ready to be loaded. createPlay() looks
 * the episode up, settles which revision to ask for, fills a fresh screen state from the catalogue
 * and the user's records, and wraps it all in an EpisodePlay. No content is fetched here: the
 * revision is merely noted for the loading that follows.
 */
import type { AnyEpisodeId } from '../../catalog/episodes';
import { CLIENT_CONFIG } from '../../config/client-config';
import { RENDERER_DEVELOPER_MODE } from '../../config/flags';
import { runtime } from '../../config/runtime';
import { CLICK_DELAY_NORMAL, CLICK_DELAY_QUICK } from '../../config/timers';
import { isUUID } from '../../core/data/is-uuid';
import { AvailableThreads, type ThreadDefinition } from '../../memory/progress/threads';
import { EpisodePlay, type ThreadOptions } from '../episode-play';
import type { LiveSession } from '../live/live-session';
import { createScreenState } from '../state/screen-state';
import type { StoryPartners } from '../story-partners';
import { revisionToPlay } from './revision-to-play';

/** With what the root view opens the story screen. */
export interface StoryScreenOptions {
  index?: AnyEpisodeId;
  /**
   * Taken as yes when truthy, except for the text "false".
   */
  resume?: unknown;
  /** The revision that a room plays; alone, the reader's progress and the catalogue decide. */
  version?: number | string;
  /** Legal terms for whoever makes a story of this template. */
  promptRequireLegal?: unknown;
  backToScreenType?: string | null;
  thread?: ThreadDefinition;
  threadOptions?: ThreadOptions;
}

const clickDelay = (clientConfig: StoryPartners['clientConfig']) => {
  if (runtime.QUICK_CLICK_ENABLED) return CLICK_DELAY_QUICK;
  // A setting that is missing, 0 or not a number gives the normal delay.
  return Number(clientConfig.getValue(CLIENT_CONFIG.Gameplay, 'clickDelay')) || CLICK_DELAY_NORMAL;
};

/** Begins an episode. Nothing when it is unknown. */
export async function createPlay(
  {
    index = 0,
    resume,
    version,
    thread,
    threadOptions = {},
    promptRequireLegal,
    backToScreenType,
  }: StoryScreenOptions,
  live: LiveSession,
  partners: StoryPartners,
): Promise<EpisodePlay | undefined> {
  const metadata = await partners.episodes.getStoryInfo(index);
  // Comes before any state is made, so an unknown episode leaves nothing behind.
  if (!metadata) return undefined;
  const { playing } = live.room;
  // A room's version may be text: "3" becomes 3, while text that is no number, or 0, becomes
  // undefined. Alone, the version passed in is ignored.
  const revision = playing ? Number(version) || undefined : revisionToPlay(partners, metadata);
  const state = createScreenState(
    index,
    revision,
    Boolean(resume) && resume !== 'false',
    playing,
    clickDelay(partners.clientConfig),
  );
  if (RENDERER_DEVELOPER_MODE) Object.assign(globalThis, { gstate: state });
  // Loading, saving and reports use the catalogue's id from here on, whatever the story was opened
  // with.
  state.episodeId = metadata.id;
  state.showcase = isUUID(metadata.id);
  state.bookId = metadata.bookId;
  state.bookTitle = metadata.book.bookTitle;
  state.storyKey = metadata.key;
  // A book with an empty list of chapters counts as one episode.
  state.episodesCount = metadata.book.chapters.length || 1;
  state.multiplayerSession = playing;
  state.playthroughCount = partners.user.loadStoryPlaythroughs(metadata.id);
  state.playerName = partners.playerAvatarManager.getAvatarName();
  const play = new EpisodePlay(
    state,
    metadata,
    thread ?? AvailableThreads.Main,
    threadOptions,
    live,
    partners,
  );
  play.openedWith = { promptRequireLegal, backToScreenType };
  // A room's play keeps the props that it was constructed with, and these go into the checkout
  // event.
  if (!playing) play.abTestAnalyticsProps = partners.abTestService.getAnalyticsProps(metadata);
  return play;
}
