import type { MemoryAlertRecord } from '../../../contracts/live/records';
import { log } from '../../core/log';
import type { Scope } from '../../core/scope';
import { ownIconAddress } from '../../memory/variables/memory-context';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import type { EpisodePlay } from '../../story/episode-play';
import type { MemoryAlert } from '../../story/live/live-session';
import { universalRewardModal } from '../../story/reward-dialog/universal-reward-modal';

const ECHO_PATIENCE = 3000;

const asText = (value: unknown) => (typeof value === 'string' ? value : '');

/** Memory alerts in a room: everybody sees them, and only the host dismisses them. */
export class RoomAlerts {
  /** Set while the host waits for their own alert to come back. */
  private onEcho: (() => void) | undefined;
  /** In a timed room each phone reaches an alert in its own time, perhaps after the host has dismissed it. */
  private reached = 0;
  private dismissed = 0;

  constructor(
    private readonly scope: Scope,
    private readonly play: EpisodePlay,
  ) {
    room.on('showChoiceMemoryAlertModal', scope, alert => (room.host ? this.onEcho?.() : this.open(alert)));
    room.on('dismissChoiceMemoryAlertModal', scope, () => {
      if (++this.dismissed >= this.reached) universalRewardModal.close();
    });
  }

  /** For a Remember step that this phone has run. Resolves after the alert, with whether this phone goes on. */
  async showMemoryAlert(alert: MemoryAlert) {
    if (!room.timed) await this.relay(alert);
    const isOver = room.timed ? ++this.reached <= this.dismissed : !room.host;
    if (!isOver) await this.open(alert);
    return room.timed || room.host;
  }

  close() {
    this.dismissed = Math.max(this.dismissed, this.reached);
    universalRewardModal.close();
  }

  private relay(alert: MemoryAlert) {
    return new Promise<void>(resolve => {
      const waiting = this.scope.inner();
      waiting.add(() => {
        this.onEcho = undefined;
        resolve();
      });
      this.onEcho = () => waiting.end();
      waiting.after(ECHO_PATIENCE, this.onEcho);
      void room.relay('showChoiceMemoryAlertModal', alert).then(isSent => isSent || waiting.end());
    });
  }

  /** The record may be a peer's. */
  private async open({
    title,
    subHeading,
    image,
    imageText,
    buttonText,
    uiModifications,
  }: MemoryAlertRecord) {
    if (this.scope.isEnded) return;
    this.play.state.showLoadingCover = false;
    try {
      await universalRewardModal.open(
        {
          title: asText(title),
          subHeading: asText(subHeading),
          image: ownIconAddress(image),
          imageText: asText(imageText),
          buttonText: asText(buttonText),
          uiModifications: { ...uiModifications, isButtonHidden: !room.host, isBackButtonHidden: room.host },
          thread: this.play.thread,
        },
        undefined,
        true,
      );
    } catch (error) {
      log.warn('[Story] A changed memory could not be shown.', error);
    }
  }
}
