/*
 * Keeps the state behind a text area: the draft, the suggestions at the caret and the pictures
 * that go along. Typing comes in through handleChange, which stores the draft, tells the channel
 * about the typing and looks for a trigger before the caret; what is found waits in the
 * suggestions until pick puts one into the text. handleSubmit hands text, pictures, mentions and
 * quote to the session and empties the draft without waiting for the answer. Draft, picked users
 * and quote live in the session and its store, not here.
 */
import { makeAutoObservable } from 'mobx';
import type { ChatUser } from '../../../contracts/hosted-chat';
import { Latest } from '../../core/latest';
import { ChannelCapabilities } from '../api/tables';
import { nameOf } from '../api/utilities';
import type { ChannelSession, ComposerPlace } from '../client/channel-session';
import { type Emoji, loadEmojis, searchEmojis } from './emoji-data';
import { Uploads } from './uploads';

export type Suggestion = { user: ChatUser } | { emoji: Emoji } | { command: string };

const COMMANDS = ['mute', 'unmute'];
const MOST_SUGGESTIONS = 8;
/**
 * While typing goes on, the channel hears of it at most once in this time.
 */
const TYPING_EVERY_MS = 3000;
/** "@" or ":" at a word's start, or "/" at the text's, up to the caret. */
const TRIGGER = /(?<=^|\s)(?:@[^\s@]{0,40}|:[a-z\d_]{2,})$|^\/[a-z]*$/i;

export function textOfSuggestion(item: Suggestion) {
  if ('user' in item) return `@${nameOf(item.user)}`;
  return 'emoji' in item ? item.emoji.native : `/${item.command}`;
}

/** What is being written under a channel, under a thread, or in place of a message. */
export class ComposerStore {
  suggestions: Suggestion[] = [];
  selected = 0;
  readonly uploads: Uploads;
  /** The text area, once it is drawn. */
  field: HTMLTextAreaElement | null = null;
  /**
   * The stretch of the text that a picked suggestion replaces, from the sign up to the caret.
   */
  private trigger = { start: 0, end: 0 };
  private readonly search = new Latest();
  /**
   * When typing was last told; 0 means that there is nothing to take back.
   */
  private typedAt = 0;

