/*
 * Judges the registration form and returns the messages in the same shape as the values.
 */
import { isEmailAddressValid } from '../../core/text/account-formats';

export interface Registration {
  firstName: string;
  lastName: string;
  email: string;
}

const MIN_LENGTH = 2;
const MAX_LENGTH = 16;

function nameError(name: string) {
  // The pattern accepts an empty name, so that '' goes on to the next test and gets the message
  // about the minimum length.
  if (!/^[a-z\d]*$/i.test(name.trim())) return 'Must only contain letters or numbers';
  if (name.length < MIN_LENGTH) return `Must have at least ${MIN_LENGTH} characters`;
  return name.length > MAX_LENGTH ? `Must have less than ${MAX_LENGTH} characters` : '';
}

/** Each field's message; empty for a valid value. */
export const registrationErrors = ({ firstName, lastName, email }: Registration): Registration => ({
  firstName: nameError(firstName),
  lastName: nameError(lastName),
  email: isEmailAddressValid(email) ? '' : 'Invalid email',
});
