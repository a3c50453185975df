export const isEmailAddressValid = (text: string) => /^.+@.+\..+$/.test(text.trim());

/** At least 8 characters, with a digit, a small and a capital letter and another character; no white space. */
export const isPasswordFormatValid = (text: string) =>
  text.length >= 8 &&
  [/\d/, /[a-z]/, /[A-Z]/, /[^\da-zA-Z]/].every(kind => kind.test(text)) &&
  !/\s/.test(text);
