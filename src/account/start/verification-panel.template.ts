/*
 * Builds the welcome panel in one of two looks, with any variant other than `value_prop_b` getting
 * the default one. Both looks end with the same start button and agreement, because
 * `VerificationModal` finds taps by their class and `data-page` values.
 */
import { html, type TrustedMarkup } from '../../core/markup';

/**
 * Renaming a `data-page` value here would leave its button without effect until `handleEvent`
 * looks for the new name.
 */
const agreement = html`
  <p class="verification__agreement">
    By proceeding you agree to our<br>
    <button type="button" data-page="terms">Terms of Use</button> and
    <button type="button" data-page="privacy">Privacy Policy</button>
  </p>`;

const start = html`
  <button type="button" class="button button--primary button--wide verification__start" data-focus>Get Started</button>`;

/** The welcome of a player whose account could not be confirmed; an experiment chooses its look. */
export const verificationPanel = (variant: unknown): TrustedMarkup =>
  variant === 'value_prop_b'
    ? html`
      <img class="verification__games" src="/assets/design-library/value_prop/nuf_value_prop_games.png" alt="">
      <h1 class="verification__title"><small>Welcome to</small> Norvan</h1>
      ${start}${agreement}`
    : html`
      <h1 class="verification__title">Welcome<br>to Norvan!</h1>
      <p class="verification__lines">Play Stories.<br>Choose Together.<br>Support Creators.</p>
      <img class="verification__players" src="/assets/img/ui/ftue/pfps.png" alt="">
      ${start}${agreement}`;
