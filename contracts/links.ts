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

/** A clicked link's metadata, flat, and the service's own fields, whose names begin with "+", "~" or "$". */
export type LinkData = Record<string, unknown>;

/** The link service of the simulated phone. */
export interface LinksApi {
  '/': { request: ShortLinkRequest; answer: { url: string } };
  /** An unknown link counts as no click. */
  '/open': { request: { id: string }; answer: LinkData };
  /** Leads to the app. */
  'GET /:id': { request: undefined; answer: unknown };
}
