import type { GroupChatApi, TokenRequest } from '../../../contracts/group-chat';
import { assetsEnvironment, assetsUrl, groupChatUrl } from '../../config/environments';
import { FetchFailure, type FetchJsonOptions, fetchJson } from '../../core/web/fetch-json';

/** Where the chat's own pictures lie. */
export const CHAT_ASSETS = `${assetsUrl}/${assetsEnvironment}/group-chat`;

async function ask<Key extends keyof GroupChatApi>(
  key: Key,
  body: GroupChatApi[Key]['request'],
  token?: string,
) {
  const address = groupChatUrl + key.replace('GET ', '');
  const options: FetchJsonOptions = {
    method: body ? 'POST' : 'GET',
    body: JSON.stringify(body),
    cache: 'no-store',
    credentials: 'include',
    headers: {
      ...(body && { 'Content-Type': 'application/json' }),
      ...(token && { Authorization: `Bearer ${token}` }),
    },
  };
  try {
    return await fetchJson<GroupChatApi[Key]['answer']>(address, options);
  } catch (error) {
    const isTimeout =
      error instanceof FetchFailure &&
      (error.status === 408 || (error.cause as Error)?.name === 'TimeoutError');
    if (isTimeout) console.debug(`A timeout happened on url ${address}`);
    throw error;
  }
}

/** The client of our own group-chat server. */
export const chatApi = {
  async fetchUserTokenAndId(request: TokenRequest) {
    const { token, user } = await ask('/api/getToken', request);
    return { token, id: user.id };
  },

  async fetchConfig() {
    return (await ask('GET /api/getConfig', undefined)).config;
  },

  async fetchUnreadMessages(token: string) {
    return (await ask('GET /api/user/getUnreadBadges', undefined, token)).data;
  },

  updateReadMessageTimestamp: (token: string, channelId: string, time: Date) =>
    ask('/api/user/setChannelLastReadMessageTime', { channelId, timestamp: time.toISOString() }, token),
};
