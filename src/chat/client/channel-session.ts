import { action, makeObservable, observableRef } from 'mobx';
import type { ChatEvent, ChatMessage, ChatUser, NewMessage } from '../../../contracts/hosted-chat';
import { Scope } from '../../core/scope';
import type { ChatFailure } from '../../platform/ports/chat-port';
import type { ChatStore } from '../api/chat-store';
import { ChannelCapabilities } from '../api/tables';
import { getCodeTextFromMessage, isCommandSuccessful } from '../api/utilities';
import type { Channel } from './channel';
import { type Message, MessageWindow } from './message-window';

const GROUP = { most: 500, hasHistory: true };
const LIVE = { most: 200, hasHistory: false };
const NOTICE_MS = 5000;
const TYPING_MS = 7000;
const MARK_READ_MS = 1000;
const WATCH_AGAIN_MS = 3000;
const LIVE_BATCH_MS = 300;
/** From the touch to the painted answer, on a slow phone. */
const TAP_MS = 250;
const MOST_POSTPONED = 2;

export interface Notice {
  id: number;
  text: string;
  type: 'success' | 'error';
  /** What else can be done about it, as a button. */
  action?: { label: string; run(): void };
}

export interface Draft extends Pick<NewMessage, 'text' | 'parent_id' | 'attachments'> {
  mentioned: ChatUser[];
  quoted?: ChatMessage;
}

interface UnansweredSend extends Draft {
  id: string;
  content: string;
}

/** What a composer writes: an answer in this message's thread, this message's correction, or a new message. */
export interface ComposerPlace {
  parentId?: string;
  edited?: ChatMessage;
}

/** A channel while it is open: its messages, thread, notices, and the message that the user is busy with. */
export class ChannelSession {
  readonly list: MessageWindow;
  thread: MessageWindow | undefined = undefined;
  notices: Notice[] = [];
  typing: ChatUser[] = [];
  /** The newest message that somebody else has written since the channel was opened, for screen readers. */
  heard: ChatMessage | undefined = undefined;
  /** Menu and edit dialog belong here, because a virtual list drops their row. */
  menuMessage: ChatMessage | undefined = undefined;
  editedMessage: ChatMessage | undefined = undefined;
  /** The times between which messages were unread at the opening. */
  unread: { after: string; until: string } | undefined = undefined;
  private readonly scope = new Scope();
  private readonly typingEnds = new Map<string, () => void>();
  /** A room's message events that wait to be shown together; none while the chat is quiet. */
  private batch: ChatEvent[] | undefined;
  private lastTap = Number.NEGATIVE_INFINITY;
  private isMarkingRead = false;
  private noticeCount = 0;

  constructor(
    readonly channel: Channel,
    readonly store: ChatStore,
    private readonly showMessageDialog?: (text: string) => Promise<unknown>,
  ) {
    this.list = this.createWindow();
    makeObservable(this, {
      thread: observableRef,
      notices: observableRef,
      typing: observableRef,
      heard: observableRef,
      menuMessage: observableRef,
      editedMessage: observableRef,
      unread: observableRef,
      apply: action,
      closeThread: action,
    });
  }

  get client() {
    return this.channel.client;
  }

  get isLive() {
    return this.channel.type === 'livestream';
  }

  isOwn(message: ChatMessage) {
    return message.user !== undefined && message.user.id === this.client.user?.id;
  }

  /** A send without an answer may still arrive, also after a reload: its repetition takes the same id. */
  private get unanswered() {
    return this.store.getUnsentList<UnansweredSend>(`${this.channel.id}/unanswered`);
  }

  private set unanswered(sends: UnansweredSend[]) {
    this.store.setUnsentList(`${this.channel.id}/unanswered`, sends);
  }

  /** Returns what ends the session. */
  start() {
    const { channel, scope } = this;
    scope.add(
      channel.on(['message.new', 'message.updated', 'message.deleted'], event =>
        this.isLive ? this.addToBatch(event) : this.onMessage(event),
      ),
    );
    scope.add(
      channel.on(['typing.start', 'typing.stop'], ({ type, user }) =>
        this.setTyping(user, type === 'typing.start'),
      ),
    );
    scope.add(channel.on(['channel.truncated'], () => void this.list.jumpToLatestMessage()));
    scope.add(this.client.on(['connection.recovered'], () => this.refresh()));
    const onTap = () => {
      this.lastTap = performance.now();
    };
    if (this.isLive) scope.listen(window, 'pointerdown', onTap, { capture: true, passive: true });
    void this.watch();
    void this.list.jumpToLatestMessage();
    return () => scope.end();
  }

  addNotification(text: string, type: Notice['type'], action?: Notice['action']) {
    const notice = { id: this.noticeCount++, text, type, action };
    this.notices = [...this.notices, notice];
    this.scope.after(NOTICE_MS, () => {
      this.notices = this.notices.filter(other => other !== notice);
    });
  }

  openThread(parent: ChatMessage) {
    if (this.channel.data.replies === false) return;
    // It would be read again when the thread closes.
    this.heard = undefined;
    this.thread = this.createWindow(parent);
    if (parent.reply_count) void this.thread.jumpToLatestMessage();
  }

