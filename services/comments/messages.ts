import { z } from 'zod';
import type { EpisodeNumber } from '../../contracts/story-content';
import { catalogue, revisionsOf } from '../catalogue';
import { Refusal } from '../plumbing/framework';
import { type State, table } from '../plumbing/state';

/** A comment or a reply; they share one series of ids. */
export interface Message {
  id: number;
  bookId: string;
  storyId: number;
  /** As the episode spells it. */
  branch: string;
  /** The comment that a reply stands under; null for a comment. */
  parentId: number | null;
  parentReplyId: number | null;
  /** The writer's main player. */
  playerId: string;
  /** Empty once deleted. */
  message: string;
  time: number;
  /** The app's own time of the post, by which a repeated one is known. */
  sentAt?: number;
  stars: number;
  /** All replies under a comment; the direct answers to a reply. */
  replies: number;
  deleted: boolean;
  /** The text of a message that readers' reports have hidden, until a moderator has looked at it. */
  hiddenText?: string;
  /** A moderator has looked: readers' reports hide it no more. */
  isReviewed?: boolean;
  /** The book's author, until they have seen the message. */
  unreadBy: number | null;
}

export const messagesOf = table<Message>('messages', {
  indexes: [
    ['storyId', 'branch', 'parentId', 'stars', 'time'],
    ['parentId', 'time'],
    ['bookId'],
    ['playerId', 'storyId'],
    ['playerId', 'time'],
    ['unreadBy'],
  ],
});

/** The comments of a player become those of another one, who is the same person. */
export function moveMessages(state: State, fromId: string, toId: string) {
  for (const message of messagesOf(state).find({ playerId: fromId })) message.playerId = toId;
}

/** By "{player} {message}". */
export const starsOf = table<{ playerId: string; messageId: number; time: number }>('message-stars', {
  indexes: [['messageId', 'time']],
});

/** By main player: those who may not write comments anywhere. */
export const commentBansOf = table<true>('comment-bans');

export const INTRO = 'intro';

/** An episode's number, which older records spell as text. */
export const storyNumber = z.union([z.int(), z.string().regex(/^\d{1,9}$/)]).transform(Number);

/** A refusal whose words the app shows to the reader. */
export const refusal = (status: number, message: string) =>
  new Refusal(status, { message, showMessage: true });

/** The book and every revision of the episode with this number. */
export function episodeNumbered(state: State, storyId: EpisodeNumber) {
  for (const book of catalogue(state)) {
    const revisions = revisionsOf(book).filter(episode => episode.storyId === storyId);
    if (revisions[0]) return { book, id: revisions[0].entry.id, revisions };
  }
  throw refusal(404, 'This episode no longer exists.');
}

/** The branches of an episode that have a thread. */
export function threadsOf(state: State, storyId: number): string[] {
  const choices = episodeNumbered(state, storyId).revisions.flatMap(({ content }) => content.choice_indices);
  return [...new Set([INTRO, ...choices])];
}

/** The branch as the episode spells it. */
export function threadNamed(state: State, storyId: number, branch: string): string {
  const name = threadsOf(state, storyId).find(known => known.toLowerCase() === branch.toLowerCase());
  if (!name) throw refusal(404, 'This choice no longer exists.');
  return name;
}

export function messageWithId(state: State, id: number, kind: 'comment' | 'reply'): Message {
  const message = messagesOf(state).get(id);
  if (message && (message.parentId === null) === (kind === 'comment')) return message;
  throw refusal(404, `This ${kind} no longer exists.`);
}

/** The message keeps its place and its replies; its text is gone for good. */
export function erase(message: Message) {
  Object.assign(message, { deleted: true, message: '', hiddenText: undefined, unreadBy: null });
}

/** To readers it looks like a deleted one. */
export function hide(message: Message) {
  const hiddenText = message.message;
  erase(message);
  message.hiddenText = hiddenText;
}

/** A moderator who comes across a hidden message brings it back, and may then report it to erase it. */
export function review(message: Message) {
  if (message.hiddenText === undefined) return;
  Object.assign(message, { deleted: false, message: message.hiddenText, isReviewed: true });
  message.hiddenText = undefined;
}
