import type { MemoryBankBlueprint } from '../../contracts/story-content';
import { type Call, Refusal, type Service, service } from '../framework';
import { sampleLibrary } from '../sample-library';

/** What books declare about their story variables. */
const storyVariables = {
  'GET /v1/getStoryVariables/:book': ({ params }: Call<undefined>): MemoryBankBlueprint => {
    const book = sampleLibrary().find(({ record }) => record.id === params.book);
    if (!book) throw new Refusal(404, { message: 'No such book' });
    return book.blueprint;
  },
};

/** The story engine's host for pictures and static data. A feature adds its family of handlers. */
export const images = (): Service => service('/images', storyVariables);
