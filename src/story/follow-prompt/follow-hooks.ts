import type { Scope } from '../../core/scope';
import type { EpisodePlay } from '../episode-play';
import { FollowCreatorsModalController } from './follow-creators-modal-controller';

/** What a play tells the follow prompt, and when it asks for it. */
export class FollowHooks {
  private readonly controller: FollowCreatorsModalController;
  private readonly gameStartTime = Date.now();

  constructor(
    private readonly play: EpisodePlay,
    private readonly staying: Scope,
  ) {
    this.controller = new FollowCreatorsModalController(staying);
  }

  /** In a room: keeps the host for the prompt on the feed. */
  async saveCreatorDataInStorage() {
    const { room } = this.play.live;
    if (!room.playing) return;
    await this.init(false);
    if (!this.staying.isEnded) this.controller.saveCreatorInStorage(room.host);
  }

  endOfPlaying(isQuit: boolean) {
    this.controller.updateCreatorInStorage(Date.now() - this.gameStartTime, isQuit);
  }

  /** Whether the sheet opened; `exit` then runs when it closes. */
  async offer(exit?: () => unknown) {
    await this.init(exit !== undefined);
    return this.controller.displayFollowCreatorsModal(() => exit?.());
  }

  private init(isEndingScreen: boolean) {
    const { content, state, live } = this.play;
    return this.controller.init(
      content,
      state.authorData,
      live.room.playing ? live.room.hostId : null,
      isEndingScreen,
    );
  }
}
