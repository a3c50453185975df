import type { LinkAnalytics, LinkContent } from '../../../contracts/links';

export interface LinkObject {
  generateShortUrl(analytics: LinkAnalytics, properties: Record<string, string>): Promise<{ url: string }>;
}

/** The deep-link service's client. */
export interface LinksPort {
  createLinkObject(content: LinkContent): Promise<LinkObject>;
}
