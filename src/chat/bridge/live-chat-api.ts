import { Latest } from '../../core/latest';
import { type ChatAddresses, ChatApi } from '../api/chat-api';
import type { ChatUserData } from '../api/chat-store';
import { ChatChannelMode } from '../api/tables';
import type { Channel } from '../client/channel';
import { ChatClient } from '../client/chat-client';

/** The room's own connection to the hosted chat, and its current channel. */
export class LiveChatApi {
  readonly chatApi: ChatApi;
  readonly chatClient: ChatClient;
  chatChannel: Channel | undefined;
  isConnected = false;
  private readonly attempt = new Latest();
  private connecting: Promise<unknown> = Promise.resolve();

  constructor(settings: ChatAddresses & { apiKey: string }) {
    this.chatApi = new ChatApi(settings);
    this.chatClient = new ChatClient(settings.apiKey);
  }

  async connect({ avatarURL, ...player }: ChatUserData) {
    console.debug('[CT] LiveChatApi connecting...');
    const run = this.attempt.start();
    const { token, id } = await this.chatApi.fetchUserTokenAndId({ ...player, mode: ChatChannelMode.Stream });
    const user = { id, name: player.name, image: avatarURL || '' };
    // An attempt that was given up must have settled before the next begins.
    const connecting = this.connecting.then(async () => {
      if (run.isStale) return;
      await this.chatClient.connectUser(user, token);
      if (run.isStale && !this.isConnected) return this.chatClient.disconnectUser();
      this.isConnected = true;
      console.debug('[CT] LiveChatApi connected', user);
    });
    this.connecting = connecting.catch(() => undefined);
    await connecting;
  }

  giveUpConnecting() {
    this.attempt.cancel();
  }

  /** Waits for no answer, so that the next room's connection never meets this one's end. */
  async disconnect() {
    console.debug('[CT] LiveChatApi disconnect');
    this.giveUpConnecting();
    this.exitChannel();
    this.chatClient.disconnectUser();
    this.isConnected = false;
  }

  async enterChannel(channelId: string) {
    if (!channelId) return console.error('[CT][LiveChatApi] enterChannel: channelId is empty');
    if (this.chatChannel?.id === channelId)
      return console.warn('[CT][LiveChatApi] enterChannel: already in channel');
    this.exitChannel();
    if (this.isConnected) this.chatChannel = this.chatClient.channel('livestream', channelId);
  }

  exitChannel() {
    console.debug('[CT] LiveChatApi exitChannel');
    // A connection that doesn't answer watches nothing either.
    this.chatChannel?.stopWatching().catch(() => undefined);
    this.chatChannel = undefined;
  }
}
