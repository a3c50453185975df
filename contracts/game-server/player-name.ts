/**
 * What tells one name from another: neither letter case, kinds of blanks, hyphens and apostrophes, nor letters
 * that nobody sees. Empty for a name that shows nothing.
 */
export const nameKey = (name: string) =>
  name
    .normalize('NFKC')
    .replace(/[\p{Format}\p{Default_Ignorable_Code_Point}\u2800]|(?!\s)\p{Control}/gu, '')
    .replace(/\p{Dash}/gu, '-')
    .replace(/[‘’]/g, "'")
    .replace(/\s+/g, ' ')
    .trim()
    .toLowerCase();

/** Without letters that turn the reading order: "yawollaC senI" would read "Ines Callaway" behind one. */
export const inReadingOrder = (name: string) => name.replace(/[\u202a-\u202e\u2066-\u2069]/g, '');

/** What the app calls a newcomer who gives no name. */
export const placeholderName = (accountId: string, now: number) =>
  `Norvan${String(now).slice(-5)}${accountId.slice(0, 5)}`;

export const isPlaceholderName = (name: string) => /^Norvan\d{5}[\da-f]{5}$/.test(name);

const STAFF =
  /^(the )?((norvan|moderators?|admin(istrator)?s?|support|staff|team|official)[^\p{L}\d]*)+\d{0,4}$/u;

/** Whether people would take a player of this name for one of the staff. The app's own names for newcomers pass. */
export const isStaffName = (name: string) => STAFF.test(nameKey(name));
