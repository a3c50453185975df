import type { HashtagGroup } from '../../src/config/runtime';

/** What the sections of the client configuration hold. Every item may be missing. */
export interface ClientConfiguration {
  emojis: { clickDelay: number };
  sentry: {
    /** Account ids of the players whose reports are sent. */
    users: string[];
    sentryUrl: string;
    settings: Record<string, unknown>;
    inboundFilters: { ignoreErrors?: string[]; ignoreTransactions?: string[] };
  };
}

export interface ConfigurationEntry {
  /** The section. */
  k: string;
  v: unknown;
}

export interface ConfigurationApi {
  '/getClientConfigData': { request: { platform: string }; answer: ConfigurationEntry[] };
  /** The groups of tags that a player picks preferences from. */
  '/getHashtags': { request: { platform: string }; answer: { groups: HashtagGroup[] } };
}
