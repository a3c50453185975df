import type { LinkAnalytics, LinkContent, LinkData } from '../../../contracts/links';

export interface LinkObject {
  generateShortUrl(analytics: LinkAnalytics, properties: Record<string, string>): Promise<{ url: string }>;
}

/** The deep-link service's client. */
export interface LinksPort {
  createLinkObject(content: LinkContent): Promise<LinkObject>;
  /** The data of the link that has opened the app, once. Without one nothing, so that no start waits for it. */
  initSession(): Promise<LinkData> | undefined;
  setIdentity?(playerId: string): void;
  setLogging?(isOn: boolean): void;
}
