/** Counts how many users followed an event's call to action. */
export interface EventCounterApi {
  'GET /v1/ctaEventCounter/:event': { request: undefined; answer: { count: number } };
}
