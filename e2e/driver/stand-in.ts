import { mkdirSync, writeFileSync } from 'node:fs';
import type { LoggedRequest, NextAnswer } from '../../services/plumbing/rehearsal';
import { type RunningServices, type ServicesOptions, startServices } from '../../services/plumbing/start';
import { Phone, type PhoneOptions } from './phone';
import { until } from './until';

const RealDate = Date;

/** The stand-in runs in this process, so its clock is this process's. */
function putClockAhead(ms: number) {
  const now = () => RealDate.now() + ms;
  globalThis.Date = new Proxy(RealDate, {
    construct: (_, parts) => Reflect.construct(RealDate, parts.length > 0 ? parts : [now()]),
    get: (_, name) => (name === 'now' ? now : Reflect.get(RealDate, name)),
  });
}

/** Fresh local servers that serve the built app, and the phones that talk to them. */
export class StandIn {
  private readonly phones: Phone[] = [];
  private readers = 0;
  private skipped = 0;

  static async start(options: ServicesOptions = {}): Promise<StandIn> {
    const all = { port: 0, state: 'memory', page: 'dist', ...options };
    const standIn = new StandIn(await startServices(all), all);
    // Taps in a story may follow each other at once.
    await standIn.configure('sections', 'gameplay', { clickDelay: 1 });
    return standIn;
  }

  private constructor(
    public services: RunningServices,
    private readonly options: ServicesOptions,
  ) {}

  get address() {
    return this.services.address;
  }

  /** Another phone with a reader of its own, on the landing screen unless the options say otherwise. */
  async phone(options: PhoneOptions = {}): Promise<Phone> {
    const phone = await Phone.create(this, { name: `Reader${++this.readers}`, ...options });
    this.phones.push(phone);
    const { path = '/', open = true, firstRun = false } = options;
    if (open) await phone.goto(path);
    if (open && path === '/' && !firstRun) await phone.waitForLanding();
    return phone;
  }

  /** The answered requests whose path ends like this, oldest first. */
  requests(path: string): LoggedRequest[] {
    return this.services.rehearsal.requests.filter(request => request.path.endsWith(path));
  }

  lastBody<Body>(path: string) {
    return this.requests(path).at(-1)?.body as Body | undefined;
  }

  waitForRequest(path: string, count = 1): Promise<LoggedRequest> {
    return until(`request ${count} to ${path}`, () => this.requests(path)[count - 1]);
  }

  /** Decides the next answer to a path: a status, a delay or a broken connection. */
  answerNext(path: string, answer: Omit<NextAnswer, 'path'>) {
    this.services.rehearsal.expect({ path, ...answer });
  }

  /** Holds the next answer to a path back until the function that it gives is called. */
  holdNext(path: string, answer: Omit<NextAnswer, 'path'> = {}): () => void {
    let letGo = () => {};
    const held = new Promise<void>(resolve => {
      letGo = resolve;
    });
    this.answerNext(path, { ...answer, until: held });
    return letGo;
  }

  /** Changes a section of the remote configuration, or a flag; phones learn of it at their next login. */
  async configure(kind: 'sections' | 'flags', name: string, value: unknown) {
    const { ok, status } = await fetch(`${this.address}/configuration/${kind}/${name}`, {
      method: 'PUT',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ value }),
    });
    if (!ok) throw new Error(`The change of "${name}" was answered with ${status}.`);
  }

  /** Lets time pass on the servers' clock (not for their timers) and on every phone that has `clock`. */
  async skip(ms: number) {
    this.skipped += ms;
    putClockAhead(this.skipped);
    const controlled = this.phones.filter(phone => phone.options.clock && !phone.page.isClosed());
    await Promise.all(controlled.map(phone => phone.skip(ms)));
  }

  /** Stops the servers and starts them at the same address. They keep only what is in a `state` file. */
  async restart() {
    const port = Number(new URL(this.address).port);
    await this.services.stop();
    this.services = await startServices({ ...this.options, port });
  }

  /** After a failure: the last requests, and each phone's errors and screen, in .cache/failures. */
  async keepEvidence(name: string) {
    const folder = `.cache/failures/${name.replace(/\W+/g, '-').slice(0, 60)}`;
    mkdirSync(folder, { recursive: true });
    const requests = this.services.rehearsal.requests
      .slice(-300)
      .map(({ time, status, method, path }) => `${new Date(time).toISOString()} ${status} ${method} ${path}`);
    const errors = this.phones.map(phone => phone.errors);
    writeFileSync(`${folder}/log.json`, JSON.stringify({ errors, requests }, null, 1));
    await Promise.allSettled(
      this.phones.map(({ page }, index) => page.screenshot({ path: `${folder}/${index}.png`, scale: 'css' })),
    );
  }

  async stop() {
    globalThis.Date = RealDate;
    await Promise.all(this.phones.map(phone => phone.close()));
    await this.services.stop();
  }
}
