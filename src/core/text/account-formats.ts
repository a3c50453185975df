export const isEmailAddressValid = (text: string) => /^.+@.+\..+$/.test(text.trim());