  closeThread() {
    this.thread = undefined;
  }

  /** A reply is shown in its thread, which opens over the page around its parent. */
  async jumpToMessage(id: string, parentId?: string) {
    if (!parentId) return this.list.jumpToMessage(id);
    // A deleted parent is in no list, but its thread still stands.
    await this.list.jumpToMessage(parentId).catch(() => undefined);
    const query = { cid: this.channel.cid, parent_id: parentId, limit: 0 };
    const parent = this.list.find(parentId) ?? (await this.client.ask('queryMessages', query)).parent;
    if (parent) this.openThread(parent);
    await this.thread?.jumpToMessage(id);
  }

  /** The key of a composer's unsent text in the store. */
  draftKey({ parentId, edited }: ComposerPlace) {
    const { id } = this.channel;
    if (edited) return `${id}/edit/${edited.id}`;
    return parentId ? `${id}/${parentId}` : id;
  }

  /** Shows the message at once. Resolves with whether it was taken; if not, its text returns to its composer. */
  async doSendMessageRequest({ mentioned, quoted, ...draft }: Draft) {
    const { client, channel } = this;
    const content = JSON.stringify([draft, quoted?.id]);
    const id = this.unanswered.find(send => send.content === content)?.id ?? crypto.randomUUID();
    // The whole text goes now, also what has come back from other sends.
    this.forgetUnanswered(send => send.parent_id === draft.parent_id);
    const list = draft.parent_id ? this.thread : this.list;
    const own: Message = {
      ...draft,
      id,
      cid: channel.cid,
      type: 'regular',
      status: 'sending',
      user: client.user,
      created_at: new Date().toISOString(),
      quoted_message: quoted,
      mentioned_users: mentioned,
    };
    if (!list?.find(id)) list?.addPending(own);
    const giveUp = () => {
      this.unanswered = [...this.unanswered, { ...draft, mentioned, quoted, id, content }];
      this.takeBack(draft, mentioned, quoted);
    };
    window.addEventListener('pagehide', giveUp, { once: true });
    const sent = {
      ...draft,
      id,
      quoted_message_id: quoted?.id,
      mentioned_users: mentioned.map(user => user.id),
    };
    const sending = client.ask('sendMessage', { cid: channel.cid, message: sent }).then(
      ({ message }): Message => message,
      (error: ChatFailure): Message => ({ ...own, user: client.user, status: 'failed', error }),
    );
    client.sends = Promise.all([client.sends, sending]);
    const answer = await sending;
    window.removeEventListener('pagehide', giveUp);
    list?.dropPending(id);
    // The channel's event may have confirmed a message whose answer was lost.
    const confirmed = list?.find(id);
    if (confirmed || (answer.type !== 'error' && !answer.error)) {
      if (!confirmed) this.apply(answer, true);
      this.startCooldown();
      return true;
    }
    this.tellFailure(answer);
    if (isCommandSuccessful(answer.code)) return true;
    if (answer.error?.status === 0) giveUp();
    // With a quoted message that was deleted meanwhile, the text would be refused each time.
    else this.takeBack(draft, mentioned, answer.error?.status === 404 ? undefined : quoted);
    return false;
  }

  /** In the app's dialog, which also reaches somebody who has left the channel, or else as a notice of the list. */
  private tellFailure(failure: Message) {
    const text = getCodeTextFromMessage(failure, this.store.chatConfig?.codeMessages) ?? '';
    if (this.showMessageDialog) void this.showMessageDialog(text);
    else this.addNotification(text, isCommandSuccessful(failure.code) ? 'success' : 'error');
  }

  /** Puts an unsent text before what was typed since. */
  private takeBack(
    { text, parent_id }: Pick<Draft, 'text' | 'parent_id'>,
    mentioned: ChatUser[],
    quoted?: ChatMessage,
  ) {
    const place = { parentId: parent_id };
    const key = this.draftKey(place);
    const texts = [text, this.store.getEditMessageTextByChannel(key)];
    this.store.setEditMessageTextByChannel(key, texts.filter(Boolean).join('\n'));
    this.setPicked(place, [...this.getPicked(place), ...mentioned]);
    this.setQuoted(parent_id, this.getQuoted(parent_id) ?? quoted);
  }

  /** The message that the unsent text of the channel, or of a thread, answers. */
  getQuoted(parentId?: string) {
    return this.store.getUnsentList<ChatMessage>(`${this.draftKey({ parentId })}/quoted`)[0];
  }

  setQuoted(parentId: string | undefined, message?: ChatMessage) {
    this.store.setUnsentList(`${this.draftKey({ parentId })}/quoted`, message ? [message] : []);
  }

  /** The people whom a composer's unsent text can mention. */
  getPicked(place: ComposerPlace) {
    return this.store.getUnsentList<ChatUser>(`${this.draftKey(place)}/picked`);
  }

  setPicked(place: ComposerPlace, users: ChatUser[]) {
    const unique = new Map(users.map(user => [user.id, user]));
    this.store.setUnsentList(`${this.draftKey(place)}/picked`, [...unique.values()]);
  }

