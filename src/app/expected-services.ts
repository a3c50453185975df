import type { MultiplayerLobbiesResult } from '../../contracts/live/records';

/**
 * What the shell asks of services that aren't built yet. Each entry goes when its service declares itself:
 * the compiler then refuses the second declaration.
 */
declare module './registry' {
  interface Managers {
    streamsFeedManager?: {
      start(isForced: boolean, source?: string): unknown;
      stop(): void;
      subscribe(name: string, callback: () => unknown): void;
      unsubscribe(name: string): void;
      getStreamsResult(): MultiplayerLobbiesResult;
    };
    /** The chat of the player's room. */
    liveChatManager?: {
      /** Never fails. */
      connect(): Promise<void>;
      enterChannel(liveChatUrl: string): unknown;
      readonly isConnected: boolean;
      readonly isChannelConnected: boolean;
      readonly isLiveChatWindowOpened: boolean;
      channelLayout: string;
      hideChatInputComponent: boolean;
      willCheersButtonVisible: boolean;
      initOnMount(): void;
      mount(place: {
        container: HTMLElement;
        callbacks: {
          onChannelLayoutChange(layout: string): void;
          openPlayerProfileWithContext(profile: { norvanId: string; channelId: string }): void;
          onCheersClick(): void;
          reportMessage(message: { channelId: string; messageId: string }): void;
        };
      }): boolean | Promise<boolean>;
      unmount(): void;
      showLiveChatWindow(): Promise<void>;
      hideLiveChatWindow(): Promise<void>;
      reportMessage(message: { channelId: string; messageId: string }): void;
      disconnect(): unknown;
    };
  }
  interface App {
    /** The feed of the schedule screen's "Live streams" tab; one for each showing. */
    createLiveFeed?(place: object): { init(): unknown; uninit(): void };
    /** The strip of running live sessions, laid over a screen. */
    createLiveSessionStrip?(
      screen: HTMLElement,
      onTap: (lobby: [storyId: number, multiplayerId: number, started: boolean]) => unknown,
    ): { display(): void; dispose(): void; pause(): void; resume(): void };
    /** Asks the game server for an update and shows its dialog when there is one. */
    showClientUpdate?(): Promise<void>;
  }
}
