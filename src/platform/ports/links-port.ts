import type { LinkAnalytics, LinkContent, LinkData } from '../../../contracts/links';

export interface LinkObject {
  generateShortUrl(analytics: LinkAnalytics, properties: Record<string, string>): Promise<{ url: string }>;
}

/** The deep-link service's client. */
export interface LinksPort {
  createLinkObject(content: LinkContent): Promise<LinkObject>;
  /** The data of the link that has opened the app, once; empty without one. */
  initSession(): Promise<LinkData>;
  setIdentity?(playerId: string): void;
  setLogging?(isOn: boolean): void;
}
