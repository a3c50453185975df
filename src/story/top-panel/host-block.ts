/*
 * Draws the host's picture and name from the room and the host's profile, and shows two hints: one
 * about full screen video, one about the audience list. The audience hint moves through stages
 * kept in storage, from tooltip to pulsing icon to nothing, so it goes on where it stopped in an
 * earlier story. Its timers and listeners live in an inner scope, which can end while the rest of
 * the block goes on.
 */
import { app } from '../../app/registry';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import type { Scope } from '../../core/scope';
import type { ToolTip } from '../../core/ui/components/tool-tip';
import { setPicture } from '../../core/ui/framed-picture';
import { partsOf } from '../../core/ui/parts';
import { norvanStorage } from '../../storage/norvan-storage';
import type { Room } from '../live/live-session';
import { showPanelToolTip } from './panel-tool-tip';

const VIDEO_TOOLTIP_SHOW_SETTING_KEY = 'videoTooltipShowSetting';
const AUDIENCE_TOOLTIP_SHOW_SETTING_KEY = 'audienceTooltipShowSetting';
const AUDIENCE_TOOLTIP_SHOW_SETTING_TYPE = { DISPLAY: 0, ICON_PULSING: 1, NOT_VISIBLE: 2 } as const;
const AUDIENCE_TOOLTIP_SHOW_DELAY = 1000;
const AUDIENCE_PULSE_ANIMATION_INTERVAL = 60_000;
const PULSE = 'pulsing-animation';
const GUEST = 'guest';

/** What the panel tells of a room: its host and its audience, with the hints at both. */
export class HostBlock {
  private readonly part: ReturnType<typeof partsOf>;
  /**
   * Tells a newer profile request from an older one that answers late.
   */
  private readonly profiles = new Latest();
  /** Ends when the player has found the audience list. */
  private readonly audienceHint: Scope;
  private videoToolTip: ToolTip | undefined;

  constructor(
    private readonly panel: HTMLElement,
    private readonly room: Room,
    private readonly scope: Scope,
  ) {
    this.part = partsOf(panel);
    this.audienceHint = scope.inner();
  }

  start() {
    for (const name of ['host-picture-wrapper', 'player-host-name']) {
      this.scope.listen(this.part(name), 'click', () => {
        const { hostId } = this.room;
        // A guest host has no profile to open, and without a host there is nobody to show.
        if (hostId && hostId !== GUEST) app.viewPlayerProfile(hostId);
      });
    }
    this.createAudienceToolTip();
  }

  /** A host without a picture gets the portrait's placeholder. */
  async updateHost() {
    // Started before the early return, so that a request still running for a host who has left
    // goes stale and cannot fill the emptied block.
    const run = this.profiles.start();
    const { hostId: profilePlayerId, hostName } = this.room;
    if (!profilePlayerId || hostName === null) {
      // The host has left, or the room has yet to name them.
      setPicture(this.part('host-picture-wrapper'), null);
      this.part('host-name').textContent = '';
      return;
    }
    try {
      const { avatarUrl, username } = await app.Managers.serverGateway.getPlayerProfile({ profilePlayerId });
      if (run.isStale) return;
      setPicture(this.part('host-picture-wrapper'), avatarUrl);
      this.part('host-name').textContent = username;
    } catch (error) {
      log.warn("[Story] The host's profile could not be loaded.", error);
    }
  }

  createVideoHostToolTip() {
    if (!this.room.host || this.videoToolTip || norvanStorage.get(VIDEO_TOOLTIP_SHOW_SETTING_KEY)) return;
    // The field is kept after the tooltip is gone, so one block shows this hint at most once.
    this.videoToolTip = showPanelToolTip(this.panel, {
      message: 'Turn Full Screen Mode OFF to enjoy the story',
      className: 'host-video-tooltip',
      onDismiss: () => norvanStorage.set(VIDEO_TOOLTIP_SHOW_SETTING_KEY, 'true'),
    });
  }

  /** What the hints point at is gone. */
  endHints() {
    this.audienceHint.end();
    this.videoToolTip?.destroy();
  }

  endAudienceHint() {
    // Unlike `endHints`, this also stores the last stage, so the hint does not come back in a
    // later story.
    this.audienceHint.end();
    this.storeStage(AUDIENCE_TOOLTIP_SHOW_SETTING_TYPE.NOT_VISIBLE);
  }

  private createAudienceToolTip() {
    const { DISPLAY, ICON_PULSING } = AUDIENCE_TOOLTIP_SHOW_SETTING_TYPE;
    // Nothing stored counts as 0 and leads to the tooltip; '1' goes straight to the pulse; '2'
    // does neither.
    const stage = Number(norvanStorage.get(AUDIENCE_TOOLTIP_SHOW_SETTING_KEY) ?? DISPLAY);
    if (stage === ICON_PULSING) this.startPulse();
    if (stage !== DISPLAY) return;
    this.audienceHint.after(AUDIENCE_TOOLTIP_SHOW_DELAY, () => {
      const toolTip = showPanelToolTip(this.panel, {
        message: 'Tap here to see the audience list!',
        className: 'audience-list-tooltip',
        onDismiss: () => {
          this.storeStage(ICON_PULSING);
          this.startPulse();
        },
      });
      const { offsetLeft, offsetWidth } = this.part('story-player-count-container');
      // The middle of the audience button: with a left edge at 200 and a width of 40 the tooltip
      // points at 220px.
      toolTip.element.style.setProperty('--points-at', `${offsetLeft + offsetWidth / 2}px`);
      this.audienceHint.add(() => toolTip.destroy());
    });
  }

  private startPulse() {
    const icon = this.part('story-player-count-container');
    this.audienceHint.every(AUDIENCE_PULSE_ANIMATION_INTERVAL, () => icon.classList.add(PULSE));
    // The class has to come off after each run, because adding a class that is already there would
    // not start the animation again.
    this.audienceHint.listen(icon, 'animationend', () => icon.classList.remove(PULSE));
  }

  private storeStage(stage: number) {
    norvanStorage.set(AUDIENCE_TOOLTIP_SHOW_SETTING_KEY, String(stage));
  }
}
