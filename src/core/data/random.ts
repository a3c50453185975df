const ID_CHARACTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';

/** A whole number from `min` up to `max`, which itself is only drawn when `inclusive`. */
export const getRandomInt = (min: number, max: number, inclusive = false) =>
  min + Math.floor(Math.random() * (max - min + (inclusive ? 1 : 0)));

/** Eight characters for local ids and file names; no secret. */
export const randomId = () =>
  Array.from({ length: 8 }, () => ID_CHARACTERS[getRandomInt(0, ID_CHARACTERS.length)]).join('');
