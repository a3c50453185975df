/*
 * Gives signed-in players the library's prompts as templates, either all of them or one by its id.
 */
import type { EngineApi } from '../../contracts/engine/engine-api';
import { signedInAccount } from '../accounts';
import { catalogue } from '../catalogue';
import { type Handlers, Refusal } from '../plumbing/framework';
import { toTemplate } from './searches';

/** Templates for other writers, for players who are signed in. */
export const templates = {
  'GET /v1/bookprompts': call => {
    signedInAccount(call);
    return catalogue(call.state)
      .filter(({ record }) => record.isPrompt)
      .map(toTemplate);
  },

  'GET /v1/getBookPromptByIdOrUuid': call => {
    signedInAccount(call);
    const { id } = call.query;
    // The id may be the record's id or the book's number written as text, so "12" finds book
    // number 12.
    const book = catalogue(call.state).find(
      ({ record, bookNumber }) => id === record.id || id === String(bookNumber),
    );
    if (!book) throw new Refusal(404, { message: 'No such book' });
    // A book that exists but is no prompt gives null; only an unknown id is a 404.
    return book.record.isPrompt ? toTemplate(book) : null;
  },
} satisfies Handlers<EngineApi>;
