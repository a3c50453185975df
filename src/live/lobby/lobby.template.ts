/*
 * Supplies the markup of the lobby and of its settings panel. The lobby's classes find their parts
 * by class name, so a name changed here must change there too. Parts marked `removed` start hidden
 * and are shown when the room's state calls for them. The chat and start buttons begin disabled
 * and wait for the view's first full update.
 */
import { html } from '../../core/markup';
import { icon } from '../../core/ui/icons';
import { sessionIcon } from '../../multiplayer/widgets/session-icons';
import { panelCloseButton } from '../../multiplayer/widgets/sliding-panel';

/**
 * Shared with the view, which puts it back when a host follows one who had left.
 */
export const WAITING_FOR_OTHERS = 'Waiting for others to join...';

/**
 * Several containers are empty because others fill them: the header takes the top panel, the
 * banner's container the event, and the players' container a row on either side of its heading.
 * The video section holds just a text; the view sets its height to match the videos. In a
 * tournament the heading "Audience Members" gives way to the count of competitors. Titles have an
 * automatic direction, so one in a right-to-left script reads correctly.
 */
export const lobby = () => html`
  <div class="lobby">
    <div class="lobby-header-tournament"></div>
    <div class="lobby-header">
      <div id="lobby-video-section" class="lobby-video-section">
        <p class="lobby-join-video-text removed" role="status">
          <span class="lobby-join-video-text-msg">${WAITING_FOR_OTHERS}</span>
        </p>
      </div>
    </div>
    <div class="lobby-body">
      <div class="stream-goals-panel-section"></div>
      <div class="lobby-body-main">
        <div class="lobby-tournament-banner-container"></div>
        <div class="lobby-cover-container removed">
          <div class="lobby-chapter">
            <p class="lobby-chapter-header">Next Up:</p>
            <h1 class="lobby-chapter-title" dir="auto"></h1>
            <p class="lobby-chapter-subtitle"></p>
          </div>
          <div class="lobby-cover-image"></div>
        </div>
        <div class="lobby-players-container removed">
          <h2 class="lobby-players-role-title">Audience Members</h2>
          <div class="competitive-mode-panel-section"></div>
        </div>
      </div>
      <div class="scroll-gesture removed">${sessionIcon('down')}</div>
      <div class="emoji-broadcast emoji-lobby-broadcast"></div>
      <div class="cheer-broadcast cheer-lobby-broadcast"></div>
      <div class="lobby-live-chat-container"></div>
    </div>
    <div class="lobby-footer">
      <div class="lobby-footer-bottom-row">
        <button type="button" class="icon-button lobby-settings-button removed" aria-label="Settings">
          ${sessionIcon('settings')}
        </button>
        <button type="button" class="icon-button lobby-chat-button" aria-label="Chat" disabled>${icon('chat')}</button>
        <button type="button" class="button lobby-start-button removed" disabled>Start Now</button>
        <button type="button" class="icon-button lobby-emoji-button" aria-label="Emojis">${sessionIcon('emoji')}</button>
      </div>
      <p class="lobby-status-text" role="status">Loading...</p>
      <div class="network-offline lobby-network-offline removed" role="status" aria-label="No connection">
        ${icon('offline')}
      </div>
    </div>
  </div>`;

/**
 * Has only the close button of its own; `LobbyPanels` appends the controls after it and listens
 * for the button by this class.
 */
export const settingsPanel = () => html`
  <section class="settings-container" aria-label="Settings">
    ${panelCloseButton('settings-container-close-button')}
  </section>`;
