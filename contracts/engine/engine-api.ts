import type { BookId, CoverPaths, DraftId, EpisodeId, PortraitPaths } from '../story-content';
import type { AccountsApi } from './accounts';
import type { BookTemplate } from './catalogue';
import type { CreationApi } from './creation';
import type { ThreadsApi } from './threads';

/** A book as its author sees it, published or not. */
export interface AuthoredBook {
  uuid: BookId;
  title?: string;
  imageAlt?: CoverPaths | null;
  portraitAlt?: PortraitPaths | null;
  cover?: Partial<Record<'imageUrl' | 'fullImageUrl' | 'portraitImageUrl' | 'fullPortraitImageUrl', string>>;
  /** `group` is "active" unless the author has put the episode away. */
  episodes: { uuid: EpisodeId; internal_uuid?: DraftId; title: string; group: string; published: boolean }[];
}

/** Books in the making, for their authors. */
interface AuthoringApi {
  'GET /v1/drafts': { request: undefined; answer: { books: AuthoredBook[] } };
  'GET /v1/bookprompts': { request: undefined; answer: BookTemplate[] };
  /** Null: the book is no template. */
  'GET /v1/getBookPromptByIdOrUuid': { request: undefined; answer: BookTemplate | null };
}

/** The story engine. A signed-in user's token stands in the header "Authorization" as it is. */
export interface EngineApi extends AccountsApi, ThreadsApi, AuthoringApi, CreationApi {}
