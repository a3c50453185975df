/*
 * Holds the state of one channel and keeps it in step with the service. A snapshot, from a watch
 * or from the client's query, replaces that state through take, and later events adjust it through
 * receive. The client calls receive before it tells its listeners, so whoever subscribed with on
 * already finds the channel updated.
 */
import { action, makeObservable, observableRef } from 'mobx';
import type {
  Capability,
  ChannelData,
  ChannelMember,
  ChannelSnapshot,
  ChatEvent,
  ChatEventType,
  ChatMessage,
  ReadState,
} from '../../../contracts/hosted-chat';
import type { ChatClient } from './chat-client';

const READERS_KEPT = 50;

/** What is known of a channel apart from its messages. */
export class Channel {
  readonly cid: string;
  data: ChannelData;
  capabilities: Capability[] = [];
  read: ReadState[] = [];
  members: ChannelMember[] = [];
  lastMessage: ChatMessage | undefined;
  /** As the hosted service counts; the badges come from our own server. */
  unreadCount = 0;
  /** When slow mode lets the user write again. */
  cooldownEnd = 0;
  isWatched = false;

  constructor(
    readonly client: ChatClient,
    readonly type: string,
    readonly id: string,
  ) {
    this.cid = `${type}:${id}`;
    this.data = { type, id, created_at: '' };
    makeObservable(this, {
      data: observableRef,
      capabilities: observableRef,
      read: observableRef,
      cooldownEnd: observableRef,
      take: action,
    });
  }

  /** A channel of two without a name or picture shows the other member's. */
  get display() {
    const { members, client, data } = this;
    // In a channel of three or more nobody stands for the rest, so without a name the title is
    // empty.
    const other = members.length === 2 ? members.find(({ user }) => user.id !== client.user?.id) : undefined;
    return { title: data.name || other?.user.name || '', image: data.image || other?.user.image };
  }

  can(capability: Capability) {
    return this.capabilities.includes(capability);
  }

  take(snapshot: ChannelSnapshot) {
    this.data = snapshot.channel;
    this.capabilities = snapshot.own_capabilities;
    this.members = snapshot.members ?? [];
    this.read = snapshot.read;
    this.lastMessage = snapshot.last_message;
    this.unreadCount = snapshot.unread_count;
    // A remainder of 30 seconds becomes the moment 30000 ms from now; 0 stays 0.
    this.cooldownEnd = snapshot.cooldown_remaining && Date.now() + snapshot.cooldown_remaining * 1000;
  }

  async watch() {
    // Set before the answer, so that the client's recovery repeats this watch even when the
    // request fails.
    this.isWatched = true;
    this.take(await this.client.ask('watch', { cid: this.cid }));
  }

  async stopWatching() {
    this.isWatched = false;
    await this.client.ask('stopWatching', { cid: this.cid });
  }

  /** Returns the remover. */
  on(types: readonly ChatEventType[], listener: (event: ChatEvent) => void) {
    return this.client.on(types, event => event.cid === this.cid && listener(event));
  }

  receive({ type, message, user, channel, created_at }: ChatEvent) {
    const ownId = this.client.user?.id;
    if (channel) this.data = channel;
    // A reply in a thread neither becomes the last message nor counts as unread. The user's own
    // message becomes the last one but isn't counted.
    if (type === 'message.new' && message && !message.parent_id) {
      this.lastMessage = message;
      if (message.user?.id !== ownId) this.unreadCount++;
    }
    if (type === 'message.read' && user && created_at) {
      // Each reader keeps one entry, and the latest moves to the front, so the cut drops those who
      // have gone longest without a new event.
      const others = this.read.filter(state => state.user.id !== user.id);
      this.read = [{ user, last_read: created_at }, ...others].slice(0, READERS_KEPT);
      if (user.id === ownId) this.unreadCount = 0;
    }
  }
}
