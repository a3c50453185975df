/*
 * Puts one text question to the reader and gives back what was typed. The exported functions
 * differ in their check, which returns the message to show, or an empty string when the text will
 * do.
 */
import { TextInputModal } from '../../core/ui/dialogs/text-input-modal';

const MAX_CODE_LENGTH = 64;
export const DELETION_PHRASE = 'delete account';

/** `objection` is asked when OK is pressed. Cancel gives the initial value. */
async function askForText(
  title: string,
  message: string,
  value: string,
  objection: (text: string) => string,
) {
  const dialog = new TextInputModal();
  dialog.validateOnInput = false;
  dialog.validate = text => {
    if (objection(text)) throw new Error(objection(text));
  };
  return (await dialog.open({ title, message, value })) ?? value;
}

export const askForAccessCode = (title: string, message: string, initialValue = '') =>
  askForText(title, message, initialValue, code => {
    // OK can't confirm an empty field, so with the default initial value an empty answer means a
    // cancel. 64 characters pass, 65 don't.
    if (!code) return "You didn't type anything :(";
    return code.length > MAX_CODE_LENGTH ? 'Max character limit' : '';
  });

export const askForDeletionConfirmation = (title: string, message: string) =>
  askForText(title, message, '', text =>
    text.toLowerCase() === DELETION_PHRASE ? '' : 'Confirmation failed',
  );
