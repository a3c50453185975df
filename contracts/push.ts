/** What a server says in a push notification. */
export interface PushMessage {
  title?: string;
  body?: string;
  image?: string;
  /** "gotohash:" and a route, or a value of `NOTIFICATION_ACTION`. */
  action?: string;
  /** Shows a banner when the app is in front. */
  showForeground?: boolean | string;
  /** The banner's button. */
  cta?: string;
  /** "multiplayer" marks an invitation to a live session. */
  type?: string;
  [field: string]: unknown;
}

/** The push service of the simulated phone. */
export interface PushApi {
  /** Hands over what waits for a phone, with its age in milliseconds. Without any, the answer takes a while. */
  '/collect': { request: { token: string }; answer: { message: PushMessage; age: number }[] };
}
