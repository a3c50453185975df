type Id = string | number | null | undefined;

/** Ids compare without case, and a number equals its text. Absent ids are never the same. */
export const sameId = (one: Id, other: Id) =>
  one !== null &&
  one !== undefined &&
  other !== null &&
  other !== undefined &&
  String(one).toLowerCase() === String(other).toLowerCase();
