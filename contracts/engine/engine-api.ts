import type { AccountsApi } from './accounts';
import type { ThreadsApi } from './threads';

/** Books in the making, for their authors. */
interface AuthoringApi {
  'GET /v1/drafts': { request: undefined; answer: { books: unknown[] } };
  'GET /v1/bookprompts': { request: undefined; answer: unknown };
  'GET /v1/getBookPromptByIdOrUuid': { request: undefined; answer: Record<string, unknown> };
}

/** The story engine. A signed-in user's token stands in the header "Authorization" as it is. */
export interface EngineApi extends AccountsApi, ThreadsApi, AuthoringApi {}
