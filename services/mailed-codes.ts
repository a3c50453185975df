import { randomInt } from 'node:crypto';
import { digest } from './accounts';
import type { Rehearsal } from './plumbing/rehearsal';
import { type State, table } from './plumbing/state';

interface MailedCode {
  digest: string;
  expires: number;
  triesLeft: number;
}

const codesOf = table<MailedCode>('mailed-codes');

const LIFETIME = 15 * 60_000;
const TRIES = 5;

/** Codes that prove an address. The mails lie in the developers' outbox. */
export class MailedCodes {
  constructor(
    private readonly state: State,
    private readonly rehearsal: Rehearsal,
  ) {}

  /** `linkBase`: the start of a link that carries address and code into the app. */
  send(purpose: string, email: string, linkBase?: string) {
    const code = String(randomInt(100_000, 1_000_000));
    this.codes.set(this.key(purpose, email), {
      digest: digest(code),
      expires: Date.now() + LIFETIME,
      triesLeft: TRIES,
    });
    const link = linkBase && `${linkBase}/${email}/${code}`;
    const mail = { to: email, purpose, code, link, text: `Your Norvan code is ${code}.` };
    this.state.afterCommit(() => this.rehearsal.send('mail', mail));
  }

  /** A code counts once. */
  redeem(purpose: string, email: string, code: string): boolean {
    const key = this.key(purpose, email);
    const sent = this.codes.get(key);
    if (!sent || sent.expires < Date.now() || sent.triesLeft <= 0) return false;
    if (sent.digest !== digest(code.trim())) {
      this.state.evenIfRefused(() => this.codes.set(key, { ...sent, triesLeft: sent.triesLeft - 1 }));
      return false;
    }
    this.codes.delete(key);
    return true;
  }

  private get codes() {
    return codesOf(this.state);
  }

  private key(purpose: string, email: string) {
    return `${purpose} ${email.trim().toLowerCase()}`;
  }
}
