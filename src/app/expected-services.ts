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
