/** One answer that a developer or a test has asked for. */
export interface NextAnswer {
  /** The end of the path, "/game/v2/authenticate" or just "/authenticate". */
  path: string;
  status?: number;
  body?: unknown;
  /** Milliseconds before the answer; with neither status nor fail the real answer follows. */
  stall?: number;
  /** Holds the answer back until it settles. */
  until?: Promise<unknown>;
  /** Breaks the connection. */
  fail?: boolean;
  /** How many requests it holds for; 1 unless given. */
  times?: number;
}

export interface LoggedRequest {
  time: number;
  method: string;
  path: string;
  query: unknown;
  body: unknown;
  status: number;
}

export interface OutboxItem {
  time: number;
  kind: string;
  [field: string]: unknown;
}

const SECRET_NAME = /password|secret|token|(?<!error_?)code$|(server|device)_?id|email|admin(key|override)/i;
const MAIL_ADDRESS = /^[^\s@]+@[^\s@]+$/;
const KEPT = 2000;
const MOST_TEXT = 2000;
const MOST_BODY = 50_000;
const MOST_DEPTH = 12;

function masked(value: unknown, depth = 0): unknown {
  if (typeof value === 'string') {
    if (value.length > MOST_TEXT) return `${value.slice(0, MOST_TEXT)}…`;
    return MAIL_ADDRESS.test(value) ? '•••' : value;
  }
  if (typeof value !== 'object' || value === null) return value;
  if (depth === MOST_DEPTH) return '…';
  if (Array.isArray(value)) return value.map(inner => masked(inner, depth + 1));
  return Object.fromEntries(
    Object.entries(value).map(([key, inner]) => [
      key,
      SECRET_NAME.test(key) ? '•••' : masked(inner, depth + 1),
    ]),
  );
}

/** A small copy without secrets, which holds on to nothing of the original. */
function forTheLog(value: unknown): unknown {
  const text = JSON.stringify(Buffer.isBuffer(value) ? `${value.length} bytes` : masked(value));
  return text && (text.length > MOST_BODY ? `${text.length} characters` : JSON.parse(text));
}

/** What developers and tests see and steer: the log of requests, answers to come, and what would be sent. */
export class Rehearsal {
  readonly requests: LoggedRequest[] = [];
  readonly outbox: OutboxItem[] = [];
  private next: NextAnswer[] = [];

  expect(answer: NextAnswer) {
    this.next.push({ times: 1, ...answer });
  }

  reset() {
    this.next = [];
    this.requests.length = 0;
    this.outbox.length = 0;
  }

  take(path: string): NextAnswer | undefined {
    const answer = this.next.find(candidate => path.endsWith(candidate.path));
    if (!answer) return undefined;
    answer.times = (answer.times ?? 1) - 1;
    if (answer.times <= 0) this.next.splice(this.next.indexOf(answer), 1);
    return answer;
  }

  log(request: Omit<LoggedRequest, 'time'>) {
    this.requests.push({
      ...request,
      time: Date.now(),
      body: forTheLog(request.body),
      query: forTheLog(request.query),
    });
    if (this.requests.length > KEPT) this.requests.shift();
  }

  /** Mails, messages and shares end here in place of being sent. */
  send(kind: string, item: Record<string, unknown>) {
    this.outbox.push({ ...item, kind, time: Date.now() });
    if (this.outbox.length > KEPT) this.outbox.shift();
  }
}
