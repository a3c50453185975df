/*
 * Supplies the markup of the bar of round buttons, with the microphone's volume panel and audio
 * box nested inside. It holds no state or behaviour: the classes that drive the bar find its
 * elements by their "mp-" class names, so a name changed here must change there too. Parts marked
 * "removed" start out hidden.
 */
import { html, type TrustedMarkup } from '../../../core/markup';
import { icon } from '../../../core/ui/icons';
import { sessionIcon } from '../session-icons';

/**
 * control('cam', …, 'video') gives the class "mp-cam-button", data-control="cam" and
 * data-needs="video". The microphone passes no `needs`, because the element around it already
 * carries data-needs="video".
 */
const control = (name: string, label: string, content: TrustedMarkup, needs = '') => html`
  <button type="button" class="mp-control mp-${name}-button" data-control="${name}" data-needs="${needs}" aria-label="${label}">
    ${content}
  </button>`;

/**
 * The slider runs from 0 to 400, and its value is shown as a percentage, so it reaches "400%".
 */
export const multiplayerControls = () => html`
  <div class="mp-controls">
    <div class="mp-controls-overlay removed"></div>
    ${control('leave', 'Leave the session', sessionIcon('leave'))}
    ${control('host', 'Host controls', sessionIcon('people'))}
    <button type="button" class="mp-control mp-join-button removed" data-control="join" data-needs="video">JOIN CHAT</button>
    <div class="mp-microphone" data-needs="video">
      ${control('mic', 'Microphone', html`${sessionIcon('microphone')}<span class="spinner mp-mic-spinner"></span>`)}
      <div class="mp-popover mp-volume removed">
        <output class="mp-volume-text"></output>
        <input class="mp-volume-slider" type="range" min="0" max="400" aria-label="Volume">
      </div>
      <div class="mp-popover mp-audio-loading removed" role="status">
        <strong>Audio is initializing</strong>
        <span class="mp-audio-wait">Please wait...</span>
        <button type="button" class="button button--primary button--small mp-audio-reset">Force Reset</button>
      </div>
    </div>
    ${control('cam', 'Camera', sessionIcon('camera'), 'video')}
    <button type="button" class="mp-control mp-cheer-button" data-control="cheer">
      <span role="img" aria-label="Cheer">${icon('heart')}</span><span class="user-heart-amount"></span>
    </button>
    ${control('chat', 'Chat', html`${icon('chat')}<span class="mp-chat-badge removed"></span>`)}
    ${control('emoji', 'Emojis', sessionIcon('emoji'))}
    <button type="button" class="mp-control mp-info-button removed" data-control="info" aria-label="About the story">
      ${icon('info')}
    </button>
  </div>`;
