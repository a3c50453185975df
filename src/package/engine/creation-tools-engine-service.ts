/*
 * Turns the creation tools' operations into typed requests to the story engine and unwraps the one
 * field of the answer that the caller wants. Requests go through send, which signs in first and
 * sets the number of tries; creations pass through create, which allows a single try. Verifying an
 * email is the exception and calls the engine service directly. The only state kept here is a
 * cache of branch details, which the preview methods read and write and the other branch methods
 * leave alone.
 */
import type { BranchChanges, BranchDetails, StepChanges } from '../../../contracts/engine/creation';
import type { EngineApi } from '../../../contracts/engine/engine-api';
import type { CharacterProperties } from '../../../contracts/story-content';
import type { EngineService } from '../../net/engine-service';
import { isRefusal } from '../../net/server-error';
import { CacheService } from './cache-service';

type Params = Record<string, string | number>;
/**
 * Narrows the API's keys to reads. A key is a verb and a path, or a bare path for a post.
 */
type ReadKey = Extract<keyof EngineApi, `GET ${string}`>;

export interface CreationToolsEngineOptions {
  /** For the log. */
  name?: string;
  /**
   * Turns off only the reading of the cache; updates are still stored.
   */
  isBranchDetailsCacheDisabled?: boolean;
  /** Sent with a profile picture. */
  primaryAuthorId?: number | string;
}

/**
 * The total number of sends, the first included, not the number of repeats.
 */
const TRIES = 3;

function imageForm(file: Blob, fileName: string, fields: Record<string, string>) {
  const form = new FormData();
  form.append('image', file, fileName);
  for (const [name, value] of Object.entries(fields)) form.append(name, value);
  return form;
}

/** The package's operations on the story engine, one instance a screen. Token and sign-in are the app's. */
export class CreationToolsEngineService {
  /**
   * The key is the branch number alone, so one instance relies on numbers that don't repeat across
   * the episodes it previews.
   */
  private readonly branchDetailsCache = new CacheService<BranchDetails>();

  constructor(
    private readonly engine: EngineService,
    private readonly options: CreationToolsEngineOptions = {},
  ) {
    console.debug(`[Core] [${options.name ?? 'EngineService'}] EngineService ctor`);
  }

  get isAuthorized() {
    return this.engine.isAuthorized;
  }

  engineLogin() {
    return this.engine.login();
  }

  /**
   * Gives back the whole answer; the methods below pick their field from it. The params supply the
   * values for the parts of the path marked with a colon.
   */
  engineGet<Key extends ReadKey>(key: Key, params?: Params) {
    return this.send(key, undefined, params);
  }

  async loadEpisodeData(episode: string) {
    return (await this.engineGet('GET /v1/preview/:episode', { episode })).story;
  }

  /**
   * The episode has to come first, because the branches are asked for by its numeric id and the
   * caller has only the uuid. The three requests run in turn, and a failure in one rejects the
   * whole.
   */
  async loadFullEpisodeData(episodeUuid: string) {
    const episode = await this.loadEpisodeData(episodeUuid);
    const backgrounds = await this.loadBackgroundsData();
    return { backgrounds, branches: await this.loadBranchesDataById(episode.id), episode };
  }

  async loadBackgroundsData() {
    return (await this.engineGet('GET /v1/backgrounds')).images;
  }

  async loadBackgroundDataById(id: number) {
    return (await this.engineGet('GET /v1/backgrounds/:id', { id })).image;
  }

  /**
   * The images come back in the order of the locations. A background used twice is requested
   * twice, and one failure rejects all.
   */
  loadCustomBackgrounds(locations: readonly { backgroundId: number }[]) {
    return Promise.all(locations.map(({ backgroundId }) => this.loadBackgroundDataById(backgroundId)));
  }

  async loadBranchesDataById(episode: number) {
    return (await this.engineGet('GET /v1/stories/:episode/branches', { episode })).branches;
  }

  /**
   * Takes the episode's string identifier and the preview route, unlike loadBranchesDataById,
   * which needs the numeric id.
   */
  async loadBranchesData(episode: string) {
    return (await this.engineGet('GET /v1/preview/:episode/branches', { episode })).branches;
  }

  /** The editor writes its edits into the cache, so a cached branch is its latest view of that branch. */
  async loadPreviewBranchData(episode: string, branch: number) {
    const cached = this.getPreviewCachedData(branch);
    if (cached) return cached;
    const answer = await this.engineGet('GET /v1/preview/:episode/branches/:branch', { episode, branch });
    // The caller and the cache share one object, so a change made to the returned branch shows up
    // in the next cached read.
    this.updatePreviewCachedData(branch, answer.branch);
    return answer.branch;
  }

