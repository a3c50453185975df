import type { AccountsApi } from './accounts';
import type { BookTemplate } from './catalogue';
import type { CreationApi } from './creation';
import type { ThreadsApi } from './threads';

/** Books in the making, for their authors. */
interface AuthoringApi {
  'GET /v1/drafts': { request: undefined; answer: { books: unknown[] } };
  'GET /v1/bookprompts': { request: undefined; answer: BookTemplate[] };
  /** Null: the book is no template. */
  'GET /v1/getBookPromptByIdOrUuid': { request: undefined; answer: BookTemplate | null };
}

/** The story engine. A signed-in user's token stands in the header "Authorization" as it is. */
export interface EngineApi extends AccountsApi, ThreadsApi, AuthoringApi, CreationApi {}
