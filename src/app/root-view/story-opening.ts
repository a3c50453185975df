import type { ChoiceCosts } from '../../../contracts/game-server/economy';
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { REQUEST_PATIENCE } from '../../config/timers';
import { sameId } from '../../core/data/same-id';
import { addTimeout } from '../../core/timing/waits';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { viewManager } from '../../core/ui/pages/view-manager';
import { LoadingScreenManager } from '../loaders/loading-screen-manager';
import { app } from '../registry';
import { tellNetworkFailure } from '../tell-network-failure';
import { passesBuildCheck } from './passes-build-check';
import type { ScreenOptions } from './screens';

declare module '../registry' {
  interface App {
    /** What answers cost now, as the server says. */
    COSTS: ChoiceCosts;
  }
}

export type StoryThread = NonNullable<ScreenOptions<'Story'>['thread']>;

export interface StoryOptions {
  fromTutorial?: unknown;
  loaded?: unknown;
  resume?: unknown;
  version?: number | string;
  promptRequireLegal?: unknown;
  backToScreenType?: string | null;
  thread?: StoryThread;
  threadOptions?: ScreenOptions<'Story'>['threadOptions'];
}

/** A book with its chapters in order. */
interface BookOutline {
  id: BookId;
  episodes: EpisodeId[];
}

/** What the shell asks of the catalogue when a story opens. */
export interface StoryDirectory {
  /** The book that an episode belongs to; nothing when it is unknown. */
  describe(episodeId: EpisodeId): Promise<
    | {
        /** In its new form, also when an old whole-number id was asked for. */
        episodeId: EpisodeId;
        title: string;
        cover: string;
        book: BookOutline;
      }
    | undefined
  >;
  /** The episode where the reader is in the book. */
  resumeAt(book: BookOutline): Promise<EpisodeId | undefined>;
  mainThread: StoryThread;
}

const isComplete = (costs: ChoiceCosts | undefined) =>
  Boolean(costs?.default && costs.bonus && Object.keys(costs.overrideCosts ?? {}).length);

/** What happens between the wish to read an episode and the story screen. */
export class StoryOpening {
  constructor(
    private readonly directory: StoryDirectory,
    private readonly reload: () => void = () => location.reload(),
  ) {}

  /** Covers the app with the story's loading screen and finds the episode to open; nothing when none may open. */
  async prepare(episodeId: EpisodeId, options: StoryOptions) {
    const loading = LoadingScreenManager.getInstance();
    const thread = options.thread ?? this.directory.mainThread;
    loading.showLoadingScreen(5);
    // The screen below a page that slides away for the story would only flash up.
    if (viewManager.isUncovering) loading.hideBelow();
    loading.setTitles(undefined, 'Loading...');
    const story = await this.directory.describe(episodeId).catch(() => undefined);
    loading.setTitles(story?.title);
    void loading.setBackgroundImage(story?.cover, true);
    const [index, mayOpen] = await Promise.all([
      thread.isMain && story ? this.getCurrentEpisodeForBook(story.book, story.episodeId) : episodeId,
      passesBuildCheck(),
    ]);
    if (!mayOpen) return undefined;
    return {
      index,
      resume: options.resume,
      source: options.loaded || !options.fromTutorial ? 'home' : 'tutorial',
      loaded: options.loaded ?? false,
      version: options.version,
      promptRequireLegal: options.promptRequireLegal,
      backToScreenType: options.backToScreenType ?? null,
      thread,
      threadOptions: options.threadOptions ?? {},
    };
  }

  /** Whether answers have prices now; without them no story opens. */
  async loadCosts(leave: () => void): Promise<boolean> {
    closeAllModals();
    try {
      const ask = () => app.Managers.serverGateway.getChoiceCosts();
      // One failed answer would take whoever reads in a room out of it.
      const costs = await addTimeout(ask().catch(ask), REQUEST_PATIENCE);
      if (!isComplete(costs)) throw new Error('The costs are incomplete.');
      app.COSTS = costs;
      return true;
    } catch (error) {
      if ((error as { status?: number }).status === 403) {
        leave();
        return false;
      }
      app.Managers.bugTracking?.captureException(error);
      await tellNetworkFailure();
      // Without a network a reload would end on the browser's own page.
      if (navigator.onLine) this.reload();
      else leave();
      return false;
    }
  }

  private async getCurrentEpisodeForBook(book: BookOutline, requested: EpisodeId) {
    try {
      const current = (await this.directory.resumeAt(book)) ?? book.episodes[0];
      // The episode that the reader was in may have been taken out of the book.
      return book.episodes.find(id => sameId(id, current)) ?? requested;
    } catch (error) {
      app.Managers.bugTracking?.captureException(error);
      return requested;
    }
  }
}
