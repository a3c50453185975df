/** What a link stands for, as the link service shows it to others and hands it back to the app. */
export interface LinkContent {
  canonicalIdentifier: string;
  canonicalUrl?: string;
  title?: string;
  contentDescription?: string;
  contentImageUrl?: string;
  contentMetadata: Record<string, string | number | boolean>;
}

export interface LinkAnalytics {
  channel: string;
  feature: string;
  campaign: string;
  tags: string[];
}

export interface ShortLinkRequest {
  content: LinkContent;
  analytics: LinkAnalytics;
  /** The sender, and addresses such as "$fallback_url" for those without the app. */
  properties: Record<string, string>;
}

/** The link service of the simulated phone. */
export interface LinksApi {
  '/': { request: ShortLinkRequest; answer: { url: string } };
  /** Leads to the app. */
  'GET /:id': { request: undefined; answer: unknown };
}
