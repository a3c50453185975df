/*
 * Fetches a token, connects the user and renders the live chat into a container that the caller
 * supplies. The client and the store belong to the instance, so connection, channel and store
 * contents carry over from one `mount` to the next. `connect` runs attempts one after another,
 * `enterChannel` records the channel that a later `mount` falls back on, and `disconnect` leaves
 * that channel before it closes the connection.
 */
import type { User } from '../../account/player/user';
import type { Run } from '../../core/latest';
import { mountRoot } from '../../package/mount';
import { chatApi } from '../api/chat-api';
import { ChatStore } from '../api/chat-store';
import { chatUserOf } from '../api/chat-user';
import { ChatChannelMode } from '../api/tables';
import { LiveChatSystem } from '../channels/live-chat-system';
import type { Channel } from '../client/channel';
import { ChatClient } from '../client/chat-client';
import { ChatProviders } from '../hooks/chat-providers';
import type { ChatCallbacks } from '../hooks/contexts';

export interface LiveChatMountOptions {
  container: HTMLElement;
  /** The room's channel unless given. */
  showChannelById?: string;
  showMessageById?: string;
  callbacks: ChatCallbacks;
}

/** The room's chat behind `LiveChatManager`: one connection and one store, shown in one place at a time. */
export class LiveChat {
  readonly client = new ChatClient();
  readonly store = new ChatStore();
  channel: Channel | undefined;
  private lastAttempt: Promise<unknown> = Promise.resolve();
  unmount = () => {};

  async connect(user: User, attempt: Run) {
    // The picture is kept out of the token request and goes to `connectUser` alone.
    const { avatarURL: image, ...player } = chatUserOf(user);
    const fetchToken = () => chatApi.fetchUserTokenAndId({ ...player, mode: ChatChannelMode.Stream });
    const renewToken = async () => (await fetchToken()).token;
    const { token, id } = await fetchToken();
    // Tokens are fetched outside the queue; only the connecting itself waits for the previous
    // attempt. Staleness is checked twice: before connecting, as the wait may have been long, and
    // afterwards, to close a connection nobody wants any more.
    const connecting = this.lastAttempt.then(async () => {
      if (attempt.isStale) return;
      await this.client.connectUser({ id, name: player.name, image }, token, renewToken);
      if (attempt.isStale) this.client.disconnectUser();
    });
    // An attempt that was given up must have settled before the next begins.
    this.lastAttempt = connecting.catch(() => undefined);
    await connecting;
  }

  disconnect() {
    this.leaveChannel();
    this.store.clearMessageToShow();
    this.client.disconnectUser();
  }

  enterChannel(id: string) {
    // Entering the same id again keeps the channel watched; only a different id stops the old one.
    if (this.channel?.id !== id) this.leaveChannel();
    this.channel = this.client.channel('livestream', id);
    this.store.set({ channelToShow: { id, type: this.channel.type } });
  }

  mount({ container, callbacks, showMessageById, showChannelById }: LiveChatMountOptions) {
    // Clears the previous place first; before the first mount this is the empty function.
    this.unmount();
    this.unmount = mountRoot(
      container,
      <ChatProviders store={this.store} callbacks={callbacks}>
        <LiveChatSystem
          chatClient={this.client}
          showMessageById={showMessageById}
          showChannelById={showChannelById ?? this.channel?.id}
        />
      </ChatProviders>,
    ).unmount;
  }

  private leaveChannel() {
    // A connection that doesn't answer watches nothing either.
    this.channel?.stopWatching().catch(() => undefined);
    this.channel = undefined;
  }
}
