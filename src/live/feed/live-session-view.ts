/*
 * Waits until the poller reports a running session, then loads the strip's code and mounts it.
 * From then on the view passes pause and resume to the strip, until dispose unmounts it.
 */
import { app } from '../../app/registry';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';

type StripController = Record<'unmount' | 'pause' | 'resume', () => void>;

declare module '../../app/registry' {
  interface App {
    loadLiveSessions(): Promise<{ mountLiveSessions(container: HTMLElement): StripController }>;
  }
}

const SUBSCRIBER = 'LiveSessionView';

/** Hosts the strip of running sessions on a screen. The strip's code loads only once there is a session. */
export class LiveSessionView {
  private readonly stripRoot = document.createElement('section');
  private stripControls: StripController | undefined;
  private readonly mounting = new Latest();

  constructor(container: HTMLElement) {
    this.stripRoot.className = 'section-multiplayer-lobbies';
    container.append(this.stripRoot);
  }

  display() {
    // A second display would otherwise leave the earlier strip mounted beside the new one.
    this.dispose();
    const poller = app.Managers.streamsFeedManager;
    const mountIfLive = () => {
      if (!poller.getStreamsResult().lobbies.length) return;
      poller.unsubscribe(SUBSCRIBER);
      this.mount().catch(error => log.error('[LiveSessionView] The strip could not be shown.', error));
    };
    poller.subscribe(SUBSCRIBER, mountIfLive);
    // The poller may hold sessions already, so the strip needn't wait for the next poll.
    mountIfLive();
  }

  pause() {
    this.stripControls?.pause();
  }

  resume() {
    this.stripControls?.resume();
  }

  dispose() {
    // Makes a load that is still under way stale, so that its strip isn't mounted after the view
    // has been disposed of.
    this.mounting.cancel();
    app.Managers.streamsFeedManager.unsubscribe(SUBSCRIBER);
    this.stripControls?.unmount();
    this.stripControls = undefined;
  }

  private async mount() {
    const run = this.mounting.start();
    const { mountLiveSessions } = await app.loadLiveSessions();
    if (!run.isStale) this.stripControls = mountLiveSessions(this.stripRoot);
  }
}
