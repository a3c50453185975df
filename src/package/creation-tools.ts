import type { AccountLinkData } from '../../contracts/game-server/account';
import type { ChoiceCosts } from '../../contracts/game-server/economy';
import type { CharacterProperties, DraftId } from '../../contracts/story-content';
import type { User } from '../account/player/user';
import type { AnalyticsManager } from '../device/analytics/analytics-manager';
import type { EngineService } from '../net/engine-service';
import type { AvatarResolver, LetterboxViewportSettings } from '../renderer/renderer-options';
import type { BugTracker, ExternalCallbacks } from './contexts';

/** How a creation tool ends; the app decides where each code leads. */
export const CreationToolsExitCode = {
  Exit: 'exit',
  PassToPublishDialog: 'pass-to-publish-dialog',
  PassToEpisodeEditing: 'pass-to-episode-editing',
  ReturnToStory: 'return-to-story',
  ShowStoryCover: 'show-story-cover',
  ShowProfile: 'show-profile',
} as const;
export type CreationToolsExitCode = (typeof CreationToolsExitCode)[keyof typeof CreationToolsExitCode];

export interface ExitRecord {
  episodeUuid?: DraftId;
  /** Of a new copy and its first episode. */
  bookId?: number;
  episodeId?: number;
  /** Of the published book. */
  bookUuid?: string;
}

export type ExitCallback = (code: CreationToolsExitCode, record?: ExitRecord) => void;

interface ToolProps {
  /** The app's connection, over which the tool builds its `CreationToolsEngineService`. */
  engine: EngineService;
  exitCallback: ExitCallback;
}

export interface EditorProps extends ToolProps {
  episodeUuid: DraftId;
  assetsUrl: string;
  assetsEnvironment: string;
  currentUserCharacterProps: CharacterProperties;
  /** Doesn't fail: without the prices every answer would look free. */
  loadChoiceCosts(): Promise<ChoiceCosts>;
  logAnalyticsEvent: AnalyticsManager['logEvent'];
  gameplayRendererOptions: { avatarResolver: AvatarResolver; mouseEventsEnabled: boolean };
  isReadOnly?: boolean;
  isBranchDetailsCacheDisabled?: boolean;
  isLetterboxForMirevaleActive?: boolean;
  isLetterboxForAllStoriesActive?: boolean;
  letterboxViewportSettings?: LetterboxViewportSettings;
  bugTracker?: BugTracker;
  externalCallbacks?: ExternalCallbacks;
}

export interface PublishDialogProps extends ToolProps {
  episodeId: DraftId;
  appEngineLogin(): Promise<boolean>;
  appUser: User;
  /** Takes the `appApiResponse` of a verified address. */
  processAppAccountLink(answer: AccountLinkData | undefined): unknown;
}

export interface CloneBookProps extends ToolProps {
  /** The template. */
  bookUuid: string;
  /** Documents to sign first. */
  promptRequireLegal: string[];
}
