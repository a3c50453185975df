/*
 * Shows the room's audience in a sliding panel, with view counts and a list for each group.
 * Toggling opens the panel, draws it from the shared room manager and logs the opening; later room
 * changes redraw it at most once per frame. Closing empties the lists and may bring back the
 * host's dialog. The scope given to the constructor bounds its listeners and redraws.
 */
import { app } from '../../../app/registry';
import { AUDIENCE_LIST_GROUPS } from '../../../config/enumerations';
import { html } from '../../../core/markup';
import type { Scope } from '../../../core/scope';
import { swipeInit } from '../../../core/touch/swipes';
import { List } from '../../../core/ui/components/list';
import { partsOf, setShown } from '../../../core/ui/parts';
import { multiplayerManager } from '../../multiplayer-manager';
import type { AudienceProfile } from '../../room/room-callbacks';
import { oncePerFrame } from '../room-changes';
import { panelCloseButton, SlidingPanel } from '../sliding-panel';
import { AudienceItem } from './audience-item';
import './audience-panel.css';

/**
 * Keyed by the names in AUDIENCE_LIST_GROUPS: a group added there needs a heading here.
 */
const HEADINGS = {
  broadcaster: 'Host & Co-streamers',
  patron: 'Patrons',
  follower: 'Followers',
  guest: 'Guests',
};

const template = () => html`
  <section class="audience-panel" role="dialog" aria-label="Audience List">
    <div class="audience-panel-handle">${panelCloseButton('')}</div>
    <div class="audience-panel-body">
      <dl class="audience-views">
        <div><dt>App Views</dt><dd class="audience-app-views"></dd></div>
        <div><dt>Web Views</dt><dd class="audience-web-views"></dd></div>
      </dl>
      <h2>Audience List</h2>
      ${AUDIENCE_LIST_GROUPS.map(
        group => html`<div class="audience-group audience-group-${group}"><h3>${HEADINGS[group]}</h3></div>`,
      )}
    </div>
  </section>`;

export interface AudienceToggle {
  /**
   * Keeps the toggle from opening: a closed panel stays closed.
   */
  forceClose?: boolean;
  /** Opens the host's dialog again when the panel closes. */
  fromHostModal?: () => unknown;
  /** What was tapped, and where: for analytics. */
  button?: 'player_count' | 'host_controls_modal';
  screen?: string;
}

/**
 * Who is in the room, by group. Its screen passes on the room's callbacks: "initializeAudienceList" to `clear`
 * and "updateAudienceList" to `updateAudienceList`.
 */
export class AudiencePanel {
  readonly el: HTMLElement;
  /** Redraws an open panel before the next frame. */
  readonly updateAudienceList: () => void;
  private readonly panel: SlidingPanel;
  /**
   * Built once and attached in the constructor; a redraw changes only their items. The group name
   * links a list both to its element's class and to its map in the room.
   */
  private readonly lists = AUDIENCE_LIST_GROUPS.map(group => ({
    group,
    list: new List<AudienceProfile, AudienceItem>(AudienceItem, (item, member) => item.update(member)),
  }));
  private fromHostModal: AudienceToggle['fromHostModal'];

  constructor(scope: Scope) {
    const close = () => this.toggleAudiencePanel({ forceClose: true });
    // The panel comes first, because `el` and the parts looked up below belong to it.
    this.panel = new SlidingPanel(scope, template(), close);
    this.el = this.panel.el;
    this.updateAudienceList = oncePerFrame(scope, () => this.draw());
    const part = partsOf(this.el);
    for (const { group, list } of this.lists) list.appendTo(part(`audience-group-${group}`));
    swipeInit(scope, part('audience-panel-handle'), { swipedown: close });
    scope.listen(part('sliding-panel-close'), 'click', close);
  }

  get isOpen() {
    return this.panel.isOpen;
  }

  toggleAudiencePanel({ forceClose, fromHostModal, button, screen }: AudienceToggle = {}) {
    // Calls are dropped while the panel closes, so a new opening can't mix with lists that are
    // being emptied.
    if (this.panel.isClosing) return;
    if (this.isOpen || forceClose) {
      // Taken out before `clear`, which forgets it. The order also has the panel closing before
      // the host's dialog opens again.
      const reopen = this.fromHostModal;
      this.clear();
      reopen?.();
      return;
    }
    this.fromHostModal = fromHostModal;
    this.panel.open();
    // Drawing has to follow opening, since `draw` does nothing on a closed panel.
    this.draw();
    void this.logOpening(button, screen);
  }

  /** Closes the panel and drops its items. */
  clear() {
    // Dropped without being called: when the screen clears the panel itself, the host's dialog
    // stays shut.
    this.fromHostModal = undefined;
    this.panel.close(() => {
      for (const { list } of this.lists) list.update([]);
    });
  }

  private draw() {
    // The room changes while the panel is closed too; those changes are picked up by the draw at
    // the next opening.
    if (!this.isOpen) return;
    const { audienceMaps, totalAppCount, totalWebCount } = multiplayerManager;
    const part = partsOf(this.el);
    part('audience-app-views').textContent = String(totalAppCount);
    part('audience-web-views').textContent = String(totalWebCount);
    for (const { group, list } of this.lists) {
      list.updateWithMap(audienceMaps[group]);
      // A group without members hides its heading along with its list.
      setShown(part(`audience-group-${group}`), audienceMaps[group].size > 0);
    }
  }

  private async logOpening(button: string | undefined, screen: string | undefined) {
    const room = multiplayerManager;
    // A failed lookup must not cost the event: it is logged without the story's id and version.
    const story = room.storyId
      ? await app.episodes.getStoryInfo(room.storyId).catch(() => undefined)
      : undefined;
    // The role and room are read after the lookup, so they are those of that moment. A host is
    // logged as "host"; for others a role name such as "Guest" becomes "guest".
    app.Managers.analytics.logEvent('show_audience_list', {
      story_uuid: story?.id,
      story_version: story?.version,
      role: room.host ? 'host' : room.roleName.toLowerCase(),
      mp_room_id: room.getRoomId(),
      button: button ?? null,
      screen: screen ?? null,
    });
  }
}
