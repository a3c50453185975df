/*
 * Builds the bar's markup from one table of buttons. The name of an entry becomes the button's id
 * and part of its class names, by which the Footer class finds the button again, and a tapped id
 * leads back to the entry's analytics event. Names must therefore stay unique and fit for a class
 * selector.
 */
import { FooterButton } from '../../config/enumerations';
import { html } from '../../core/markup';
import { icon } from '../../core/ui/icons';
import { platform } from '../../platform/platform';

/** The buttons of the bar, from left to right. */
export const FOOTER_BUTTONS = [
  { name: FooterButton.Search, label: 'Discover', event: 'footer_discover', icon: 'discover' },
  { name: FooterButton.Home, label: 'Play', event: 'footer_play', icon: 'play' },
  { name: FooterButton.GroupChat, label: 'Chat', event: 'footer_groupchat', icon: 'chat' },
  { name: FooterButton.Schedule, label: 'Stream', event: 'footer_stream', icon: 'stream' },
  { name: FooterButton.Rewards, label: 'Rewards', event: 'footer_rewards', icon: 'gift' },
] as const;

/**
 * Chat is left out when the platform has no connectChat. That is read during the call, and Footer
 * draws the bar once, in its constructor.
 */
export const footer = () => html`
  <nav class="footer" aria-label="Main places">
    ${FOOTER_BUTTONS.filter(({ name }) => name !== FooterButton.GroupChat || platform.connectChat).map(
      button => html`
        <button type="button" id="${button.name}" class="${button.name}-button footer__button">
          <span class="footer__icon footer-${button.name}-icon">${icon(button.icon)}</span>
          ${button.name === FooterButton.Rewards && html`<span class="daily-goals-hud-badge" hidden></span>`}
          <span class="footer__label">${button.label}</span>
          <span class="footer__indicator" hidden></span>
        </button>`,
    )}
    <div class="footer-overlay"></div>
  </nav>`;