  constructor(
    readonly session: ChannelSession,
    readonly place: ComposerPlace = {},
  ) {
    // A draft kept from an earlier edit wins over the message's own text.
    if (!this.text && place.edited) {
      this.text = place.edited.text ?? '';
      session.setPicked(place, place.edited.mentioned_users ?? []);
    }
    this.uploads = new Uploads(session, `${session.draftKey(place)}/pictures`);
    // With deep off, a list counts as changed when it is replaced, not when it is mutated, hence
    // the new arrays.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  /** Outlives the composer: the chat's store keeps it on the device until it is sent or discarded. */
  get text() {
    return this.session.store.getEditMessageTextByChannel(this.session.draftKey(this.place));
  }

  set text(text: string) {
    this.session.store.setEditMessageTextByChannel(this.session.draftKey(this.place), text);
  }

  /** A reply is quoted in its thread, any other message in the channel. */
  get quoted() {
    return this.place.edited ? undefined : this.session.getQuoted(this.place.parentId);
  }

  get canSend() {
    // Blank text doesn't count, pictures alone do. A running upload holds the message back, so
    // handleSubmit finds an address on each picture.
    return !this.uploads.isBusy && (this.text.trim() !== '' || this.uploads.items.length > 0);
  }

  mentioned() {
    return this.session.getPicked(this.place).filter(user => this.text.includes(`@${nameOf(user)}`));
  }

  /** Forgets what is kept for the next time. */
  clear() {
    this.text = '';
    this.session.setPicked(this.place, []);
  }

  handleChange(text: string, caret: number) {
    this.text = text;
    const { session, place } = this;
    // The same words are a new message from now on.
    if (!text && !place.edited) session.forgetUnanswered(send => send.parent_id === place.parentId);
    this.tellTyping(text !== '');
    void this.suggest(text.slice(0, caret));
  }

  /** What came back from a failed send leaves again once its message has arrived; lines edited since stay. */
  withdrawArrived() {
    const { session, uploads } = this;
    for (const { id, text, attachments = [], quoted } of session.lateArrivals(this.place.parentId)) {
      session.forgetUnanswered(send => send.id === id);
      // The added line breaks make the text match whole lines. With "hi" arrived and "hi\nyou" in
      // the field, "\nhi\nyou\n" becomes "\nyou\n" and, without its ends, "you".
      this.text = `\n${this.text}\n`.replace(`\n${text}\n`, '\n').slice(1, -1);
      // Removing puts a new array in place, so the loop goes on over the old one undisturbed.
      for (const item of uploads.items)
        if (attachments.some(({ image_url }) => image_url === item.address)) uploads.remove(item.id);
      if (!this.text && quoted?.id === this.quoted?.id) session.setQuoted(this.place.parentId);
    }
  }

  /** At the caret, or in place of a stretch. */
  insertText(text: string, start = this.field?.selectionStart ?? 0, end = this.field?.selectionEnd ?? 0) {
    if (!this.field) return;
    this.field.setRangeText(text, start, end, 'end');
    // setRangeText fires no input event, so handleChange doesn't run and the text is copied back
    // here.
    this.text = this.field.value;
    this.field.focus({ preventScroll: true });
    this.closeSuggestions();
  }

  select(index: number) {
    // Wraps at both ends: of 8 suggestions, -1 selects 7 and 8 selects 0. The list must not be
    // empty, since a remainder by zero is NaN.
    this.selected = (index + this.suggestions.length) % this.suggestions.length;
  }

  pick(item = this.suggestions[this.selected]) {
    if (!item) return;
    const { session, place } = this;
    if ('user' in item) session.setPicked(place, [...session.getPicked(place), item.user]);
    this.insertText(`${textOfSuggestion(item)} `, this.trigger.start, this.trigger.end);
  }

  closeSuggestions() {
    this.search.cancel();
    this.showSuggestions([]);
  }

  async handleSubmit() {
    const { session, quoted, place } = this;
    if (!this.canSend || Date.now() < session.channel.cooldownEnd) return;
    const pictures = this.uploads.takeAll();
    const sending = session.doSendMessageRequest({
      text: this.text.trim(),
      parent_id: place.parentId,
      attachments: pictures.map(({ address }) => ({ type: 'image', image_url: address! })),
      mentioned: this.mentioned(),
      quoted,
    });
    // The request has read the text and the mentions by now. Clearing before the answer lets the
    // next message be written meanwhile.
    this.clear();
    if (quoted) session.setQuoted(place.parentId);
    this.closeSuggestions();
    this.tellTyping(false);
    if (!(await sending)) this.uploads.putBack(pictures);
  }

  tellTyping(isTyping: boolean) {
    const { client, channel } = this.session;
    const { parentId, edited } = this.place;
    if (parentId || edited || !channel.can(ChannelCapabilities.SendTypingEvents) || client.user?.banned)
      return;
    // Typing is repeated after the interval; its end is told once, and not at all if no start was.
    if (isTyping ? Date.now() - this.typedAt < TYPING_EVERY_MS : this.typedAt === 0) return;
    this.typedAt = isTyping ? Date.now() : 0;
    client.ask('setTyping', { cid: channel.cid, isTyping }).catch(() => undefined);
  }

  private async suggest(beforeCaret: string) {
    const match = TRIGGER.exec(beforeCaret);
    if (!match) return this.closeSuggestions();
    const run = this.search.start();
    this.trigger = { start: match.index, end: beforeCaret.length };
    const found = await this.find(match[0].charAt(0), match[0].slice(1)).catch(() => []);
    if (!run.isStale) this.showSuggestions(found.slice(0, MOST_SUGGESTIONS));
  }

  private async find(sign: string, name: string): Promise<Suggestion[]> {
    const { client, channel } = this.session;
    if (sign === '/')
      return COMMANDS.filter(command => command.startsWith(name)).map(command => ({ command }));
    if (sign === ':') return searchEmojis(await loadEmojis(), name).map(emoji => ({ emoji }));
    const { members } = await client.ask('queryMembers', { cid: channel.cid, name });
    return members.filter(({ user }) => user.id !== client.user?.id).map(({ user }) => ({ user }));
  }

  private showSuggestions(suggestions: Suggestion[]) {
    // An empty list in place of an empty one would still be a new array and run the observers for
    // nothing.
    if (suggestions.length + this.suggestions.length > 0) this.suggestions = suggestions;
    this.selected = 0;
  }
}
