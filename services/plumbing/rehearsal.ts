/** One answer that a developer or a test has asked for. */
export interface NextAnswer {
  /** The end of the path, "/game/v2/authenticate" or just "/authenticate". */
  path: string;
  status?: number;
  body?: unknown;
  /** Milliseconds before the answer; with neither status nor fail the real answer follows. */
  stall?: number;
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

const SECRETS =
  /^(serverid|server_id|devicesecret|password|passwordconfirm|token|code|email|adminkey|adminoverride)$/i;
const KEPT = 2000;

function withoutSecrets(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(withoutSecrets);
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(
    Object.entries(value).map(([key, inner]) => [key, SECRETS.test(key) ? '•••' : withoutSecrets(inner)]),
  );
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
      body: withoutSecrets(request.body),
      query: withoutSecrets(request.query),
    });
    if (this.requests.length > KEPT) this.requests.shift();
  }

  /** Mails, messages and shares end here in place of being sent. */
  send(kind: string, item: Record<string, unknown>) {
    this.outbox.push({ ...item, kind, time: Date.now() });
  }
}
