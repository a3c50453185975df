import type { EngineClientConfig, EngineUser } from '../../contracts/engine/accounts';
import type { EngineApi } from '../../contracts/engine/engine-api';
import type { EngineSavePoint } from '../../contracts/engine/threads';
import type { BookId, EpisodeId } from '../../contracts/story-content';
import type { Scope } from '../core/scope';
import { generatePass } from '../core/text/generate-pass';
import { askAhead } from '../core/timing/ask-ahead';
import { EngineConnection } from './engine/connection';
import { isRefusal } from './server-error';

declare module '../app/registry' {
  interface Managers {
    engineService: EngineService;
  }
}

/** The story engine's client: accounts, events, books in the making, and the reader's threads. */
export class EngineService extends EngineConnection {
  private readonly threadsOf = askAhead(async (book: BookId) => {
    return (await this.ask('GET /v2/threads/book/:book', undefined, { params: { book } })).data.threads;
  });
  private readonly resumePointOf = askAhead(async (thread: number) => {
    return (await this.ask('GET /v2/threads/:thread/resume', undefined, { params: { thread } })).data;
  });

  /** The engine mails a code to the address. */
  async registerEmail(person: { firstName: string; lastName: string; email: string }): Promise<boolean> {
    await this.whenAuthorized();
    const userId = this.authorData?.id as number;
    return Boolean(await this.ask('/v1/registerEmail', { ...person, userId }));
  }

  /** Goes on as the account of the address; throws when the code is wrong. */
  async verifyEmail(email: string, code: string) {
    const { id, serverId, apiEnvironment } = this.options.player();
    const { token, user, documents, appApiResponse } = await this.ask('/v1/users/resetDone', {
      login: email,
      token: code,
      // Nobody signs in with it: the address is proved by a new code each time.
      password: generatePass(),
      playerId: id,
      serverId,
      apiEnvironment,
    }).catch(error => this.verifiedBefore(email, error));
    this.switchAccount(token, user);
    const uuids = documents?.map(({ uuid }) => uuid) ?? [];
    // The code is used up: a failure here must not read as a wrong one.
    if (uuids.length > 0) await this.ask('/v1/user/accept', { uuids }).catch(console.error);
    return { user, appApiResponse };
  }

  /** The signed-in user's own profile unless another's id is given. */
  async getUserProfile(userId?: number | string) {
    const answer =
      userId === undefined
        ? await this.ask('GET /v1/user/profile')
        : await this.ask('GET /v1/users/:user/publicprofile', undefined, { params: { user: userId } });
    return answer.user;
  }

  async loadWriterAgreement() {
    const params = { name: 'Independent Writer Agreement' };
    return (await this.ask('GET /v1/documents/:name', undefined, { params })).document;
  }

  /** Empty when the engine can't say: every flag then has its default. */
  getClientConfig(): Promise<EngineClientConfig> {
    return this.ask('GET /v1/getClientConfig').catch(() => ({ constants: {}, gates: {}, experiments: {} }));
  }

  loadEvents() {
    return this.ask('GET /v1/getEvents');
  }

  loadSelectedEvent(eventId: number | string) {
    return this.ask('GET /v1/events/:event', undefined, { params: { event: eventId } });
  }

  getDraftsForCurrentAuthor() {
    return this.ask('GET /v1/drafts');
  }

  loadAllBookPrompts() {
    return this.ask('GET /v1/bookprompts');
  }

  loadBookPrompt(id: number | string) {
    return this.ask('GET /v1/getBookPromptByIdOrUuid', undefined, { query: { id } });
  }

  protected override switchAccount(token: string, user: EngineUser) {
    super.switchAccount(token, user);
    this.forgetPlaces();
  }

  // Progress through books. All of it throws on failure, so that "none" is never mistaken for "not known".

  async createThread(bookId: BookId, mode: number) {
    return (await this.moveThread(this.ask('PUT /v2/threads', { bookId, mode }))).data.thread;
  }

  getThreadsForBook(bookId: BookId) {
    return this.threadsOf(bookId);
  }

  async getEpisodesForBook(bookId: BookId) {
    const params = { book: bookId };
    return (await this.ask('GET /v2/threads/book/:book/episodes', undefined, { params })).data;
  }

  getResumePoint(threadId: number) {
    return this.resumePointOf(threadId);
  }

  /** Asks where the reader of a book is, who is about to go on with it. */
  askForPlaceAhead(scope: Scope, bookId: BookId, threadId?: number) {
    this.threadsOf.ahead(scope, bookId);
    if (threadId !== undefined) this.resumePointOf.ahead(scope, threadId);
  }

  /** Moves the resume point; as a save point the place is listed too. */
  async updateSavePoint(threadId: number, place: EngineSavePoint, isSavePoint: boolean) {
    const params = { thread: threadId };
    const body = { ...place, isSavePoint };
    return (await this.moveThread(this.ask('PUT /v2/threads/:thread/save', body, { params }))).data;
  }

  async getSavePointsForEpisode(threadId: number, episodeId: EpisodeId) {
    const params = { thread: threadId, episode: episodeId };
    return (await this.ask('GET /v2/threads/:thread/episodes/:episode', undefined, { params })).data;
  }

  async resetThreadToSavePoint(threadId: number, savePointId: number) {
    const params = { thread: threadId };
    return (await this.moveThread(this.ask('POST /v2/threads/:thread/reset', { savePointId }, { params })))
      .data;
  }

  async resetThreadToEpisode(threadId: number, episodeUuid: EpisodeId) {
    const params = { thread: threadId };
    return (await this.moveThread(this.ask('POST /v2/threads/:thread/reset', { episodeUuid }, { params })))
      .data;
  }

  /** What was asked for before or during the change may tell of the old place. */
  private moveThread<Answer>(change: Promise<Answer>): Promise<Answer> {
    this.forgetPlaces();
    return change.finally(() => this.forgetPlaces());
  }

  /** The answer to an earlier try may have been lost: its code is used up, and the address is this device's by now. */
  private async verifiedBefore(
    email: string,
    refusal: unknown,
  ): Promise<EngineApi['/v1/users/resetDone']['answer']> {
    if (!isRefusal(refusal)) throw refusal;
    const { token, user } = await this.ask('/v1/login', { deviceSecret: this.options.player().serverId });
    const isVerified = user?.email_verified && user.email?.toLowerCase() === email.trim().toLowerCase();
    if (!token || !isVerified) throw refusal;
    return { token, user, appApiResponse: { creator: false, isNewUser: false } };
  }

  private forgetPlaces() {
    this.threadsOf.forget();
    this.resumePointOf.forget();
  }
}
