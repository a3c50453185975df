/** The largest picture that a server keeps, in bytes. */
export const MOST_PICTURE_BYTES = 1_000_000;
