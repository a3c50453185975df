import type { State } from './state';

type Params = Record<string, string>;

export interface Call<Request = unknown> {
  /** Filled by `checked`; other handlers have none. */
  body: Request;
  /** The body as it was sent, for `checked` and for reading credentials. */
  uncheckedBody: unknown;
  /** The values of the path's `:names`. */
  params: Params;
  query: Params;
  headers: Record<string, string | undefined>;
  /** The network address of whoever asks; sample people have none. */
  ip?: string;
  state: State;
  /** Where this stand-in is reached, for answers that hold addresses. */
  address: string;
}

/** An answer other than 200, or with headers of its own. */
export class Reply {
  constructor(
    readonly status: number,
    readonly body: unknown = undefined,
    readonly headers: Record<string, string> = {},
  ) {}
}

/** A file of the library as an answer. */
export class FileReply {
  constructor(readonly path: string) {}
}

/** Thrown by a handler that refuses a request. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly body: unknown = {},
  ) {
    super(`Refused with ${status}`);
  }
}

export interface Endpoint {
  request: unknown;
  answer: unknown;
}

type Answer<Value> = Value | Reply | FileReply | Promise<Value | Reply | FileReply>;

export type Handler<Result = unknown> = (call: Call) => Result;

/** `accepts` exists only as a type: it makes the compiler refuse a schema that the contract's request fails. */
export type CheckedHandler<Request, Result> = Handler<Result> & { accepts?: (request: Request) => void };

/**
 * Some handlers for a server's contract: keys are paths, POST unless a method stands in front. Write
 * `satisfies Handlers<Api>`, so that `serve` still sees which paths they are.
 */
export type Handlers<Api> = {
  [Path in keyof Api]?: Api[Path] extends Endpoint
    ? CheckedHandler<Api[Path]['request'], Answer<Api[Path]['answer']>>
    : never;
};

export interface Service {
  prefix: string;
  routes: { method: string; path: string; handler: Handler }[];
}

/** Handlers under a path prefix. A server that has a contract uses `serve`. */
export function service(prefix: string, ...families: object[]): Service {
  const routes = families.flatMap(family =>
    Object.entries(family as Record<string, Handler>).map(([key, handler]) => {
      const [method, path] = key.includes(' ') ? key.split(' ') : ['POST', key];
      return { method: method as string, path: path as string, handler };
    }),
  );
  return { prefix, routes };
}

/** The keys that one of these objects surely has. */
type KeysOf<Family> = Family extends unknown
  ? { [Key in keyof Family]-?: undefined extends Family[Key] ? never : Key }[keyof Family]
  : never;

/** `Result` when the families cover the contract; else a type that names what is missing and fits nowhere. */
export type IfComplete<Api, Family, Result> = [Exclude<keyof Api, KeysOf<Family>>] extends [never]
  ? Result
  : { noHandlerFor: Exclude<keyof Api, KeysOf<Family>> };

/** A server with a handler for every path of its contract: `serve<NotesApi>('/notes')(reading, writing)`. */
export const serve =
  <Api>(prefix: string) =>
  <Families extends object[]>(...families: Families) =>
    service(prefix, ...families) as IfComplete<Api, Families[number], Service>;
