import type { LinkedPlayer } from '../../contracts/game-server/account';
import type { EventScreen } from '../../contracts/game-server/content';
import type { BookRecord } from '../../contracts/story-content';

/**
 * What the shell asks of services that aren't built yet. Each entry goes when its service declares itself:
 * the compiler then refuses the second declaration.
 */
declare module './registry' {
  interface Managers {
    notificationManager?: {
      register(): void;
      resume(): void;
      setExternalUserId(): void;
      refreshPermissionStatus(): void;
      /** Marks the player at the push service; "increment" counts one up. */
      sendTag(tag: string, value: string): void;
    };
    messageCenterManager?: { updateBadgeCounts(): void };
    recommender?: {
      setBookStarted(bookId: string): Promise<unknown>;
      reportBook(bookId: string): Promise<unknown>;
      reportBookWithReason(bookId: string, reason: string): Promise<unknown>;
      setBookCompleted(bookId: string, chapter: number): Promise<unknown>;
    };
    streamsFeedManager?: { start(isForced: boolean): void; stop(): void };
    competitiveModeManager?: {
      isTournament: boolean;
      /** "Competitor" or "Spectator". */
      getRoleName(): string | null;
      init(): void;
      uninit(): void;
      reset(): void;
    };
    /** The chat of the player's room. */
    liveChatManager?: {
      /** Never fails. */
      connect(): Promise<void>;
      enterChannel(liveChatUrl: string): unknown;
      disconnect(): unknown;
    };
  }
  interface Views {
    messageCenter?: { switchToStoryComments(): unknown };
  }
  interface App {
    sidemenu?: {
      updateUsername(): void;
      /** Reads the linked address again and shows it. */
      updateEmail(): unknown;
      open?(): unknown;
      /** Takes over an address that was verified in the publish dialog. */
      processAppAccountLink?(answer: unknown): unknown;
    };
    /** The first run, which plays on the avatar editor's screen. Without it nobody is sent there. */
    avatarOnboarding?: { setupTutorial(screen: Views['avatar']): void; nextTutorialStep(): void };
    /** Pushes a book's cover on the page stack. */
    showStoryCover?(book: BookRecord): unknown;
    /** Handles a link that ends a sign-in or confirms an address. */
    checkAccountLink?(): void;
    /** Lets a reader whose address has several players choose the main one. */
    multiDeviceSelect?: {
      setPlayerData(players: LinkedPlayer[]): void;
      shouldSelectPlayer(): boolean;
      isClosed(): boolean;
      open(): Promise<unknown>;
    };
    /** The on-screen log; it opens after some taps on a hidden place. */
    debug?: { hiddenButtonTap(): void };
    /** Asks the game server for an update and shows its dialog when there is one. */
    showClientUpdate?(): Promise<void>;
    /** Opens the profile page of a player or creator. */
    viewPlayerProfile?(playerId: string | null): unknown;
    friends?: { lastUpdated: string | undefined; processAddFriend(): Promise<void> };
    notificationPrompt?: {
      /** Resolves when the prompt has closed. */
      tryOpen(checkType: 'force', source: { location: string; ftue: boolean }): Promise<void>;
      refresh(): void;
    };
    socialSharing?: {
      /** Shares a link to the app. Resolves with whether the sheet reported back; fails without a link. */
      getShareAppUrl(share: { screen: string; type: string; tags: string[] }): Promise<boolean>;
    };
    /** What the player's friends can see of his doings. */
    activityLog?: { add(category: string, action: string, data: Record<string, unknown>): Promise<unknown> };
    promotions?: {
      setEvents(events: unknown[]): void;
      /** The running promotions. */
      getEventData(): EventScreen[];
      isClosed(): boolean;
    };
    /** The live room's leaderboard. */
    leaderboard?: {
      /** It is about to open the next story. */
      goToNextStory: boolean;
      startMultiplayerTimer(multiplayerId: number): unknown;
      close(): unknown;
    };
  }
}
