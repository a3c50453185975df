import type { SessionKeeper } from './http-client';

/** The phone's own storage, enciphered with a passphrase. */
export interface SecretStorage {
  getNativeStorageItem(key: string, passphrase: string): Promise<string | undefined>;
  setNativeStorageItem(key: string, value: string, passphrase: string): Promise<void>;
  removeNativeStorageItem(key: string): Promise<void>;
}

interface Options {
  /** The local store: its entry "cookie" says only that there is a session, so clearing the store ends it. */
  store: { get(key: string): string | null; set(key: string, value: string): void };
  secrets: SecretStorage;
  passphrase: () => string;
  /** Base addresses of the services that may set and see the cookie. */
  services: string[];
}

const KEY = 'cookie';
const NAME = 'session.sid=';

/** The identity server's session on a phone, whose HTTP client keeps no cookies. */
export class SessionCookie implements SessionKeeper {
  private cookie: string | undefined;
  private isLoaded = false;
  private readonly origins: Set<string>;

  constructor(private readonly options: Options) {
    this.origins = new Set(options.services.map(address => new URL(address).origin));
  }

  async headersFor(url: string): Promise<Record<string, string>> {
    if (!this.isOwn(url)) return {};
    const { store, secrets, passphrase } = this.options;
    if (store.get(KEY) === null) {
      if (this.cookie !== undefined || !this.isLoaded) await secrets.removeNativeStorageItem(KEY);
      this.cookie = undefined;
    } else if (!this.isLoaded) {
      this.cookie = await secrets.getNativeStorageItem(KEY, passphrase());
    }
    this.isLoaded = true;
    return this.cookie === undefined ? {} : { Cookie: this.cookie };
  }

  async accept(url: string, headers: Record<string, string | undefined>) {
    const text = headers['set-cookie'];
    if (!text?.startsWith(NAME) || !this.isOwn(url)) return;
    this.cookie = text.split(';')[0] as string;
    this.isLoaded = true;
    await this.options.secrets.setNativeStorageItem(KEY, this.cookie, this.options.passphrase());
    this.options.store.set(KEY, 'kept');
  }

  private isOwn(url: string) {
    return this.origins.has(new URL(url).origin);
  }
}