  getPreviewCachedData(branch: number) {
    return this.options.isBranchDetailsCacheDisabled ? undefined : this.branchDetailsCache.getItem(branch);
  }

  /**
   * Replaces the whole entry and doesn't merge, so the details must be complete.
   */
  updatePreviewCachedData(branch: number, details: BranchDetails) {
    this.branchDetailsCache.putItem(branch, details);
  }

  removePreviewCachedData(branch: number) {
    this.branchDetailsCache.removeItem(branch);
  }

  clearPreviewCache() {
    this.branchDetailsCache.clear();
  }

  /**
   * Asks the engine each time, past the preview cache, and doesn't refresh it.
   */
  async loadBranchData(episode: number, branch: number) {
    return (await this.engineGet('GET /v1/stories/:episode/branches/:branch', { episode, branch })).branch;
  }

  async saveStep(
    episode: number,
    branch: number,
    step: number,
    changes: Omit<StepChanges, 'answers'> & Partial<StepChanges>,
  ) {
    // Only these five fields are sent, whatever else the changes carry. Answers left out go as an
    // empty list, so a caller that means to keep a step's answers has to pass them.
    const { text, stepTypeId, characterId, characterExpressionId, answers = [] } = changes;
    const body = { text, stepTypeId, characterId, characterExpressionId, answers };
    const params = { episode, branch, step };
    return (await this.send('PUT /v1/stories/:episode/branches/:branch/steps/:step', body, params)).step;
  }

  async createBranch(episode: number, branch: BranchChanges) {
    return (await this.create('/v1/stories/:episode/branches/', branch, { episode })).branch;
  }

  /**
   * Sends just the given changes, whereas updateBranchFully puts the details as a whole. Neither
   * touches the cache; a caller that previews the branch must update or remove its entry.
   */
  async updateBranch(episode: number, branch: number, changes: BranchChanges) {
    return (await this.send('PATCH /v1/stories/:episode/branches/:branch', changes, { episode, branch }))
      .branch;
  }

  async updateBranchFully(episode: number, branch: number, details: BranchChanges) {
    return (await this.send('PUT /v1/stories/:episode/branches/:branch', details, { episode, branch }))
      .branch;
  }

  /**
   * Gives the engine's own success flag. A cached copy of the branch stays until
   * removePreviewCachedData is called.
   */
  async deleteBranch(episode: number, branch: number) {
    const params = { episode, branch };
    return (await this.send('DELETE /v1/stories/:episode/branches/:branch', undefined, params)).success;
  }

  async getAnswerModifiersTypes() {
    return (await this.engineGet('GET /v1/answers/modifiers/types')).types;
  }

  async getAnswerTypes() {
    return (await this.engineGet('GET /v1/answers/types')).types;
  }

  async loadBookCharacters(book: number) {
    return (await this.engineGet('GET /v1/books/:book/characters', { book })).characters;
  }

  async loadBookLocations(book: number) {
    return (await this.engineGet('GET /v1/books/:book/locations', { book })).locations;
  }

  /**
   * Returns the complete answer, unlike the methods that unwrap a field.
   */
  createBookLocation(book: number, title: string, backgroundId: number, isDefault = false) {
    return this.create('/v1/books/:book/locations', { title, backgroundId, isDefault }, { book });
  }

  /** Bound, since character pictures take it as their loader. */
  readonly fetchCharacterView = (properties: CharacterProperties) =>
    this.send('/v1/avatar/prepare', { properties });

  async fetchPossibleExpressions() {
    return (await this.engineGet('GET /v1/characters/expressions')).expressions;
  }

  async loadUserInfo() {
    return (await this.engineGet('GET /v1/user/info')).user;
  }

  async loadGroupedStoryTags() {
    return (await this.engineGet('GET /v1/getGroupedBookTags')).tagGroups;
  }

  async loadEngineSettings() {
    return (await this.engineGet('GET /v1/settings')).settings;
  }

  async loadPublishDialogData(episodeUuid: string) {
    // The awaits inside the literal run one after another, from the episode to the user. The first
    // failure stops the requests after it.
    return {
      episode: await this.loadEpisodeData(episodeUuid),
      tagGroupByGroupTitle: await this.loadGroupedStoryTags(),
      settings: await this.loadEngineSettings(),
      userInfo: await this.loadUserInfo(),
    };
  }

  updateEpisodeInfo(episode: number, title: string, summary: string) {
    return this.send('PUT /v1/stories/:episode', { title, summary }, { episode });
  }

  async updateStoryInfo(book: number, title: string, tags: string[]) {
    return (await this.send('PUT /v1/books/:book', { title, tags }, { book })).book;
  }

  async updateCover(book: number, file: Blob, fileName: string) {
    // Form fields are text, so the book's number is turned into a string here, while the path gets
    // the number.
    const form = imageForm(file, fileName, { book_id: String(book), img_type: 'alt' });
    return (await this.create('/v1/books/:book/images/cover', form, { book })).url;
  }

