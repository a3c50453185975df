type Parameters = Record<string, unknown>;

/** The product-analytics service's client. */
export interface ProductAnalyticsPort {
  logEvent(name: string, parameters: Parameters): void;
}

/** What the deep-link and attribution service wants to know of the player's doings. */
export interface AttributionPort {
  logEvent(name: string, properties: Parameters): void;
  logCommerceEvent(name: string, properties: Parameters): void;
}