  /** The sends of a composer that were given up for lost, and whose messages have come after all. */
  lateArrivals(parentId?: string) {
    const list = parentId ? this.thread : this.list;
    return this.unanswered.filter(send => send.parent_id === parentId && list?.find(send.id));
  }

  forgetUnanswered(isMeant: (send: UnansweredSend) => boolean) {
    this.unanswered = this.unanswered.filter(send => !isMeant(send));
  }

  /** Brings every copy of a message up to date. */
  apply(message: ChatMessage, isNew = false) {
    this.list.apply(message, isNew);
    this.thread?.apply(message, isNew);
    const current = message.deleted_at ? undefined : message;
    for (const field of ['heard', 'menuMessage', 'editedMessage'] as const)
      if (this[field]?.id === message.id) this[field] = current;
    if (!isNew && this.getQuoted(message.parent_id)?.id === message.id)
      this.setQuoted(message.parent_id, current);
  }

  private createWindow(parent?: ChatMessage) {
    const { cid } = this.channel;
    return new MessageWindow(
      query => this.client.ask('queryMessages', { cid, ...query }),
      this.isLive ? LIVE : GROUP,
      parent,
    );
  }

  /** Without the watch nothing would arrive and nothing be allowed, so it is tried until it holds. */
  private async watch(isRepeated = false) {
    const { channel } = this;
    try {
      await channel.watch();
    } catch (error) {
      if ((error as ChatFailure).status !== 404)
        this.scope.after(WATCH_AGAIN_MS, () => void this.watch(true));
      return;
    }
    const after = channel.read.find(({ user }) => user.id === this.client.user?.id)?.last_read;
    const until = channel.lastMessage?.created_at;
    if (channel.unreadCount > 0 && after && until) this.unread = { after, until };
    if (isRepeated) this.refresh();
    this.markRead();
  }

  private refresh() {
    void this.catchUp(this.list);
    if (this.thread) void this.catchUp(this.thread);
    this.markReadSoon();
  }

  /** Of all that came while the connection was away, the newest message is heard. */
  private async catchUp(list: MessageWindow) {
    const last = list.loaded.at(-1);
    await list.refresh();
    const newest = list.loaded.at(-1);
    const isNew = last && newest && newest.created_at > last.created_at && !list.hasMoreNewer;
    if (isNew && !this.isOwn(newest)) this.heard = newest;
  }

  /** A busy room redraws its chat a few times a second, not for every line: the story needs the time. */
  private addToBatch(event: ChatEvent) {
    if (!this.batch) return this.showBatch([event]);
    this.batch.push(event);
    // The answer to the user's own send shows it at once, and it must not overtake the lines before it.
    if (this.list.pending.some(({ id }) => id === event.message?.id))
      for (const one of this.batch.splice(0)) this.onMessage(one);
  }

  private showBatch(events: ChatEvent[] = []) {
    this.batch = events.length > 0 ? [] : undefined;
    if (this.batch) this.showBatchSoon();
    for (const event of events) this.onMessage(event);
  }

  /** The answer to a tap comes first, but a reader who taps without a pause sees the chat go on, too. */
  private showBatchSoon(postponed = 0) {
    this.scope.after(LIVE_BATCH_MS, () => {
      const isTapping = performance.now() - this.lastTap < TAP_MS;
      if (isTapping && postponed < MOST_POSTPONED) this.showBatchSoon(postponed + 1);
      else this.showBatch(this.batch);
    });
  }

  private onMessage({ type, message }: ChatEvent) {
    if (!message) return;
    this.apply(message, type === 'message.new');
    if (type !== 'message.new') return;
    if (!this.isOwn(message)) this.heard = message;
    this.setTyping(message.user, false);
    this.markReadSoon();
  }

  private markRead() {
    const { channel } = this;
    if (this.scope.isEnded || !channel.can(ChannelCapabilities.ReadEvents)) return;
    this.client.ask('markRead', { cid: channel.cid }).catch(() => undefined);
  }

  private markReadSoon() {
    if (this.isMarkingRead || this.isLive) return;
    this.isMarkingRead = true;
    this.scope.after(MARK_READ_MS, () => {
      this.isMarkingRead = false;
      this.markRead();
    });
  }

  private startCooldown() {
    const { channel } = this;
    if (channel.data.cooldown && !channel.can(ChannelCapabilities.SkipSlowMode))
      channel.cooldownEnd = Date.now() + channel.data.cooldown * 1000;
  }

  /** Somebody who closes their app sends no "typing.stop". */
  private setTyping(user: ChatUser | undefined, isTyping: boolean) {
    if (!user || user.id === this.client.user?.id) return;
    this.typingEnds.get(user.id)?.();
    const wasTyping = this.typingEnds.delete(user.id);
    if (isTyping)
      this.typingEnds.set(
        user.id,
        this.scope.after(TYPING_MS, () => this.setTyping(user, false)),
      );
    if (isTyping !== wasTyping)
      this.typing = isTyping ? [...this.typing, user] : this.typing.filter(({ id }) => id !== user.id);
  }
}
