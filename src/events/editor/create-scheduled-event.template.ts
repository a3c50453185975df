/*
 * Builds the markup of the event editor, with no values and no handlers. `CreateScheduledEvent`
 * makes it once, looks up the parts by class name and reuses the same elements for every form, so
 * whatever depends on a form is written there and not here.
 */
import { SCHEDULED_EVENT_TITLE_LIMIT } from '../../../contracts/game-server/events';
import { html } from '../../core/markup';
import { portrait } from '../../core/ui/framed-picture';
import { icon } from '../../core/ui/icons';
import { storyFields } from '../../live/story-select/story-fields';
import { sessionIcon } from '../../multiplayer/widgets/session-icons';

/**
 * Several class names are put together in code, as `create-event-` and a word such as `pinned`,
 * `hidden` or `delete`, so a search for the full name misses those uses. Parts that not everyone
 * may see, such as the host field or the delete button, are in the markup from the start, and
 * `draw` shows or hides them. The list of times is empty and is handed to `StartPickers`. The date
 * in words is hidden from screen readers, which have the date input itself.
 */
export const createScheduledEvent = () => html`
  <div class="create-event above-keyboard">
    <header class="page-header">
      <button type="button" class="icon-button create-event-back" aria-label="Back">${icon('back')}</button>
      <h2><span class="create-event-admin-mark">[ADMIN] </span><span class="create-event-heading"></span></h2>
      <button type="button" class="icon-button create-event-admin" aria-label="Admin mode">${sessionIcon('settings')}</button>
    </header>
    <div class="create-event-fields">
      <input class="field-input create-event-title" placeholder="Event Name" aria-label="Event Name"
        maxlength="${SCHEDULED_EVENT_TITLE_LIMIT}" enterkeyhint="done" dir="auto">
      <div class="field create-event-host">
        <button type="button" class="create-event-avatar" aria-label="Profile of the host">${portrait()}</button>
        <input class="field-input create-event-email" type="email" placeholder="Host email" aria-label="Host email" enterkeyhint="done">
        <p class="field-message create-event-message">Email does not match a valid creator</p>
      </div>
      <div class="create-event-start">
        <label class="field"><span class="field-label">Date</span>
          <input class="field-input create-event-date" type="date" required>
          <span class="create-event-date-text" aria-hidden="true"></span></label>
        <label class="field"><span class="field-label">Time</span>
          <select class="field-input create-event-time"></select></label>
      </div>
      ${storyFields()}
      <label class="create-event-check create-event-pinned"><input type="checkbox">Pinned</label>
      <label class="create-event-check create-event-hidden"><input type="checkbox">Hide on events page</label>
    </div>
    <div class="create-event-buttons">
      <button type="button" class="button button--secondary create-event-delete">DELETE</button>
      <button type="button" class="button button--primary create-event-save">SAVE</button>
    </div>
  </div>`;
