import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import Sqlite from 'libsql';

export type SqlValue = string | number | null | Buffer;

/** The connection to SQLite. Only the state and its tables write SQL. */
export class Database {
  private readonly connection: Sqlite.Database;
  private readonly lock: Sqlite.Database | undefined;
  private readonly statements = new Map<string, Sqlite.Statement>();

  /** Without a folder everything is forgotten at the end. */
  constructor(folder?: string) {
    if (!folder) {
      this.connection = new Sqlite(':memory:');
      return;
    }
    try {
      mkdirSync(folder, { recursive: true });
      // An open transaction on a file of its own is a lock that the system frees even after a crash.
      this.lock = new Sqlite(join(folder, 'lock'));
      this.lock.exec('BEGIN EXCLUSIVE');
      this.connection = new Sqlite(join(folder, 'services.db'));
      this.connection.exec('PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL');
    } catch (cause) {
      this.lock?.close();
      const { code = '', message } = cause as { code?: string; message: string };
      // A full disk or a missing permission is no reason to delete what the readers did.
      const isDamaged = ['SQLITE_CORRUPT', 'SQLITE_NOTADB'].includes(code);
      const text =
        code === 'SQLITE_BUSY'
          ? `Another server is using ${folder}: stop it, or choose another folder with --state.`
          : `The database in ${folder} can't be opened: ${isDamaged ? 'delete the folder to start afresh.' : message}`;
      throw new Error(text, { cause });
    }
  }

  get isOpen() {
    return this.connection.open;
  }

  get inTransaction() {
    return this.isOpen && this.connection.inTransaction;
  }

  execute(sql: string) {
    this.connection.exec(sql);
  }

  run(sql: string, ...values: SqlValue[]): number {
    return this.prepared(sql).run(values).changes;
  }

  row<Row>(sql: string, ...values: SqlValue[]) {
    return this.prepared(sql).get(values) as Row | undefined;
  }

  rows<Row>(sql: string, ...values: SqlValue[]) {
    return this.prepared(sql).all(values) as Row[];
  }

  close() {
    if (!this.isOpen) return;
    this.statements.clear();
    this.connection.close();
    this.lock?.close();
  }

  private prepared(sql: string) {
    // The driver ends the whole process when a closed connection is used.
    if (!this.isOpen) throw new Error('The database is closed');
    const statement = this.statements.get(sql) ?? this.connection.prepare(sql);
    this.statements.set(sql, statement);
    return statement;
  }
}
