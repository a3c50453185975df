export interface WireRequest {
  url: string;
  method: string;
  headers: Record<string, string>;
  body?: string;
  signal: AbortSignal;
}

export interface WireReply {
  status: number;
  /** Keys in lower case. */
  headers: Record<string, string | undefined>;
  text: string;
}

/** Carries one request; rejects only when no answer arrives. */
export type Transport = (request: WireRequest) => Promise<WireReply>;

/** The web view's own requests. It keeps cookies itself and shows them to nobody. */
export const webTransport: Transport = async ({ url, ...request }) => {
  const response = await fetch(url, {
    ...request,
    credentials: 'include',
    mode: 'cors',
    cache: 'no-cache',
  });
  return {
    status: response.status,
    headers: { 'content-type': response.headers.get('content-type') ?? undefined },
    text: await response.text(),
  };
};
