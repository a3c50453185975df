export interface ChatPromo {
  /** Below the chat's assets path. */
  image_url?: string;
  redirect_url?: string;
}

export interface ChannelPromo extends ChatPromo {
  /** "*" stands for all. */
  channel_types: string[];
  channel_ids: string[];
}

export interface RoleHeading {
  title: string;
  title_plural: string;
  hideIfEmpty?: boolean;
  sortIndex: number;
}

export interface ChatConfig {
  visibleChannelTypes?: string[];
  promo?: ChatPromo;
  channelPromos?: ChannelPromo[];
  channelGroups?: Record<string, { name?: string; position?: number }>;
  roles?: Record<string, RoleHeading>;
  /** Texts by error code, with placeholders such as "{seconds}". */
  codeMessages?: Record<string, string>;
}

export type UnreadMap = Record<string, number>;

export interface TokenRequest {
  id: string;
  name: string;
  playerId: string;
  serverId: string;
  mode: 'group' | 'stream';
}

/** Our own server beside the hosted chat. The paths under /api/user take the chat token as a bearer token. */
export interface GroupChatApi {
  '/api/getToken': { request: TokenRequest; answer: { token: string; user: { id: string } } };
  'GET /api/getConfig': { request: undefined; answer: { config: ChatConfig } };
  'GET /api/user/getUnreadBadges': { request: undefined; answer: { data: UnreadMap } };
  '/api/user/setChannelLastReadMessageTime': {
    request: { channelId: string; timestamp: string };
    answer: unknown;
  };
  /** The short link is the query's `url`. */
  'GET /api/branch/getLinkData': { request: undefined; answer: { data: { data: Record<string, unknown> } } };
}
