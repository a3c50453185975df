/** An error with what led to it and whatever helps to understand it. */
export class Bug extends Error {
  override readonly name = 'Bug';

  constructor(
    message: string,
    cause?: unknown,
    readonly additionalDetails?: Record<string, unknown>,
  ) {
    super(message, { cause });
  }
}
