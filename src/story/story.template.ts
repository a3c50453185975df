import { html } from '../core/markup';
import { icon } from '../core/ui/icons';

/** The story screen. What belongs to a room or comes at the end of an episode stays away until then. */
export const story = () => html`
  <div class="story-section"></div>
  <p class="story-assets-loader removed" role="status">loading...</p>
  <div class="story-network-offline network-offline removed" role="status" aria-label="No connection">
    ${icon('offline')}
  </div>
  <div class="story-top-panel-hud"></div>
  <div class="choice-timer-container removed" role="timer"><span class="choice-timer"></span></div>
  <button type="button" class="button button--primary start-timer-button removed">Start Vote Timer</button>
  <button type="button" class="button button--primary dummy-advance-button removed">CONTINUE</button>
  <button type="button" class="button button--secondary story-edit-button removed">Edit</button>
  <div class="story-results"></div>
  <div class="single-player-end-flow removed"><img class="end-flow-cover" alt=""></div>
  <div class="story-cover-prompt-info-modal" hidden></div>`;
