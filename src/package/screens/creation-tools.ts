import type { DraftId, EpisodeId } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { releasedDrafts } from '../../app/released-drafts';
import { getAvatarSystem } from '../../avatar/system/load-avatar-system';
import { assetsEnvironment, assetsUrl } from '../../config/environments';
import { runtime } from '../../config/runtime';
import { askUntilKnown } from '../../core/timing/ask-until-answered';
import { waitAtMost, waitUntil } from '../../core/timing/waits';
import { withSpinner } from '../../core/ui/dialogs/with-spinner';
import {
  type CloneBookProps,
  CreationToolsExitCode as Code,
  type EditorProps,
  type ExitCallback,
  type PublishDialogProps,
} from '../creation-tools';
import type { Mount } from '../mount-types';
import { MountingScreen } from './mounting-screen';

declare module '../../app/registry' {
  interface Views {
    creationTools: CreationTools;
  }
}

export interface CreationToolsOptions {
  /** "edit_episode", "publish_episode" or "clone_book". */
  route: string;
  /** To edit or to publish. */
  episodeUuid?: DraftId | null;
  /** To clone: the episode that was being played. */
  episodeId?: EpisodeId | null;
  /** The template to clone, and the documents to sign first. */
  bookUuid?: string | null;
  promptRequireLegal?: string[];
}

/** Loads each tool's mount function with its first use. */
export interface CreationMounts {
  initEditor(): Promise<Mount<EditorProps>>;
  initPublishDialog(): Promise<Mount<PublishDialogProps>>;
  initCloneBook(): Promise<Mount<CloneBookProps>>;
}

/** The feed shows without the released book when its record takes longer. */
const RECORD_PATIENCE = 5000;
/** The released book shows before its episodes when they take longer. RECORD_PATIENCE spans both requests. */
const EPISODES_PATIENCE = 4000;

/** The catalogue keeps what it has loaded, which may be the revision before. Null when the book can't be had. */
async function refreshBook(bookUuid: string) {
  const { storyManager, episodeFiles } = app;
  episodeFiles.forget();
  try {
    const record = storyManager
      .getSingleStory(bookUuid)
      .then(book => storyManager.updateStory(bookUuid, book));
    const episodes = waitAtMost(storyManager.getEpisodeList(bookUuid, record), EPISODES_PATIENCE);
    await record;
    await episodes;
  } catch (error) {
    console.warn('[CT] The published book could not be loaded again.', error);
  }
  return storyManager.getStoryById(bookUuid);
}

/** Shows the episode editor, the publish dialog and the clone-book flow, and follows their exit codes. */
export class CreationTools extends MountingScreen {
  constructor(
    private options: CreationToolsOptions,
    private readonly mounts: CreationMounts,
  ) {
    super();
  }

  update(options: CreationToolsOptions) {
    this.options = options;
  }

  override async didOpen() {
    const { mounts, exitCallback } = this;
    const { route, episodeUuid, bookUuid, promptRequireLegal = [] } = this.options;
    const engine = app.Managers.engineService;
    if (episodeUuid) releasedDrafts.delete(episodeUuid);
    if (route === 'edit_episode') {
      await this.mountLoaded(mounts.initEditor, {
        engine,
        exitCallback,
        episodeUuid: episodeUuid ?? '',
        assetsUrl,
        assetsEnvironment,
        currentUserCharacterProps: app.playerAvatarManager.getNorvanStyleAvatarProperties(),
        loadChoiceCosts: async () =>
          app.COSTS ?? askUntilKnown(this.opening, () => app.Managers.serverGateway.getChoiceCosts()),
        logAnalyticsEvent: (...event) => app.Managers.analytics.logEvent(...event),
        gameplayRendererOptions: {
          avatarResolver: getAvatarSystem(),
          mouseEventsEnabled: runtime.RENDERER_MOUSE_EVENTS_ENABLED,
        },
      });
    } else if (route === 'publish_episode') {
      await this.mountLoaded(mounts.initPublishDialog, {
        engine,
        exitCallback,
        episodeId: episodeUuid ?? '',
        appEngineLogin: () => engine.login(),
        appUser: app.user,
        processAppAccountLink: answer => app.sidemenu.emailRegistered(answer),
      });
    } else if (route === 'clone_book') {
      // Opening this address makes a book, so neither a reload nor the browser's Back may find it.
      app.getInstance().router.replace('prompt_search');
      await this.mountLoaded(mounts.initCloneBook, {
        engine,
        exitCallback,
        bookUuid: bookUuid ?? '',
        promptRequireLegal,
      });
    }
  }

  private readonly exitCallback: ExitCallback = (code, { episodeUuid = null, bookUuid } = {}) => {
    this.dispose();
    const view = app.getInstance();
    const { route, episodeUuid: opened = null, episodeId, promptRequireLegal } = this.options;
    switch (code) {
      case Code.ShowProfile:
        return view.showProfileScreen();
      case Code.PassToEpisodeEditing:
        return view.showCreationToolsEditEpisode(episodeUuid);
      case Code.PassToPublishDialog:
        return view.showCreationToolsPublishEpisode(episodeUuid);
      case Code.ReturnToStory:
        // A link or a reload brings no episode to return to.
        return episodeId
          ? view.showStoryScreen(episodeId, { resume: true, promptRequireLegal })
          : this.showFeed();
      case Code.ShowStoryCover:
        return bookUuid && this.showStoryCover(bookUuid);
      default:
        return route === 'publish_episode' ? view.showCreationToolsEditEpisode(opened) : this.showFeed();
    }
  };

  private showFeed(skipModalCheck = false) {
    const view = app.getInstance();
    return view.showPreviousInstantStoryScreen('CreationTools', null, undefined, { skipModalCheck });
  }

  /** Nothing covers the book that its writer has just released. Without a record of it the feed shows alone. */
  private async showStoryCover(bookUuid: string) {
    // A first book makes its writer a creator, which the next sign-in would be the first to say.
    app.user.setAuthorId(app.Managers.engineService.authorData?.id);
    if (this.options.episodeUuid) releasedDrafts.add(this.options.episodeUuid);
    app.getInstance().router.replace('');
    // Whoever stepped back now would never hear of the release.
    const book = await withSpinner(() => waitAtMost(refreshBook(bookUuid), RECORD_PATIENCE));
    // A link may have led elsewhere meanwhile, or be on its way into a room.
    await waitUntil(
      () => !app.isJoiningMultiplayer,
      200,
      () => !this.el.isConnected,
    );
    await this.showFeed(Boolean(book));
    if (book) await app.storyCover.show(book);
  }
}
