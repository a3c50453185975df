import type { Database } from './database';
import { type Field, type Page, pageClause, type Where, whereClause } from './query';

type Key = string | number;

export interface TableOptions<Item, Derived> {
  /** Each index lists the fields that are compared, then those that are sorted by. */
  indexes?: Field<Item & Derived>[][];
  /** Fields that exist only to be searched by, such as a name in lower case. */
  derived?: { [Name in keyof Derived]: (item: Item) => Derived[Name] };
}

export interface Declaration {
  name: string;
  indexes?: string[][];
  derived?: Record<string, (item: never) => unknown>;
}

interface Row {
  key: string;
  record: string;
}

/** What a table needs of the state. */
interface Host {
  database: Database;
  isInTransaction(): boolean;
  transaction<Result>(work: () => Result): Result;
}

function freeze<Value>(value: Value): Value {
  if (typeof value !== 'object' || value === null || ArrayBuffer.isView(value)) return value;
  for (const inner of Object.values(value)) freeze(inner);
  return Object.freeze(value);
}

/**
 * JSON records by key. Within a transaction a record is one object however often it is read, and what is changed
 * in it is saved. Outside of one, and after its end, records are frozen: a change that would be lost throws.
 */
export class Table<Item, Derived = unknown> {
  /** The records of the running transaction, each with the text that the database has of it. */
  private readonly inUse = new Map<string, { item: Item; stored: string }>();
  private readonly name: string;

  constructor(
    private readonly host: Host,
    private readonly declaration: Declaration,
  ) {
    this.name = `"${declaration.name}"`;
  }

  get(key: Key): Item | undefined {
    const used = this.inUse.get(String(key));
    if (used) return used.item;
    const row = this.host.database.row<Row>(
      `SELECT key, record FROM ${this.name} WHERE key = ?`,
      String(key),
    );
    return row && this.itemOf(row);
  }

  has(key: Key): boolean {
    return this.get(key) !== undefined;
  }

  /** Adds or replaces a record, and returns it. */
  set(key: Key, item: Item): Item {
    return this.host.transaction(() => {
      const stored = JSON.stringify(item);
      this.write(String(key), item, stored);
      this.inUse.set(String(key), { item, stored });
      return item;
    });
  }

  /** Whether there was such a record. */
  delete(key: Key): boolean {
    this.inUse.delete(String(key));
    return this.host.database.run(`DELETE FROM ${this.name} WHERE key = ?`, String(key)) > 0;
  }

  find(where: Where<Item & Derived> = {}, page: Page<Item & Derived> = {}): Item[] {
    return this.select(where, page).map(row => this.itemOf(row));
  }

  first(where: Where<Item & Derived>, page: Page<Item & Derived> = {}): Item | undefined {
    return this.find(where, { ...page, limit: 1 })[0];
  }

  /** Every record with its key; for small tables. */
  entries(): [key: string, item: Item][] {
    return this.select({}, {}).map(row => [row.key, this.itemOf(row)]);
  }

  count(where: Where<Item & Derived> = {}): number {
    return this.total('count(*)', where);
  }

  sum(field: Field<Item & Derived>, where: Where<Item & Derived> = {}): number {
    return this.total(`total(${this.column(field)})`, where);
  }

  /** Returns how many records there were. */
  deleteAll(where: Where<Item & Derived>): number {
    return this.host.transaction(() => this.select(where, {}).filter(({ key }) => this.delete(key)).length);
  }

  /** For the state: makes the table and its indexes where they are missing, and derives its fields as of now. */
  create() {
    const { database } = this.host;
    database.execute(
      `CREATE TABLE IF NOT EXISTS ${this.name} (key TEXT PRIMARY KEY, derived TEXT, record TEXT NOT NULL)`,
    );
    for (const fields of this.declaration.indexes ?? []) {
      const index = `"${this.declaration.name} by ${fields.join(' ')}"`;
      database.execute(`CREATE INDEX IF NOT EXISTS ${index} ON ${this.name} (${fields.map(this.column)})`);
    }
    // An earlier version may have derived them in another way.
    if (!this.declaration.derived) return;
    for (const { key, derived, record } of database.rows<Row & { derived: string }>(
      `SELECT * FROM ${this.name}`,
    )) {
      const now = this.derive(JSON.parse(record));
      if (now !== derived) database.run(`UPDATE ${this.name} SET derived = ? WHERE key = ?`, now, key);
    }
  }

  /** For the state: saves what was changed in place. */
  flush() {
    for (const [key, used] of this.inUse) {
      const text = JSON.stringify(used.item);
      if (text !== used.stored) this.write(key, used.item, text);
      used.stored = text;
    }
  }

  /** For the state: the transaction is over. */
  release() {
    for (const { item } of this.inUse.values()) freeze(item);
    this.inUse.clear();
  }

  private readonly column = (field: string) => {
    if (!/^\w+$/.test(field)) throw new Error(`"${field}" is no name of a field`);
    const isDerived = Object.hasOwn(this.declaration.derived ?? {}, field);
    return `json_extract(${isDerived ? 'derived' : 'record'}, '$.${field}')`;
  };

  private filter(where: object) {
    const fields = Object.keys(where);
    const { name, indexes = [] } = this.declaration;
    if (fields.length > 0 && !indexes.some(([first = '']) => fields.includes(first))) {
      throw new Error(`The table "${name}" needs an index that begins with one of: ${fields.join(', ')}`);
    }
    this.flush();
    return whereClause(where, this.column);
  }

  private select(where: object, page: Page<Item & Derived>) {
    const filter = this.filter(where);
    const paging = pageClause(page, this.column);
    const sql = `SELECT key, record FROM ${this.name} ${filter.sql} ${paging.sql}`;
    return this.host.database.rows<Row>(sql, ...filter.values, ...paging.values);
  }

  private total(expression: string, where: object) {
    const filter = this.filter(where);
    const sql = `SELECT ${expression} AS total FROM ${this.name} ${filter.sql}`;
    return this.host.database.row<{ total: number }>(sql, ...filter.values)?.total ?? 0;
  }

  private itemOf({ key, record }: Row): Item {
    if (!this.host.isInTransaction()) return freeze(JSON.parse(record));
    const used = this.inUse.get(key) ?? { item: JSON.parse(record) as Item, stored: record };
    this.inUse.set(key, used);
    return used.item;
  }

  private derive(item: Item) {
    const fields = Object.entries(this.declaration.derived ?? {});
    return JSON.stringify(Object.fromEntries(fields.map(([name, of]) => [name, of(item as never)])));
  }

  private write(key: string, item: Item, text: string) {
    this.host.database.run(
      `INSERT INTO ${this.name} VALUES (?, ?, ?) ON CONFLICT (key)
       DO UPDATE SET derived = excluded.derived, record = excluded.record WHERE record != excluded.record`,
      key,
      this.derive(item),
      text,
    );
  }
}
