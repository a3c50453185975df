import { z } from 'zod';
import { type Call, type CheckedHandler, Refusal } from './framework';
import { refuseDeepNesting } from './guards';

/** Anything that names something: a player, a book, a branch, a code. */
export const id = z.string().min(1).max(200);
export const text = (most = 200) => z.string().max(most);
export const email = z
  .string()
  .trim()
  .toLowerCase()
  .max(254)
  .regex(/^[^\s@]+@[^\s@]+$/);
export const count = z.int().min(0);
/** Truth values cross the wire as booleans or as 0 and 1. */
export const flag = z.union([z.boolean(), z.literal([0, 1])]).transform(Boolean);

/** An object that is kept as it comes, up to a length of its JSON. */
export const anyRecord = (most = 100_000) =>
  z.record(z.string(), z.unknown()).refine(value => JSON.stringify(value).length <= most, 'Too large');

/** The value in the schema's form, without fields that it doesn't name; refuses any other with 400. */
export function parse<Schema extends z.ZodType>(schema: Schema, value: unknown): z.output<Schema> {
  refuseDeepNesting(value);
  const { success, data, error } = schema.safeParse(value);
  if (success) return data;
  const [{ path, message }] = error.issues as [z.core.$ZodIssue];
  throw new Refusal(400, { message: `${path.join('.').slice(0, 100) || 'The request'}: ${message}` });
}

type SchemaOf<Body> = Body extends z.ZodType ? Body : Body extends z.ZodRawShape ? z.ZodObject<Body> : never;

/** The only way to a request's body: give the fields that the handler reads, or a whole schema. */
export function checked<Body extends z.ZodType | z.ZodRawShape, Result>(
  body: Body,
  handler: (call: Call<z.output<SchemaOf<Body>>>) => Result,
): CheckedHandler<z.input<SchemaOf<Body>>, Result> {
  const schema = (body instanceof z.ZodType ? body : z.object(body)) as SchemaOf<Body>;
  return call => handler({ ...call, body: parse(schema, call.uncheckedBody) as z.output<SchemaOf<Body>> });
}
