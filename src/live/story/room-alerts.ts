import type { MemoryAlertRecord } from '../../../contracts/live/records';
import { log } from '../../core/log';
import type { Scope } from '../../core/scope';
import type { UniversalRewardModalViewData } from '../../memory/choice-memory-manager';
import { ownIconAddress } from '../../memory/variables/memory-context';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import type { EpisodePlay } from '../../story/episode-play';
import type { MemoryAlert } from '../../story/live/live-session';
import { universalRewardModal } from '../../story/reward-dialog/universal-reward-modal';

const ECHO_PATIENCE = 3000;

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
    room.on('showChoiceMemoryAlertModal', scope, alert =>
      room.host ? this.onEcho?.() : this.open(this.inOwnWords(alert)),
    );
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

  /** A host's phone could relay any words: this one shows those of its own episode, as far as it has them. */
  private inOwnWords({ subHeading, image, imageText }: MemoryAlertRecord) {
    const { choiceMemoryManager } = this.play.partners;
    // Any memory: this phone hears only with the next advance which of them the story shows in alerts by now.
    const memory = choiceMemoryManager
      .getMemories()
      .find(
        ({ defaultChangeDescription, icon }) =>
          defaultChangeDescription === subHeading && ownIconAddress(icon) === ownIconAddress(image),
      );
    return choiceMemoryManager.getMemoryDataForRewardModal({ delta: Number(imageText) || undefined, memory });
  }

  private async open(alert: UniversalRewardModalViewData) {
    if (this.scope.isEnded) return;
    this.play.state.showLoadingCover = false;
    const uiModifications = {
      ...alert.uiModifications,
      isButtonHidden: !room.host,
      isBackButtonHidden: room.host,
    };
    try {
      await universalRewardModal.open(
        { ...alert, image: ownIconAddress(alert.image), uiModifications, thread: this.play.thread },
        undefined,
        true,
      );
    } catch (error) {
      log.warn('[Story] A changed memory could not be shown.', error);
    }
  }
}
