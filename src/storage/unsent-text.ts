import { norvanStorage } from './norvan-storage';
import { OwnedEntry } from './owned-entry';

/** The texts that were typed into last stay. */
const MOST_TEXTS = 50;

const entry = new OwnedEntry<Record<string, string>>(
  norvanStorage,
  'unsentTexts',
  () => norvanStorage.playerId,
);

/** For a sign-out. */
export const forgetUnsentTexts = () => entry.write(null);

/** What the user has typed and not sent yet. It stays on the device, named after what it answers. */
export class UnsentText {
  constructor(private readonly name: string) {}

  /** Also differs from account to account. */
  get key() {
    return `${entry.key}/${this.name}`;
  }

  read(): string {
    return entry.read()?.[this.name] ?? '';
  }

  /** An empty text forgets it. */
  keep(text: string) {
    const { [this.name]: before = '', ...others } = entry.read() ?? {};
    if (text === before) return;
    const kept = Object.entries({ ...others, ...(text && { [this.name]: text }) }).slice(-MOST_TEXTS);
    entry.write(kept.length > 0 ? Object.fromEntries(kept) : null);
  }
}
