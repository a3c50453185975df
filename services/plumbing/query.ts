import type { SqlValue } from './database';

type Scalar = string | number | boolean | null | undefined;

/** The fields that can be indexed, compared and sorted by: plain values at the record's top level. */
export type Field<Item> = {
  [Name in keyof Item & string]-?: Item[Name] extends Scalar ? Name : never;
}[keyof Item & string];

/** An `undefined` bound is no bound. */
interface Comparison<Value> {
  above?: Value;
  below?: Value;
  not?: Value;
  oneOf?: readonly Value[];
  contains?: string;
}

/** All conditions hold. `null`, `undefined` and `false` also match a field that is absent. */
export type Where<Item> = { [Name in Field<Item>]?: Item[Name] | Comparison<Item[Name]> };

type Order<Item> = Field<Item> | `${Field<Item>} desc`;

export interface Page<Item> {
  /** Records that tie, or all without an order, come as they were added. */
  orderBy?: Order<Item> | Order<Item>[];
  /** Turns that last order round: the record that was added last comes first. */
  newestFirst?: boolean;
  offset?: number;
  limit?: number;
}

/** Gives a field's SQL expression. */
type Column = (field: string) => string;

const toSql = (value: unknown): SqlValue =>
  typeof value === 'string' || typeof value === 'number' ? value : value === true ? 1 : null;

function comparisons(column: string, condition: unknown): [sql: string, value: SqlValue][] {
  if (condition === false) return [[`${column} IS NOT ?`, 1]];
  if (typeof condition !== 'object' || condition === null) return [[`${column} IS ?`, toSql(condition)]];
  const { above, below, not, oneOf, contains } = condition as Comparison<unknown>;
  const all: [string, unknown][] = [
    [`${column} > ?`, above],
    [`${column} < ?`, below],
    [not === false ? `${column} IS ?` : `${column} IS NOT ?`, not === false ? true : not],
    [`${column} IN (SELECT value FROM json_each(?))`, oneOf && JSON.stringify(oneOf)],
    [`instr(${column}, ?) > 0`, contains],
  ];
  return all.flatMap(([sql, value]) => (value === undefined ? [] : [[sql, toSql(value)]]));
}

export function whereClause(where: object, column: Column) {
  const all = Object.entries(where).flatMap(([field, condition]) => comparisons(column(field), condition));
  return {
    sql: `WHERE ${all.map(([sql]) => sql).join(' AND ') || 1}`,
    values: all.map(([, value]) => value),
  };
}

const wholeNumber = (value: number) => Math.min(Math.max(Math.trunc(value) || 0, 0), 2 ** 31);

export function pageClause<Item>(
  { orderBy = [], newestFirst, offset = 0, limit }: Page<Item>,
  column: Column,
) {
  const order = ([orderBy].flat() as string[]).map(term => {
    const [field = '', direction] = term.split(' ');
    return column(field) + (direction ? ' DESC' : '');
  });
  return {
    sql: `ORDER BY ${[...order, newestFirst ? 'rowid DESC' : 'rowid'].join(', ')} LIMIT ? OFFSET ?`,
    values: [limit === undefined ? -1 : wholeNumber(limit), wholeNumber(offset)],
  };
}
