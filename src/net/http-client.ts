import { REQUEST_PATIENCE } from '../config/timers';
import { sleep } from '../core/timing/waits';
import { packUrl } from '../core/web/pack-url';
import type { HttpPort } from '../platform/ports/http-port';
import { ServerError } from './server-error';
import { webTransport } from './web-transport';

export interface HttpRequest {
  /** GET unless there is a body, then POST. */
  method?: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  /** Sent as JSON; search parameters as a form, `FormData` as a multipart form. */
  body?: unknown;
  headers?: Record<string, string>;
  /** Added to the address. */
  query?: Record<string, string | number | boolean>;
  signal?: AbortSignal;
  /** The identity server's session goes along, and a new one is kept. */
  withSession?: boolean;
  /** Milliseconds until the request counts as unanswered, all its tries together. */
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
  /** The phone's HTTP client; the web view's requests unless given. */
  transport?: HttpPort;
  session?: SessionKeeper;
}

const SLOW_BYTES_PER_MS = 20;
/** One try each; the pause lies between them. */
const PATIENT_TIMEOUTS = [10_000, 25_000, 60_000, 60_000];
const PATIENT_PAUSE = 500;

const isSuccess = (status: number) => status >= 200 && status < 300;

function encodeBody(body: unknown): { content?: string | FormData; type?: string } {
  // The transport names the type of a multipart form, with its boundary.
  if (body === undefined || body instanceof FormData) return { content: body };
  if (body instanceof URLSearchParams)
    return { content: String(body), type: 'application/x-www-form-urlencoded' };
  return { content: JSON.stringify(body), type: 'application/json' };
}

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

/** A large body, such as a picture, also gets the time that a slow line needs for it. */
function patienceFor(body: unknown) {
  const { content = '' } = encodeBody(body);
  const parts = content instanceof FormData ? [...content.values()] : [content];
  const bytes = parts.reduce((sum, part) => sum + (typeof part === 'string' ? part.length : part.size), 0);
  return REQUEST_PATIENCE + Math.floor(bytes / SLOW_BYTES_PER_MS);
}

/** The content of a successful answer; any other throws. */
export function contentOf<Answer>(reply: HttpReply): Answer {
  if (!isSuccess(reply.status)) throw ServerError.of(reply);
  return reply.body as Answer;
}

/** JSON requests to any server, with time-outs and retries in one place. */
export class HttpClient {
  private readonly transport: HttpPort;
  private readonly session: SessionKeeper | undefined;
  private readonly patient = new Set<Promise<unknown>>();

  constructor({ transport = webTransport, session }: HttpClientOptions = {}) {
    this.transport = transport;
    this.session = session;
  }

  /** Resolves with any answer, whatever its status. */
  async send(url: string, request: HttpRequest = {}): Promise<HttpReply> {
    const { tries = 1, timeout = patienceFor(request.body) } = request;
    const limit = AbortSignal.timeout(timeout);
    const signal = request.signal ? AbortSignal.any([request.signal, limit]) : limit;
    for (let attempt = 1; ; attempt++) {
      try {
        return await this.sendOnce(url, request, signal);
      } catch (error) {
        const isUnanswered = error instanceof ServerError && error.errorCode === 'no_answer';
        if (!isUnanswered || signal.aborted || attempt >= tries) throw error;
      }
    }
  }

  /** Resolves with a successful answer's content. */
  async ask<Answer>(url: string, request?: HttpRequest): Promise<Answer> {
    return contentOf<Answer>(await this.send(url, request));
  }

  /** For sign-ins: four tries, each with more time than the one before, whatever the failure. Wants a record. */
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

  private async sendOnce(url: string, request: HttpRequest, signal: AbortSignal): Promise<HttpReply> {
    const { body, withSession = false } = request;
    const session = withSession ? this.session : undefined;
    const { content, type } = encodeBody(body);
    const headers = {
      ...(type && { 'Content-Type': type }),
      ...request.headers,
      ...(await session?.headersFor(url)),
    };
    const reply = await this.transport({
      url: request.query ? packUrl(url, request.query) : url,
      method: request.method ?? (body === undefined ? 'GET' : 'POST'),
      headers,
      body: content,
      signal,
      withCookies: withSession,
    }).catch(cause => {
      throw new ServerError(0, { errorCode: 'no_answer', cause });
    });
    await session?.accept(url, reply.headers);
    return { status: reply.status, body: readBody(reply.status, reply.text, reply.headers['content-type']) };
  }

  private async tryPatiently(url: string, request: HttpRequest): Promise<HttpReply> {
    for (let attempt = 0; ; attempt++) {
      try {
        const reply = await this.send(url, { ...request, timeout: PATIENT_TIMEOUTS[attempt] });
        // A stranger's page, as open networks put before the first request, is no sign-in.
        if (typeof contentOf(reply) !== 'object')
          throw new ServerError(reply.status, { errorCode: 'unreadable' });
        return reply;
      } catch (error) {
        if (attempt === PATIENT_TIMEOUTS.length - 1) throw error;
        await sleep(PATIENT_PAUSE);
      }
    }
  }
}
