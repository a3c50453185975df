import type { BookTagGroup } from '../../../contracts/engine/catalogue';
import type { BookId } from '../../../contracts/story-content';
import { reportError } from '../../app/report-error';
import { runtime } from '../../config/runtime';
import type { EngineService } from '../../net/engine-service';
import { type CatalogueAddresses, CatalogueRequests } from './catalogue-requests';

export interface QueriesPartners {
  addresses: CatalogueAddresses;
  engine: Pick<EngineService, 'loadBookPrompt'>;
  /** Asked each time: the player's model is made later. */
  player(): {
    userData: { id: string; authorId?: number | string | null };
    showUserNsfwContent(): Promise<boolean>;
  };
}

const TEMPLATE_ORDER = 'promptActiveContest:desc,promptPriority:desc,createdAt:desc';

/** Searches and lists. They keep the server's order and throw on failure, unless it says otherwise. */
export class CatalogueQueries extends CatalogueRequests {
  constructor(protected readonly partners: QueriesPartners) {
    super(partners.addresses);
  }

  async isNsfwContentHidden(): Promise<boolean> {
    return !(await this.partners.player().showUserNsfwContent());
  }

  /** Whether one of the hashtags marks steamy content; none does before the tags are known. */
  isStoryNsfw(tags: readonly string[] = []): boolean {
    return tags.some(tag => runtime.NSFW_HASHTAGS?.includes(tag));
  }

  async shouldShowStoryBasedOnTags(tags?: readonly string[]): Promise<boolean> {
    return !this.isStoryNsfw(tags) || !(await this.isNsfwContentHidden());
  }

  /** Authors whose revenue split stays hidden. */
  getHideRevenueSplitIds() {
    return this.published('GET /v1/hiderevenuesplit.json');
  }

  async searchByStoryTitle(search: string, offset: number, limit: number) {
    return this.search('GET /v1/searchByStoryTitle', await this.titleSearch(search, offset, limit));
  }

  /** An episode can come more than once. */
  async searchByEpisodeTitle(search: string, offset: number, limit: number) {
    return this.search('GET /v1/searchByEpisodeTitle', await this.titleSearch(search, offset, limit));
  }

  /** Books that have all tags and match the text; a limit of 1 is for the count alone. */
  async getStoriesIdsBySearchAndTags(
    text?: string | null,
    tags: readonly string[] = [],
    limit = 0,
    offset = 0,
  ) {
    return this.search('GET /v2/getStoriesByTags', [
      ...tags.map(tag => ['tags', tag] as const),
      ...(text ? [['search', text] as const] : []),
      ...(limit ? [['limit', limit] as const] : []),
      ...(offset ? [['offset', offset] as const] : []),
      await this.filter(),
    ]);
  }

  async getStoryIdsByTags(tag: string) {
    return this.search('GET /v1/getStoryIdsByTags', [['tags', tag], await this.filter()]);
  }

  /** Nothing on failure. */
  async getGroupedBookTags(): Promise<Record<string, BookTagGroup> | undefined> {
    try {
      return (await this.search('GET /v1/getGroupedBookTags', [])).tagGroups;
    } catch (error) {
      reportError('[CATALOGUE] The tags are not known.', error);
      return undefined;
    }
  }

  async getStoryIdsByAuthorId(authorId: number | string) {
    return this.search('GET /v1/getStoryIdsByAuthorId', [['authorId', authorId], await this.filter()]);
  }

  /** The books by the authors of this one. */
  async getAuthorStoryIds(bookId: BookId) {
    return this.search('GET /v1/getAuthorStoryIds', await this.ofBook(bookId));
  }

  /** The books made from the same template. */
  async getContestEntryIds(bookId: BookId) {
    return this.search('GET /v1/getContestEntryIds', await this.ofBook(bookId));
  }

  /** Templates that this player may use; a text search has no order. */
  async getPromptForUser(search: string | null | undefined, offset: number, limit: number, order = '') {
    const { authorId } = this.partners.player().userData;
    return this.search('GET /v2/getPromptsForUser', [
      ['offset', offset],
      ['limit', limit],
      await this.filter(),
      ...(Number(authorId) ? [['user', Number(authorId)] as const] : []),
      search ? ['search', search] : ['order', order || TEMPLATE_ORDER],
    ]);
  }

  /** What a template asks of its spin-offs. */
  getPromptDetails(id: BookId | number) {
    return this.partners.engine.loadBookPrompt(id);
  }

  getPromptBookForSpinOff(bookId: BookId) {
    return this.search('GET /v1/books/:book/prompt', [], bookId);
  }

  /** Whether the book shows the way to other books of its template. */
  async isSpinningButtonVisible(canGetContestEntries: boolean | undefined, bookId: BookId): Promise<boolean> {
    if (!canGetContestEntries) return false;
    if (!(await this.isNsfwContentHidden())) return true;
    const answer = await this.getPromptBookForSpinOff(bookId);
    if (!answer) return false;
    return answer.promptBook ? !answer.promptBook.nsfw : !answer.hasPrompt && !answer.nsfw;
  }

  private async filter() {
    return ['filterNsfw', await this.isNsfwContentHidden()] as const;
  }

  private async titleSearch(search: string, offset: number, limit: number) {
    return [['search', search], await this.filter(), ['limit', limit], ['offset', offset]] as const;
  }

  private async ofBook(bookId: BookId) {
    return [['story', bookId.toLowerCase()], await this.filter()] as const;
  }
}
