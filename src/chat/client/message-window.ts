import { action, makeAutoObservable } from 'mobx';
import type { ChatMessage, MessagePage, PageQuery } from '../../../contracts/hosted-chat';
import { Latest } from '../../core/latest';

/** A message with what only its sender knows. */
export interface Message extends ChatMessage {
  status?: 'sending' | 'failed';
  error?: { status?: number; reason?: string };
}

export interface Keeping {
  most: number;
  /** False: what leaves the window is gone. */
  hasHistory: boolean;
}

const PAGE_SIZE = 100;

/** A bounded stretch of a channel's or a thread's messages, which can be moved both ways. */
export class MessageWindow {
  hasMore = false;
  hasMoreNewer = false;
  isLoading = false;
  /** Repeats the load that failed. */
  retry: (() => void) | undefined = undefined;
  /** Where the list should scroll: to a message, or to its end. Each wish is a new object. */
  target: { id?: string } = {};
  /** The head of a thread. */
  parent: ChatMessage | undefined;
  loaded: Message[] = [];
  /** The user's own, until the service has answered. */
  pending: Message[] = [];
  private readonly latest = new Latest();
  private running: Promise<unknown> = Promise.resolve();
  /** What arrived while a page was on its way; the page may be older. */
  private meanwhile: [ChatMessage, boolean][] = [];

  constructor(
    private readonly fetchPage: (query: PageQuery) => Promise<MessagePage>,
    private readonly keeping: Keeping,
    parent?: ChatMessage,
  ) {
    this.parent = parent;
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get messages() {
    return [...this.loaded, ...this.pending];
  }

  find(id: string) {
    return this.loaded.find(message => message.id === id);
  }

  jumpToLatestMessage() {
    return this.load({}, page => this.replace(page, {}));
  }

  /** Loads the page around the message when it isn't here. */
  async jumpToMessage(id: string) {
    await this.running;
    if (this.find(id)) this.target = { id };
    else await this.load({ id_around: id }, page => this.replace(page, { id }));
    if (!this.find(id)) throw new Error(`The message ${id} is not in the list`);
  }

  loadMore() {
    if (!this.hasMore || this.isLoading || this.retry) return;
    void this.load({ id_lt: this.loaded[0]?.id }, page => {
      const all = [...page.messages, ...this.loaded];
      this.hasMore = page.hasOlder;
      this.hasMoreNewer ||= all.length > this.keeping.most;
      this.loaded = all.slice(0, this.keeping.most);
    });
  }

  loadMoreNewer() {
    if (!this.hasMoreNewer || this.isLoading || this.retry) return;
    void this.load({ id_gt: this.loaded.at(-1)?.id }, page => {
      this.hasMoreNewer = page.hasNewer;
      this.keepNewest([...this.loaded, ...page.messages]);
    });
  }

  /** Reads the same stretch again, with what was written, edited and deleted since. */
  refresh() {
    // Whoever reads far back keeps their place: what is newer waits.
    const growth = this.hasMoreNewer ? 0 : PAGE_SIZE;
    const query = { id_gte: this.loaded[0]?.id, limit: this.loaded.length + growth };
    return this.load(query, page => this.replace(page, this.target));
  }

  addPending(message: Message) {
    this.pending = [...this.pending, message];
    this.target = {};
    if (this.hasMoreNewer) void this.jumpToLatestMessage();
  }

  dropPending(id: string) {
    if (this.pending.some(message => message.id === id))
      this.pending = this.pending.filter(message => message.id !== id);
  }

  /** Takes a new, changed or deleted message of the channel, whichever list it belongs to. */
  apply(message: ChatMessage, isNew = false) {
    const { id } = message;
    if (this.isLoading) this.meanwhile.push([message, isNew]);
    if (this.parent?.id === id) this.parent = message;
    this.dropPending(id);
    const updated = this.loaded.flatMap(one => {
      if (one.id === id) return message.deleted_at ? [] : message;
      return one.quoted_message?.id === id ? { ...one, quoted_message: message } : one;
    });
    const belongsAtEnd =
      isNew && !message.deleted_at && message.parent_id === this.parent?.id && !this.hasMoreNewer;
    this.keepNewest(belongsAtEnd && !this.find(id) ? [...updated, message] : updated);
  }

  private keepNewest(all: Message[]) {
    this.hasMore ||= all.length > this.keeping.most && this.keeping.hasHistory;
    this.loaded = all.slice(-this.keeping.most);
  }

  private replace(page: MessagePage, target: MessageWindow['target']) {
    this.hasMore = page.hasOlder;
    this.hasMoreNewer = page.hasNewer;
    this.keepNewest(page.messages);
    this.target = target;
  }

  private load(query: Partial<PageQuery>, take: (page: MessagePage) => void): Promise<void> {
    const run = this.latest.start();
    this.isLoading = true;
    this.retry = undefined;
    const settle = (page?: MessagePage) => {
      if (run.isStale) return;
      this.isLoading = false;
      const missed = this.meanwhile.splice(0);
      if (!page) {
        this.retry = () => void this.load(query, take);
        return;
      }
      this.parent = page.parent ?? this.parent;
      take(page);
      for (const { id } of page.messages) this.dropPending(id);
      for (const [message, isNew] of missed) this.apply(message, isNew);
    };
    const loading = this.fetchPage({ limit: PAGE_SIZE, parent_id: this.parent?.id, ...query })
      .catch(() => undefined)
      .then(action(settle));
    this.running = loading;
    return loading;
  }
}
