import { Database } from './database';
import { type Declaration, Table, type TableOptions } from './table';

const declarations: Declaration[] = [];

/** Declares a table, at the top level of the file that owns it. The result gives that table of a state. */
export function table<Item, Derived = unknown>(name: string, options: TableOptions<Item, Derived> = {}) {
  if (declarations.some(known => known.name === name)) throw new Error(`Two tables are called "${name}"`);
  const index = declarations.push({ name, ...options } as Declaration) - 1;
  return (state: State) => state.tableAt(index) as Table<Item, Derived>;
}

const countersOf = table<number>('counters');

interface Transaction {
  afterCommit: (() => void)[];
  evenIfRefused: (() => void)[];
}

/** What the stand-in remembers: tables, counters and blobs in one SQLite database. */
export class State {
  private readonly database: Database;
  private readonly tables: Table<unknown>[] = [];
  private running: Transaction | undefined;
  private pretendedTime: number | undefined;

  /** Without a folder everything is forgotten at the end. */
  constructor(folder?: string) {
    this.database = new Database(folder);
    this.database.execute('CREATE TABLE IF NOT EXISTS blobs (key TEXT PRIMARY KEY, bytes BLOB NOT NULL)');
    this.createTables();
  }

  readonly blobs = {
    get: (key: string): Buffer | undefined =>
      this.database.row<{ bytes: Buffer }>('SELECT bytes FROM blobs WHERE key = ?', key)?.bytes,
    set: (key: string, bytes: Buffer) =>
      void this.database.run('REPLACE INTO blobs VALUES (?, ?)', key, bytes),
    delete: (key: string) => void this.database.run('DELETE FROM blobs WHERE key = ?', key),
  };

  /** The time for records, in milliseconds. Unlike `Date.now()` it lets the sample community act in the past. */
  now(): number {
    return this.pretendedTime ?? Date.now();
  }

  /** The same as ISO text. */
  timestamp(): string {
    return new Date(this.now()).toISOString();
  }

  at<Result>(time: number, work: () => Result): Result {
    const before = this.pretendedTime;
    this.pretendedTime = time;
    try {
      return work();
    } finally {
      this.pretendedTime = before;
    }
  }

  /** A number that is never given twice. */
  nextId(counter: string, first = 1): number {
    return countersOf(this).set(counter, (countersOf(this).get(counter) ?? first - 1) + 1);
  }

  /** Keeps all that `work` changes, or nothing when it throws. It ends at the first `await`; an inner one joins. */
  transaction<Result>(work: () => Result): Result {
    if (this.running) return work();
    const transaction: Transaction = { afterCommit: [], evenIfRefused: [] };
    let result: Result;
    try {
      result = this.atomically(() => {
        this.running = transaction;
        const value = work();
        for (const table of this.tables) table.flush();
        return value;
      });
    } finally {
      this.running = undefined;
      for (const table of this.tables) table.release();
      for (const change of transaction.evenIfRefused) this.transaction(change);
    }
    for (const effect of transaction.afterCommit) {
      try {
        effect();
      } catch (error) {
        // The change is kept, so its caller must not hear of a failure.
        console.error('[SERVICES] An effect of a committed change failed.', error);
      }
    }
    return result;
  }

  /** For what can't be taken back: pushes, socket events, timers. Outside a transaction it runs at once. */
  afterCommit(effect: () => void) {
    if (this.running) this.running.afterCommit.push(effect);
    else effect();
  }

  /** A change that outlasts a refusal, for counting failed attempts. It reads its records anew. */
  evenIfRefused(change: () => void) {
    if (this.running) this.running.evenIfRefused.push(change);
    else this.transaction(change);
  }

  /** Many transactions that reach the disk together or not at all; for filling the database. */
  atomically<Result>(work: () => Result): Result {
    this.createTables();
    this.database.run('SAVEPOINT work');
    try {
      const result = work();
      this.database.run('RELEASE work');
      return result;
    } catch (error) {
      // After some failures, such as a full disk, SQLite has rolled back by itself.
      if (this.database.inTransaction) this.database.execute('ROLLBACK TO work; RELEASE work');
      throw error;
    }
  }

  /** For `table`. */
  tableAt(index: number): unknown {
    this.createTables();
    return this.tables[index];
  }

  get isOpen() {
    return this.database.isOpen;
  }

  close() {
    this.database.close();
  }

  /** Also those of modules that were loaded after the database was opened. */
  private createTables() {
    for (const declaration of declarations.slice(this.tables.length)) {
      const isInTransaction = () => this.running !== undefined;
      const transaction = this.transaction.bind(this);
      const table = new Table({ database: this.database, isInTransaction, transaction }, declaration);
      table.create();
      this.tables.push(table);
    }
  }
}
