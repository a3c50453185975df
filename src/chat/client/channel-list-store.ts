/*
 * Loads the channels of a query page by page and keeps the list in step with events from the
 * client. `start` subscribes and loads the first page; later loads either replace the list or
 * extend it. Only the newest load may write its result, which `latest` ensures.
 */
import { makeAutoObservable, runInAction } from 'mobx';
import type { ChannelQuery } from '../../../contracts/hosted-chat';
import { Latest } from '../../core/latest';
import { Scope } from '../../core/scope';
import { CHANNELS_A_PAGE } from '../api/channel-groups';
import { splitMessageCid } from '../api/utilities';
import type { Channel } from './channel';
import type { ChatClient } from './chat-client';

const positionOf = ({ data }: Channel) => data.channel_list_position ?? 0;

/** The channels that a query finds, kept current by the service's events. A new message moves no channel. */
export class ChannelListStore {
  status: 'loading' | 'ready' | 'failed' = 'loading';
  hasMore = false;
  private found: Channel[] = [];
  private readonly latest = new Latest();

  constructor(
    private readonly client: ChatClient,
    private readonly query: ChannelQuery,
  ) {
    // With `deep: false` only the assignment of `found` is observed, so the array must be
    // replaced, never changed in place.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get channels() {
    // Copied because `sort` works in place. Channels without a position count as 0, and equal
    // positions keep the order they were found in.
    return [...this.found].sort((one, other) => positionOf(one) - positionOf(other));
  }

  /** Returns what stops it. */
  start() {
    const { client } = this;
    const scope = new Scope();
    scope.add(() => this.latest.cancel());
    scope.add(
      client.on(
        ['message.new', 'notification.message_new', 'notification.added_to_channel', 'channel.visible'],
        ({ cid }) => void this.add(cid),
      ),
    );
    scope.add(
      client.on(['notification.removed_from_channel', 'channel.deleted', 'channel.hidden'], ({ cid }) => {
        this.found = this.found.filter(channel => channel.cid !== cid);
      }),
    );
    scope.add(client.on(['connection.recovered'], () => void this.load()));
    void this.load();
    return () => scope.end();
  }

  loadMore() {
    return this.load(this.found);
  }

  /**
   * Without an argument this starts over and replaces the list; with the 30 channels already found
   * it asks from offset 30 and appends. From `ready`, the old list stays visible meanwhile.
   */
  async load(before: Channel[] = []) {
    const { query } = this;
    const run = this.latest.start();
    if (this.status === 'failed') this.status = 'loading';
    const options = { ...query.options, offset: before.length };
    const page = await this.client.queryChannels({ ...query, options }).catch(() => undefined);
    if (run.isStale) return;
    runInAction(() => {
      this.status = page ? 'ready' : 'failed';
      if (!page) return;
      this.found = [...new Set([...before, ...page])];
      // A full page suggests more: with a limit of 30, 30 results give `true` and 29 give `false`.
      this.hasMore = page.length >= (query.options?.limit ?? CHANNELS_A_PAGE);
    });
  }

  private async add(cid: string | undefined) {
    if (this.found.some(channel => channel.cid === cid)) return;
    // The query's own filters still apply, so an event from a channel outside the query adds
    // nothing.
    const filters = { $and: [this.query.filters, { id: splitMessageCid(cid).channelId ?? '' }] };
    const added = await this.client.queryChannels({ ...this.query, filters }).catch(() => []);
    this.found = [...new Set([...this.found, ...added])];
  }
}
