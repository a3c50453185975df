export interface WireRequest {
  url: string;
  method: string;
  headers: Record<string, string>;
  body?: string | FormData;
  signal: AbortSignal;
  /** Cookies go along, also to another origin. */
  withCookies: boolean;
}

export interface WireReply {
  status: number;
  /** Keys in lower case. */
  headers: Record<string, string | undefined>;
  text: string;
}

/** Carries one request; rejects only when no answer arrives. */
export type HttpPort = (request: WireRequest) => Promise<WireReply>;
