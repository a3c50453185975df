import type { ChatConfig, GroupChatApi, TokenRequest } from '../../../contracts/group-chat';
import { assetsEnvironment, assetsUrl, groupChatApiKey, groupChatUrl } from '../../config/environments';
import { FetchFailure, type FetchJsonOptions, fetchJson } from '../../core/web/fetch-json';

export interface ChatAddresses {
  groupChatUrl: string;
  assetsPath: string;
}

export const CHAT_SETTINGS = {
  groupChatUrl,
  apiKey: groupChatApiKey,
  assetsPath: `${assetsUrl}/${assetsEnvironment}/group-chat`,
};

/** The client of our own group-chat server. */
export class ChatApi {
  readonly groupChatUrl: string;
  readonly assetsPath: string;
  /** Of the last successful `fetchConfig`. */
  chatConfig: ChatConfig | undefined;

  constructor({ groupChatUrl, assetsPath }: ChatAddresses) {
    this.groupChatUrl = groupChatUrl;
    this.assetsPath = assetsPath;
  }

  async fetchUserTokenAndId(request: TokenRequest) {
    this.requireAddresses();
    const { token, user } = await this.ask('/api/getToken', request);
    return { token, id: user.id };
  }

  async fetchConfig() {
    this.requireAddresses();
    this.chatConfig = (await this.ask('GET /api/getConfig', undefined)).config;
    return this.chatConfig;
  }

  async fetchUnreadMessages(token: string) {
    return (await this.ask('GET /api/user/getUnreadBadges', undefined, token)).data;
  }

  async updateReadMessageTimestamp(token: string, channelId: string, time: Date) {
    await this.ask(
      '/api/user/setChannelLastReadMessageTime',
      { channelId, timestamp: time.toISOString() },
      token,
    );
  }

  private requireAddresses() {
    if (!this.groupChatUrl || !this.assetsPath)
      throw new Error('ChatSystem: groupChatUrl or assetsPath is not defined');
  }

  private async ask<Key extends keyof GroupChatApi>(
    key: Key,
    body: GroupChatApi[Key]['request'],
    token?: string,
  ) {
    if (!this.groupChatUrl) throw new Error('ChatSystem: groupChatUrl is not defined');
    const address = this.groupChatUrl + key.replace('GET ', '');
    const options: FetchJsonOptions = {
      method: body ? 'POST' : 'GET',
      body: JSON.stringify(body),
      cache: 'no-store',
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
}
