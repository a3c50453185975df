/*
 * Builds the markup pieces from which the set-up forms are put together. Field names, classes and
 * data-action values are the same strings that the forms pass to value, showMessage and setText or
 * receive in onAction, so a rename has to be made on both sides. Texts that depend on a form's
 * state start out empty here and are set by that form's update.
 */
import { IS_LOCAL } from '../../config/environments';
import { html } from '../../core/markup';

interface Field {
  name: string;
  label: string;
  placeholder: string;
  type: 'email' | 'password' | 'text';
  autocomplete: string;
  /** Lines kept free below the field, so that a message moves nothing. */
  lines: number;
}

export const heading = (title = '', text = '') =>
  html`<h1 class="form-title">${title}</h1><p class="form-text">${text}</p>`;

/**
 * One name ties the parts together: "code" gives the input the id account-code, which the label
 * points to, and the message account-code-message, which describes the input.
 */
const field = ({ name, label, placeholder, type, autocomplete, lines }: Field) => html`
  <div class="field" data-field="${name}">
    <label class="field-label" for="account-${name}">${label}</label>
    <input class="field-input" id="account-${name}" name="${name}" type="${type}" placeholder="${placeholder}"
      autocomplete="${autocomplete}" autocapitalize="none" spellcheck="false" aria-describedby="account-${name}-message">
    <p class="field-message" id="account-${name}-message" role="alert" style="--lines: ${lines}"></p>
  </div>`;

export const emailField = (placeholder: string, lines = 1) =>
  field({ name: 'email', label: 'Email', placeholder, type: 'email', autocomplete: 'email', lines });

export const codeField = () =>
  field({
    name: 'code',
    label: 'Code',
    placeholder: 'Enter verification code',
    type: 'text',
    autocomplete: 'one-time-code',
    lines: 1,
  });

/**
 * Without "as const" the type would widen to string, and the spread objects would no longer fit
 * Field.
 */
const password = { name: 'password', label: 'Password', type: 'password' } as const;

export const passwordField = () =>
  field({ ...password, placeholder: 'Password', autocomplete: 'current-password', lines: 3 });

/**
 * The second field's own name comes after the spread and so replaces "password", which lets a form
 * read and mark the two separately. It keeps three lines free, as longer messages such as the one
 * about an external provider appear there.
 */
export const newPasswordFields = (first: string, second: string) => {
  const fresh = { ...password, autocomplete: 'new-password' };
  return [
    field({ ...fresh, placeholder: first, lines: 1 }),
    field({ ...fresh, name: 'repeated', label: 'Password again', placeholder: second, lines: 3 }),
  ];
};

export const submitButton = (label: string) =>
  html`<button type="submit" class="button button--primary button--wide form-submit">${label}</button>`;

export const linkLine = (text: string, label: string, action: string) => html`
  <p class="form-line form-line--${action}">
    <span class="form-line-text">${text}</span> <button type="button" data-action="${action}">${label}</button>
  </p>`;

/**
 * The countdown block starts out with the class "removed", and the mailbox link is added only
 * where IS_LOCAL holds.
 */
export const resendBlock = () => html`
  ${linkLine("Didn't get a code?", 'Resend it', 'resend')}
  <div class="form-code-sent removed">
    <p role="status">Code sent!</p><p>Resend code in: <span class="form-countdown"></span></p>
  </div>
  ${IS_LOCAL && html`<a class="form-mailbox" href="/dev/mailbox" target="_blank">Open the local mailbox</a>`}`;
