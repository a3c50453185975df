/*
 * Holds the message texts of the set-up forms and fills a provider's name into the one that has a
 * gap for it.
 */
import type { IdentityAnswer } from '../../../contracts/identity';
import { startUpperCase } from '../../core/text/text-case';
import { loginProvider } from '../links/provider-sign-in';

export const labelMessage = {
  limitReached: 'Attempt limit exceeded. Please try again later.',
  emailInvalid: 'Please enter a valid email.',
  emailExternalProvider:
    'Looks like you are already using that email for your _external_provider_ login.  Please log in using that method',
  invalidCode: 'Invalid code. Please try again.',
  signInIncorrect: 'Sign-in failed. Please check email and password and try again.',
  passwordFormatIncorrect:
    'Password must be at least 8 characters and contain at least one uppercase letter, one lowercase letter, one number and one special character.',
  passwordMismatch: 'Passwords do not match. Please check and try again.',
  verifiedOnly: 'Your email is verified. Please sign in.',
};

/** For the answer "IS_EXTERNAL". */
export function externalProviderMessage({ data }: IdentityAnswer) {
  // An answer without data counts as an empty object, so the lookup below still runs.
  const { identityProvider } = (data ?? {}) as { identityProvider?: string };
  // The search goes from value to key, because the answer carries the provider's name and the text
  // needs our key. Without a match the empty array leaves key undefined, and the message says
  // "other".
  const [key] = Object.entries(loginProvider).find(([, name]) => name === identityProvider) ?? [];
  return labelMessage.emailExternalProvider.replace(
    '_external_provider_',
    key ? startUpperCase(key) : 'other',
  );
}
