import type { EngineApi } from '../../contracts/engine/engine-api';
import { signedInAccount } from '../accounts';
import { type Handlers, Refusal } from '../plumbing/framework';
import { sampleLibrary } from '../sample-library';
import { toTemplate } from './searches';

/** Templates for other writers, for players who are signed in. */
export const templates: Handlers<Pick<EngineApi, 'GET /v1/bookprompts' | 'GET /v1/getBookPromptByIdOrUuid'>> =
  {
    'GET /v1/bookprompts': call => {
      signedInAccount(call);
      return sampleLibrary()
        .filter(({ record }) => record.isPrompt)
        .map(toTemplate);
    },

    'GET /v1/getBookPromptByIdOrUuid': call => {
      signedInAccount(call);
      const { id } = call.query;
      const book = sampleLibrary().find(
        ({ record, bookNumber }) => id === record.id || id === String(bookNumber),
      );
      if (!book) throw new Refusal(404, { message: 'No such book' });
      return book.record.isPrompt ? toTemplate(book) : null;
    },
  };