  /** The episode's problems. */
  async validate(episode: number) {
    return (await this.engineGet('GET /v1/stories/:episode/validate', { episode })).data;
  }

  /**
   * Goes through create and is therefore sent once; after a lost answer the caller can't tell
   * whether the episode went live.
   */
  async publish(book: number, episode: number) {
    return (await this.create('/v1/books/:book/chapters/:episode/golive', {}, { book, episode })).success;
  }

  /** Mails a code; false when the engine refuses. Throws when it fails or doesn't answer. */
  async registerEmail(firstName: string, lastName: string, email: string, userId: number) {
    try {
      await this.create('/v1/registerEmail', { firstName, lastName, email, userId });
      return true;
    } catch (error) {
      console.error('[CT]', (error as Error).message);
      // A refusal is an answer and becomes false. Anything else, such as a lost connection, is
      // passed on so that the caller can tell the two apart.
      if (isRefusal(error)) return false;
      throw error;
    }
  }

  async verifyEmail(email: string, code: string) {
    // This call doesn't pass through send, so it has to make sure of the sign-in itself.
    await this.engine.ensureAuthorized();
    return this.engine.verifyEmail(email, code);
  }

  /**
   * Resolves without a value. As it uses send directly, it may be tried three times, unlike a
   * creation.
   */
  async acceptDocuments(uuids: string[]) {
    await this.send('/v1/user/accept', { uuids });
  }

  async loadDocumentByAliasOrUuid(name: string) {
    return (await this.engineGet('GET /v1/documents/:name', { name })).document;
  }

  loadWriterAgreement() {
    return this.loadDocumentByAliasOrUuid('Independent Writer Agreement');
  }

  loadDocumentsByAliases(aliases: readonly string[]) {
    return Promise.all(aliases.map(alias => this.loadDocumentByAliasOrUuid(alias)));
  }

  /**
   * Aliases and uuids share one route, so the loader for aliases serves both. The documents keep
   * the order of the uuids.
   */
  fetchDocumentsByUuids(uuids: readonly string[]) {
    return this.loadDocumentsByAliases(uuids);
  }

  async loadAllBooks() {
    return (await this.engineGet('GET /v1/books')).books;
  }

  async loadBook(book: number) {
    return (await this.engineGet('GET /v1/books/:book', { book })).book;
  }

  async loadBookEpisodes(book: number) {
    return (await this.engineGet('GET /v1/books/:book/chapters', { book })).chapters;
  }

  async cloneBook(templateUuid: string) {
    return (await this.create('/v1/books', { prompt_uuid: templateUuid, prompt_copy_cover: true })).book;
  }

  /** Null on any failure. */
  async findInternalEpisodeUuidByPublicUuid(episode: string) {
    try {
      // The await has to stay inside the try, or a rejected request would pass the catch and reach
      // the caller.
      return (await this.engineGet('GET /v1/activestories/:episode', { episode })).story.internal_uuid;
    } catch (error) {
      console.error('[CT] The episode was not found.', error);
      return null;
    }
  }

  updateUserProfileImage(file: Blob, fileName: string) {
    const { primaryAuthorId } = this.options;
    // The author's id travels as base64 text: 7 becomes Nw==. An id that is missing, 0 or empty
    // adds no field.
    const form = imageForm(file, fileName, primaryAuthorId ? { aid: btoa(String(primaryAuthorId)) } : {});
    return this.create('/v1/user/profile/avatar', form);
  }

  /** Sent once: a request whose answer was lost may have created something. */
  private create<Key extends keyof EngineApi>(key: Key, body: EngineApi[Key]['request'], params?: Params) {
    // The 1 replaces the default of three tries.
    return this.send(key, body, params, 1);
  }

  private async send<Key extends keyof EngineApi>(
    key: Key,
    body: EngineApi[Key]['request'] | undefined,
    params?: Params,
    tries = TRIES,
  ): Promise<EngineApi[Key]['answer']> {
    // Splits a writing key for the log: PUT /v1/books/:book gives the verb PUT and the path after
    // it. Reads and bare paths don't match, so the verb is undefined and nothing is logged.
    const [, verb, path] = /^(PUT|PATCH|DELETE) (.*)/.exec(key) ?? [];
    if (verb) console.debug(`engine ${verb.toLowerCase()} at`, path, params);
    // Must come before the request, which fails when no token is set.
    await this.engine.ensureAuthorized();
    // The cast is needed because the compiler can't match this list to the arguments of ask while
    // the key is still generic. The signature of send is what ties the body to the key.
    return this.engine.ask(key, ...([body, { params, tries }] as never));
  }
}
