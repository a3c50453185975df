import { ServerError } from './server-error';
import { type Transport, webTransport } from './transport';

export interface HttpRequest {
  /** GET unless there is a body, then POST. */
  method?: 'GET' | 'POST' | 'PUT' | 'DELETE';
  /** Sent as JSON. */
  body?: unknown;
  headers?: Record<string, string>;
  /** Added to the address. */
  query?: Record<string, unknown>;
  signal?: AbortSignal;
  /** Milliseconds until the request counts as unanswered. */
  timeout?: number;
  /** How often it is sent while there is no connection; once unless given. */
  tries?: number;
}

export interface HttpReply {
  status: number;
  /** The parsed answer; the text itself when the server labels it as text; undefined when empty. */
  body: unknown;
}

/** Keeps a server's session between requests where the web view doesn't. */
export interface SessionKeeper {
  headersFor(url: string): Promise<Record<string, string>>;
  accept(url: string, headers: Record<string, string | undefined>): Promise<void>;
}

export interface HttpClientOptions {
  transport?: Transport;
  session?: SessionKeeper;
}

const TIMEOUT = 60_000;
/** One try each; the pause lies between them. */
const PATIENT_TIMEOUTS = [10_000, 25_000, 60_000, 60_000];
const PATIENT_PAUSE = 500;

const isSuccess = (status: number) => status >= 200 && status < 300;

function readBody(status: number, text: string, type = ''): unknown {
  if (text === '') return undefined;
  try {
    return type.startsWith('text/') ? text : JSON.parse(text);
  } catch (cause) {
    // A failure counts by its status, whatever page comes with it.
    if (!isSuccess(status)) return text;
    throw new ServerError(status, { errorCode: 'unreadable', cause });
  }
}

/** The content of a successful answer; any other throws. */
export function contentOf<Answer>(reply: HttpReply): Answer {
  if (!isSuccess(reply.status)) throw ServerError.of(reply);
  return reply.body as Answer;
}

function addressOf(url: string, query: Record<string, unknown> = {}) {
  const entries = Object.entries(query).filter(([, value]) => value !== undefined);
  if (!entries.length) return url;
  return `${url}?${new URLSearchParams(entries.map(([name, value]) => [name, String(value)]))}`;
}

/** JSON requests to any server, with time-outs and retries in one place. */
export class HttpClient {
  private readonly transport: Transport;
  private readonly session: SessionKeeper | undefined;
  private readonly patient = new Set<Promise<unknown>>();

  constructor({ transport = webTransport, session }: HttpClientOptions = {}) {
    this.transport = transport;
    this.session = session;
  }

  /** Resolves with any answer, whatever its status. */
  async send(url: string, request: HttpRequest = {}): Promise<HttpReply> {
    const { tries = 1, signal } = request;
    for (let attempt = 1; ; attempt++) {
      try {
        return await this.sendOnce(url, request);
      } catch (error) {
        const isUnanswered = error instanceof ServerError && error.errorCode === 'no_answer';
        if (!isUnanswered || signal?.aborted || attempt >= tries) throw error;
      }
    }
  }

  /** Resolves with a successful answer's content. */
  async ask<Answer>(url: string, request?: HttpRequest): Promise<Answer> {
    return contentOf<Answer>(await this.send(url, request));
  }

  /** For sign-ins: four tries, each with more time than the one before, whatever the failure. */
  async sendPatiently(url: string, request: HttpRequest): Promise<HttpReply> {
    const running = this.tryPatiently(url, request);
    this.patient.add(running);
    try {
      return await running;
    } finally {
      this.patient.delete(running);
    }
  }

  /** Resolves once no patient request is running. */
  async whenPatientRequestsEnd() {
    while (this.patient.size) await Promise.allSettled(this.patient);
  }

  private async sendOnce(url: string, request: HttpRequest): Promise<HttpReply> {
    const { body, signal, timeout = TIMEOUT } = request;
    const limit = AbortSignal.timeout(timeout);
    const headers = {
      ...(body === undefined ? {} : { 'Content-Type': 'application/json' }),
      ...request.headers,
      ...(await this.session?.headersFor(url)),
    };
    const reply = await this.transport({
      url: addressOf(url, request.query),
      method: request.method ?? (body === undefined ? 'GET' : 'POST'),
      headers,
      body: body === undefined ? undefined : JSON.stringify(body),
      signal: signal ? AbortSignal.any([signal, limit]) : limit,
    }).catch(cause => {
      throw new ServerError(0, { errorCode: 'no_answer', cause });
    });
    await this.session?.accept(url, reply.headers);
    return { status: reply.status, body: readBody(reply.status, reply.text, reply.headers['content-type']) };
  }

  private async tryPatiently(url: string, request: HttpRequest): Promise<HttpReply> {
    for (let attempt = 0; ; attempt++) {
      try {
        const reply = await this.send(url, { ...request, timeout: PATIENT_TIMEOUTS[attempt] });
        contentOf(reply);
        return reply;
      } catch (error) {
        if (attempt === PATIENT_TIMEOUTS.length - 1) throw error;
        await new Promise(resolve => setTimeout(resolve, PATIENT_PAUSE));
      }
    }
  }
}
