/*
 * Maps typed comment operations to the paths of one API and sends them through a gateway that the
 * caller hands in. A public method builds the fields for its path, `ask` or `askAlways` adds the
 * player's identity, and `send` puts the host before the path and unwraps the reply. Which of the
 * two a method goes through decides whether the off switches apply to it. The client keeps no
 * state between calls, so operations may run side by side and in any order.
 */
import type { CatalogueCount, CommentOrder, CommentsApi, CountOption } from '../../../contracts/comments';
import type { BookId, EpisodeNumber } from '../../../contracts/story-content';
import { baseAddress, useChatServer } from '../../config/environments';
import { runtime } from '../../config/runtime';
import { contentOf, type HttpReply } from '../../net/http-client';
import { ServerError } from '../../net/server-error';

declare module '../../app/registry' {
  interface Managers {
    serverChat: ServerChat;
  }
}

export interface ServerChatPartners {
  send(url: string, request: { body: object }): Promise<HttpReply>;
  player(): { id: string; serverId: string; name?: string; avatarURL?: string };
  logEvent(name: string, parameters: Record<string, unknown>): void;
}

type Path = keyof CommentsApi;
/**
 * Path and fields come from the same contract entry, so fields that do not fit their path fail to
 * compile.
 */
type Fields<Of extends Path> = CommentsApi[Of]['request'];

/**
 * The comment list measures its pages by this number too: a page with fewer records ends the list.
 * Asking for another size there would make a full page look like the last one, or the reverse.
 */
export const COMMENTS_PAGE_SIZE = 10;

/** The client of the comment API. Every operation resolves with the answer or throws `ServerError`. */
export class ServerChat {
  readonly host: string;

  constructor(
    address: string,
    port: string,
    version: string,
    private readonly partners: ServerChatPartners,
  ) {
    this.host = baseAddress(address, port, version);
  }

  /**
   * Contacts no server. `ready` mirrors `useChatServer` alone, whereas `ask` also needs
   * `runtime.useNorvanServer`, so requests can still be refused after a ready answer.
   */
  async initialize() {
    const state = useChatServer ? { ready: true } : { ready: false, error: 'chat server disable' };
    console.log('[COMMENTS]', state);
    return state;
  }

  /**
   * Pages count from 0, so with the default size page 2 asks for the third group of ten.
   */
  getStoryMessages(
    episodeNumber: EpisodeNumber,
    branch: string,
    sort: CommentOrder = 'hot',
    page = 0,
    pageSize = COMMENTS_PAGE_SIZE,
  ) {
    return this.ask('/getStoryMessages', { story_id: episodeNumber, branch, page, pageSize, sort });
  }

  getStoryReplies(
    episodeNumber: EpisodeNumber,
    branch: string,
    parent_id: number,
    page = 0,
    pageSize = COMMENTS_PAGE_SIZE,
  ) {
    return this.ask('/getStoryReplies', {
      story_id: episodeNumber,
      branch,
      parent_id,
      page,
      pageSize,
      sort: 'new',
    });
  }

  /** A post that is tried again keeps its `time`. */
  postStoryMessage(episodeNumber: EpisodeNumber, branch: string, text: string, time?: number) {
    return this.ask('/postStoryMessage', this.post(episodeNumber, branch, text, time));
  }

  postStoryReply(
    episodeNumber: EpisodeNumber,
    branch: string,
    parent_id: number,
    text: string,
    time?: number,
  ) {
    return this.ask('/postStoryReply', { ...this.post(episodeNumber, branch, text, time), parent_id });
  }

  postReplyToReply(
    episodeNumber: EpisodeNumber,
    branch: string,
    parent_id: number,
    parent_reply_id: number,
    text: string,
    time?: number,
  ) {
    const post = this.post(episodeNumber, branch, text, time);
    return this.ask('/postReplyToReply', { ...post, parent_id, parent_reply_id });
  }

  deleteStoryMessage(messageId: number, authorId: string) {
    // Logged before the request goes out, so the event counts attempts, including those that the
    // server then turns down.
    this.partners.logEvent('user_deleted_comment', { comment_id: messageId, comment_by_user: authorId });
    return this.askAlways('/deleteStoryMessage', { messageId });
  }

  deleteStoryReply(messageId: number, authorId: string) {
    this.partners.logEvent('user_deleted_reply', { reply_id: messageId, reply_by_user: authorId });
    return this.askAlways('/deleteStoryReply', { messageId });
  }

  starStoryMessage(episodeNumber: EpisodeNumber | undefined, branch: string | undefined, message_id: number) {
    return this.ask('/starStoryMessage', { message_id, branch, story_id: episodeNumber });
  }

  removeMessageStar(message_id: number) {
    return this.ask('/removeMessageStar', { message_id });
  }

  starStoryReply(reply_id: number) {
    return this.ask('/starStoryReply', { reply_id });
  }

  removeReplyStar(reply_id: number) {
    return this.ask('/removeReplyStar', { reply_id });
  }

  getStoryMessagesCount(
    episodeNumber: EpisodeNumber,
    branch: string | null,
    replies: boolean,
    option: CountOption,
  ) {
    return this.ask('/getStoryMessagesCount', { storyId: episodeNumber, branch, replies, option });
  }

  /** Counts by the catalogue's ids; the answer also holds the number by which comments know the episode. */
  getStoryShowcaseMessagesCount(fields: CatalogueCount) {
    return this.ask('/getStoryMessagesCount', fields);
  }

  getAllCommentCountsForStory(storyUuid: BookId) {
    return this.askAlways('/getAllCommentCountsForStory', { storyUuid, build: runtime.BUILD_VERSION });
  }

  getCommentBoardData(episodeNumber: EpisodeNumber) {
    return this.ask('/getCommentBoardData', { story_id: episodeNumber });
  }

  updateReadData(readData: unknown) {
    return this.askAlways('/updateReadData', { readData });
  }

  /**
   * The fields that all three kinds of post share. A missing name or picture is sent as an empty
   * string. `timestamp` falls back to the current time only when it is undefined, so a retry that
   * passes its first time, say 1000, sends 1000 again.
   */
  private post(episodeNumber: EpisodeNumber, branch: string, message: string, timestamp = Date.now()) {
    const { name: username = '', avatarURL: avatar_url = '' } = this.partners.player();
    return { story_id: episodeNumber, branch, message, score: 0 as const, username, avatar_url, timestamp };
  }

  /** Sends nothing while the comments or the game server are switched off. */
  private async ask<To extends Path>(path: To, fields: Fields<To>) {
    // Because the method is async, this reaches the caller as a rejected promise, just like a
    // request that fails on its way. One handler covers both.
    if (!useChatServer || !runtime.useNorvanServer) throw new ServerError(0, { errorCode: 'no_server' });
    const { id, serverId } = this.partners.player();
    // The fields are spread last, so a field named `player_id` or `server_id` would replace the
    // identity set here.
    return this.send(path, { player_id: id, server_id: serverId, ...fields });
  }

  /** These paths ignore the switches, and spell the identity differently. */
  private askAlways<To extends Path>(path: To, fields: Fields<To>) {
    const { id, serverId } = this.partners.player();
    return this.send(path, { playerId: id, serverId, ...fields });
  }

  private async send<To extends Path>(path: To, body: object) {
    return contentOf<CommentsApi[To]['answer']>(await this.partners.send(this.host + path, { body }));
  }
}
