/** One mistake in a source file, with its place. */
export interface Fault {
  /** Path below the library folder. */
  file: string;
  line: number;
  message: string;
}

/** Collects the mistakes of one file, so that a writer sees all of them at once. */
export class FaultList {
  readonly faults: Fault[] = [];

  constructor(readonly file: string) {}

  add(line: number, message: string): void {
    this.faults.push({ file: this.file, line, message });
  }
}

/** Thrown when the library can't be served; the message lists every fault with its file and line. */
export class LibraryError extends Error {
  constructor(readonly faults: Fault[]) {
    super(
      `The sample library has ${faults.length === 1 ? 'a fault' : `${faults.length} faults`}:\n` +
        faults.map(({ file, line, message }) => `  ${file}:${line}: ${message}`).join('\n'),
    );
    this.name = 'LibraryError';
  }
}
