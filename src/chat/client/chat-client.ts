/*
 * Stands between the service's connection and the channel objects. Requests leave through ask;
 * events enter through receive, which updates the client, then the channel concerned, and then
 * tells the listeners. When the connection returns, the watched channels are watched again before
 * the listeners hear "connection.recovered".
 */
import { makeObservable, observable, observableRef, runInAction } from 'mobx';
import type {
  ChannelQuery,
  ChatEvent,
  ChatEventType,
  ChatUser,
  OwnUser,
} from '../../../contracts/hosted-chat';
import { groupChatApiKey } from '../../config/environments';
import { platform } from '../../platform/platform';
import { type ChatConnection, ChatFailure, type ChatPort } from '../../platform/ports/chat-port';
import { Channel } from './channel';

export const CHAT_PATIENCE = 6000;

/** One connection to the hosted chat service, with the channels that it knows. */
export class ChatClient {
  /** Set while a user is connected. */
  user: OwnUser | undefined = undefined;
  isOnline = false;
  /** Resolves when every message on its way has its answer. */
  sends: Promise<unknown> = Promise.resolve();
  private connection: ChatConnection | undefined;
  private readonly channels = new Map<string, Channel>();
  private readonly listeners = new Set<(event: ChatEvent) => void>();

  constructor(private readonly port: ChatPort | undefined = platform.connectChat) {
    makeObservable(this, { user: observableRef, isOnline: observable });
  }

  async connectUser(user: ChatUser, token: string, renewToken?: () => Promise<string>) {
    // Repeating the call for the connected user changes nothing; another user first ends the
    // present connection.
    if (this.user?.id === user.id) return;
    this.disconnectUser();
    if (!this.port) throw new ChatFailure(0);
    const onEvent = (event: ChatEvent) => this.receive(event);
    // The user isn't set here but in receive, once an event brings "me".
    this.connection = await this.port({
      apiKey: groupChatApiKey,
      user,
      token,
      renewToken,
      timeout: CHAT_PATIENCE,
      onEvent,
    });
  }

  disconnectUser() {
    this.connection?.close();
    this.connection = undefined;
    this.channels.clear();
    this.user = undefined;
  }

  /**
   * Without a connection this rejects instead of throwing, so callers handle it like any failed
   * request. ChannelSession keeps a send that failed with status 0 for a repetition under the same
   * id.
   */
  readonly ask: ChatConnection['ask'] = (name, request) =>
    this.connection?.ask(name, request) ?? Promise.reject(new ChatFailure(0));

  /** The one object for a channel; asks nothing. */
  channel(type: string, id: string) {
    const cid = `${type}:${id}`;
    const channel = this.channels.get(cid) ?? new Channel(this, type, id);
    this.channels.set(cid, channel);
    return channel;
  }

  async queryChannels(query: ChannelQuery) {
    const { channels } = await this.ask('queryChannels', query);
    return channels.map(snapshot => {
      const channel = this.channel(snapshot.channel.type, snapshot.channel.id);
      channel.take(snapshot);
      // A query without a watch must not clear the mark of a channel that is watched already.
      channel.isWatched ||= Boolean(query.options?.watch);
      return channel;
    });
  }

  /** Returns the remover. */
  on(types: readonly ChatEventType[], listener: (event: ChatEvent) => void) {
    // Each call wraps the listener anew, so a remover takes away just its own registration.
    const filtered = (event: ChatEvent) => types.includes(event.type) && listener(event);
    this.listeners.add(filtered);
    return () => void this.listeners.delete(filtered);
  }

  private receive(event: ChatEvent) {
    runInAction(() => {
      // Must come before "me" is stored: if the first "connection.ok" brings the user, there is
      // none yet at this point, and no recovery starts.
      if (event.type === 'connection.ok' && this.user) this.recover();
      if (event.type === 'connection.ok') this.isOnline = true;
      if (event.type === 'connection.changed') this.isOnline = Boolean(event.online);
      if (event.me) this.user = event.me;
      this.channels.get(event.cid ?? '')?.receive(event);
      // The copy keeps this round fixed while listeners add or remove others.
      for (const listener of [...this.listeners]) listener(event);
    });
  }

  /** The service forgets what a broken connection watched. */
  recover() {
    const watched = [...this.channels.values()].filter(channel => channel.isWatched);
    // One channel whose watch fails must not keep the rest from being told, so this waits for all
    // to settle.
    void Promise.allSettled(watched.map(channel => channel.watch())).then(() =>
      this.receive({ type: 'connection.recovered' }),
    );
  }
}
