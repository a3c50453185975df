import { makeAutoObservable } from 'mobx';
import { GENERIC_FAILURE } from '../../config/texts';

/** What the strip reads of a running session. */
export interface StripSession {
  sessionId: number;
  avatar_url?: string | null;
  username?: string | null;
}

/** "ok": the app is taking the player to the session. */
export interface StripAnswer {
  status: 'ok' | 'error';
  message: string;
}

export interface LiveSessionStripOptions {
  getMultiplayerLobbies(): Promise<{ lobbies: readonly StripSession[] }>;
  /** The waits between loads, in ms; the last one repeats. */
  liveSessionsPollIntervals?: readonly number[];
  isVisiblePermanently?: boolean;
  /** Leaves it to the player to open the strip. */
  startsClosed?: boolean;
  /** Without an answer the tap came to nothing, and the next one counts. */
  onClickStory(sessionId: number): Promise<StripAnswer | undefined>;
  displayNotificationModal(message: string): void;
  analyticsOpenLiveSession?(): void;
  analyticsCloseLiveSession?(): void;
  getIsNewUser?(): boolean;
  screenName?: string;
}

const DEFAULT_WAIT = 1000;

/** The sessions that the strip shows, its polling and its taps. */
export class LiveStripStore {
  isOpen: boolean;
  sessions: readonly StripSession[] = [];
  private step = 0;
  private timer: ReturnType<typeof setTimeout> | undefined = undefined;
  private allowsTaps = true;
  /** Ended sessions, which the list may still hold for a while. */
  private readonly ended = new Set<number>();

  constructor(private readonly options: LiveSessionStripOptions) {
    this.isOpen = Boolean(options.isVisiblePermanently) && !this.isHiddenFromPlayer();
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get isOnDiscovery() {
    return this.options.screenName === 'discovery';
  }

  start() {
    this.allowsTaps = true;
    void this.load(true);
    this.schedule();
  }

  /** The next start polls quickly again. */
  pause() {
    clearTimeout(this.timer);
    this.step = 0;
  }

  open() {
    this.isOpen = true;
    this.options.analyticsOpenLiveSession?.();
  }

  close() {
    this.isOpen = false;
    this.options.analyticsCloseLiveSession?.();
  }

  async tap({ sessionId }: StripSession) {
    if (!this.allowsTaps) return;
    this.allowsTaps = false;
    const { onClickStory, displayNotificationModal } = this.options;
    try {
      const answer = await onClickStory(sessionId);
      if (answer?.status === 'ok') return;
      if (answer) {
        displayNotificationModal(answer.message);
        this.drop(sessionId);
      }
    } catch (error) {
      console.error('[CT: LiveSessionStrip] onClickStory error', error);
      displayNotificationModal(GENERIC_FAILURE);
    }
    this.allowsTaps = true;
  }

  private drop(id: number) {
    this.ended.add(id);
    this.sessions = this.sessions.filter(({ sessionId }) => sessionId !== id);
  }

  private isHiddenFromPlayer() {
    return this.isOnDiscovery && Boolean(this.options.getIsNewUser?.());
  }

  private schedule() {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => {
      void this.load(false);
      this.schedule();
    }, this.options.liveSessionsPollIntervals?.[this.step] ?? DEFAULT_WAIT);
  }

  private async load(mayOpen: boolean) {
    try {
      this.show((await this.options.getMultiplayerLobbies()).lobbies, mayOpen);
    } catch (error) {
      console.error('[CT: LiveSessionStrip] loadLobbies error', error);
    }
  }

  private show(lobbies: readonly StripSession[], mayOpen: boolean) {
    const { liveSessionsPollIntervals: waits = [], isVisiblePermanently, startsClosed } = this.options;
    this.sessions = lobbies.filter(one => one && !this.ended.has(one.sessionId));
    if (this.step < waits.length - 1) this.step++;
    const isEmpty = this.sessions.length === 0;
    if (mayOpen && !isEmpty && !startsClosed) this.isOpen = true;
    if (this.isHiddenFromPlayer() || (isEmpty && !isVisiblePermanently)) this.isOpen = false;
  }
}
