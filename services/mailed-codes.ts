import { randomInt } from 'node:crypto';
import { digest } from './accounts';
import type { Rehearsal } from './plumbing/rehearsal';
import type { State } from './plumbing/state';

interface MailedCode {
  digest: string;
  expires: number;
  triesLeft: number;
}

const LIFETIME = 15 * 60_000;
const TRIES = 5;

/** Codes that prove an address. The mails lie in the developers' outbox. */
export class MailedCodes {
  constructor(
    private readonly state: State,
    private readonly rehearsal: Rehearsal,
  ) {}

  send(purpose: string, email: string) {
    const code = String(randomInt(100_000, 1_000_000));
    this.codes.set(this.key(purpose, email), {
      digest: digest(code),
      expires: Date.now() + LIFETIME,
      triesLeft: TRIES,
    });
    this.rehearsal.send('mail', { to: email, purpose, code, text: `Your Norvan code is ${code}.` });
  }

  /** A code counts once. */
  redeem(purpose: string, email: string, code: string): boolean {
    const key = this.key(purpose, email);
    const sent = this.codes.get(key);
    if (!sent || sent.expires < Date.now() || sent.triesLeft <= 0) return false;
    sent.triesLeft--;
    if (sent.digest !== digest(String(code).trim())) return false;
    this.codes.delete(key);
    return true;
  }

  private get codes() {
    return this.state.collection<MailedCode>('mailed-codes');
  }

  private key(purpose: string, email: string) {
    return `${purpose} ${email.trim().toLowerCase()}`;
  }
}
