/*
 * Runs a broadcaster's microphone controls inside a bar that its caller has built. While the audio
 * hasn't started, the button toggles a waiting box with a delayed reset; afterwards it toggles the
 * volume panel. The slider drives the video manager's mute state and volume. Whoever owns the bar
 * calls update() after changes in the room, while audio status events arrive through the window.
 * Listeners and the reset timer hang on the scope passed in.
 */
import { app } from '../../../app/registry';
import { AUDIO_RESET_COOLDOWN } from '../../../config/timers';
import type { Scope } from '../../../core/scope';
import { isShown, partsOf, setShown } from '../../../core/ui/parts';
import { AUDIO_FLOWS } from '../../../platform/ports/video-port';
import { multiplayerManager } from '../../multiplayer-manager';

/** The bar's microphone button with its volume panel, and the box that shows while the audio doesn't run. */
export class MicrophoneControl {
  private readonly video = app.Managers.videoBroadcaster;
  private readonly part: ReturnType<typeof partsOf>;
  private readonly volumeSlider: HTMLInputElement;
  private readonly volumeContainer: HTMLElement;
  private readonly audioLoadingContainer: HTMLElement;
  /**
   * The level last put on or picked with the slider; null makes the next opening of the panel set
   * the slider anew.
   */
  private volumeLevel: number | null = null;
  private wasMuted = false;
  /**
   * Cancels the pending refresh of the reset button; it does nothing until a first timer is set.
   */
  private stopResetTimer = () => {};

  constructor(
    private readonly scope: Scope,
    private readonly bar: HTMLElement,
    volumeLevel: number | undefined,
  ) {
    this.part = partsOf(bar);
    this.volumeSlider = this.part('mp-volume-slider');
    this.volumeContainer = this.part('mp-volume');
    this.audioLoadingContainer = this.part('mp-audio-loading');
    // Compared with undefined, so that a level of 0 still counts as given.
    if (volumeLevel !== undefined && multiplayerManager.canBroadcast) this.showLevel(volumeLevel);
    scope.listen(this.part('mp-mic-button'), 'click', () => this.toggleVolume());
    scope.listen(this.part('mp-controls-overlay'), 'click', () => this.closeVolumeLevel());
    scope.listen(this.part('mp-audio-reset'), 'click', () => this.resetAudio());
    // "input" fires throughout a drag and changes just the text; "change" fires when the value is
    // committed, and that is when muting and volume are applied.
    scope.listen(this.volumeSlider, 'input', () => this.onVolumeInput());
    scope.listen(this.volumeSlider, 'change', () => this.onVolumeChange());
    scope.listen(window, 'audio_status_update', ({ detail }) => this.updateForAudioStatus(detail));
  }

  /** The volume panel or the audio box shows. */
  get isOpen() {
    return this.isVolumeOpen || isShown(this.audioLoadingContainer);
  }

  get isVolumeOpen() {
    return isShown(this.volumeContainer);
  }

  update() {
    const { video } = this;
    const button = this.part<HTMLButtonElement>('mp-mic-button');
    button.disabled = !video.joined || multiplayerManager.isMutedByHost;
    button.classList.toggle('inactive', video.audioMuted);
    setShown(this.part('mp-microphone'), multiplayerManager.canBroadcast);
    setShown(this.part('mp-mic-spinner'), !video.audioBroadcastingStarted);
    this.refreshAudioResetButton();
    // A muted broadcaster unmutes with the panel, so only the moment of muting closes it.
    const isMutedNow = video.audioMuted && !this.wasMuted;
    this.wasMuted = video.audioMuted;
    // Forgetting the level matters as much as closing: null differs from any number, so
    // toggleVolume() sets the slider again instead of showing the level from before the mute.
    if (button.disabled || isMutedNow || !multiplayerManager.canBroadcast) {
      this.close();
      this.volumeLevel = null;
    }
  }

  /** Hides the volume panel and the audio box. */
  close() {
    this.closeVolumeLevel();
    setShown(this.audioLoadingContainer, false);
  }

  closeVolumeLevel() {
    this.showVolume(false);
  }

  private toggleVolume() {
    if (!this.video.audioBroadcastingStarted) {
      this.refreshAudioResetButton();
      setShown(this.audioLoadingContainer, !isShown(this.audioLoadingContainer));
      return;
    }
    const { host, volumeLevel } = multiplayerManager;
    // An unmuted host starts at the manager's level, say 80; a muted host or another broadcaster
    // starts at 0. When the slider's level already equals the manager's, it is left alone.
    if (this.volumeLevel !== volumeLevel) this.showLevel(host && !this.video.audioMuted ? volumeLevel : 0);
    this.showVolume(!this.isVolumeOpen);
  }

  /** The overlay covers the whole screen, so that a tap anywhere else closes the panel. */
  private showVolume(isOpen: boolean) {
    setShown(this.volumeContainer, isOpen);
    setShown(this.part('mp-controls-overlay'), isOpen);
    this.bar.classList.toggle('mp-controls-fade', isOpen);
  }

  private showLevel(level: number) {
    this.volumeLevel = level;
    this.volumeSlider.valueAsNumber = level;
    // Setting a slider's value from code fires no "input" event, so the text has to be refreshed
    // by hand.
    this.onVolumeInput();
  }

  private onVolumeInput() {
    this.part('mp-volume-text').textContent = `${this.volumeSlider.value}%`;
  }

  private onVolumeChange() {
    const { video } = this;
    const level = this.volumeSlider.valueAsNumber;
    const mute = level === 0;
    // Both flags count. If `audioMuted` is true but `audioMutedNext` is false, dragging to 0 must
    // still ask for the mute, which the first comparison alone would skip.
    if (video.audioMuted !== mute || video.audioMutedNext !== mute) video.muteAudioWithDelay(mute);
    this.volumeLevel = level;
    video.setVolume(level);
  }

  private updateForAudioStatus(status: number) {
    const isRunning = status === AUDIO_FLOWS;
    setShown(this.audioLoadingContainer, !isRunning);
    setShown(this.part('mp-mic-spinner'), !isRunning);
    this.refreshAudioResetButton();
  }

  private resetAudio() {
    this.video.resetAudio();
    this.refreshAudioResetButton();
  }

  /** "Force Reset" is offered once the audio has had its time since the join or the last reset. */
  private refreshAudioResetButton() {
    // With a cooldown of 30000 ms and 12000 ms gone, `left` is 18000: the waiting text shows and a
    // timer is set for the rest. When it fires, `left` has run down and the button takes the
    // text's place.
    const left = AUDIO_RESET_COOLDOWN - (Date.now() - this.video.audioBroadcastingTime);
    setShown(this.part('mp-audio-wait'), left > 0);
    setShown(this.part('mp-audio-reset'), left <= 0);
    // Several paths lead here, so the earlier timer is dropped first and at most one stays
    // pending.
    this.stopResetTimer();
    if (left <= 0 || this.video.audioBroadcastingStarted) return;
    this.stopResetTimer = this.scope.after(left, () => this.refreshAudioResetButton());
  }
}
