import { randomInt } from 'node:crypto';
import { digest } from './accounts';
import { HOUR } from './plumbing/durations';
import { type Call, Refusal } from './plumbing/framework';
import type { Rehearsal } from './plumbing/rehearsal';
import { type State, table } from './plumbing/state';

type Attempt = 'mail' | 'sender' | 'code' | 'password';

const codesOf = table<{ digest: string; expires: number }>('mailed-codes');
/**
 * By "{attempt} {address}": the times of the last hour's mails, wrong codes and wrong passwords. Whoever asks for
 * mails is counted by their network address, so that nobody bothers a hundred strangers.
 */
const attemptsOf = table<number[]>('attempts');

const LIFETIME = 15 * 60_000;
const ATTEMPTS_AN_HOUR: Record<Attempt, number> = { mail: 10, sender: 50, code: 10, password: 10 };
const LIMIT = 'Attempt limit exceeded, please try later.';

const normal = (email: string) => email.trim().toLowerCase();

/** Codes that prove an address. The mails lie in the developers' outbox. */
export class MailedCodes {
  constructor(
    private readonly state: State,
    private readonly rehearsal: Rehearsal,
  ) {}

  /** `linkBase`: the start of a link that carries address and code into the app. */
  send({ ip = '' }: Pick<Call, 'ip'>, purpose: string, email: string, linkBase?: string) {
    const counted = [['mail', email] as const, ['sender', ip] as const];
    // A mail that isn't sent uses up nothing of whom it was for.
    for (const [attempt, who] of counted) this.refuseBeyondLimit(attempt, who);
    for (const [attempt, who] of counted) this.count(attempt, who);
    const code = String(randomInt(100_000, 1_000_000));
    codesOf(this.state).set(`${purpose} ${normal(email)}`, {
      digest: digest(code),
      expires: Date.now() + LIFETIME,
    });
    const link = linkBase && `${linkBase}/${email}/${code}`;
    const mail = { to: email, purpose, code, link, text: `Your Norvan code is ${code}.` };
    this.state.afterCommit(() => this.rehearsal.send('mail', mail));
  }

  /** A code counts once. */
  redeem(purpose: string, email: string, code: string): boolean {
    this.refuseBeyondLimit('code', email);
    const key = `${purpose} ${normal(email)}`;
    const sent = codesOf(this.state).get(key);
    if (!sent || sent.expires < Date.now() || sent.digest !== digest(code.trim())) {
      this.state.evenIfRefused(() => this.count('code', email));
      return false;
    }
    codesOf(this.state).delete(key);
    for (const attempt of ['code', 'password']) attemptsOf(this.state).delete(`${attempt} ${normal(email)}`);
    return true;
  }

  /** Wrong passwords are counted like wrong codes. */
  checkPassword(email: string, isRight: () => boolean): boolean {
    this.refuseBeyondLimit('password', email);
    if (isRight()) return true;
    this.state.evenIfRefused(() => this.count('password', email));
    return false;
  }

  private recent(attempt: Attempt, email: string) {
    const times = attemptsOf(this.state).get(`${attempt} ${normal(email)}`) ?? [];
    return times.filter(time => time > Date.now() - HOUR);
  }

  private count(attempt: Attempt, email: string) {
    attemptsOf(this.state).set(`${attempt} ${normal(email)}`, [...this.recent(attempt, email), Date.now()]);
  }

  private refuseBeyondLimit(attempt: Attempt, email: string) {
    if (this.recent(attempt, email).length < ATTEMPTS_AN_HOUR[attempt]) return;
    throw new Refusal(429, { ok: false, errorCode: 'LIMIT', error: LIMIT, message: LIMIT });
  }
}
