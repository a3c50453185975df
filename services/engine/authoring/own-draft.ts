/*
 * Finds the draft that a request names and makes sure that the signed-in account owns it. The
 * three lookups at the end differ only in the id that they read from the route, and they all go
 * through the same ownership check.
 */
import { signedInAccount } from '../../accounts';
import { type Call, Refusal } from '../../plumbing/framework';
import { type Draft, draftsOf } from './drafts';

export const refusal = (status: number, message: string) => new Refusal(status, { message });

/** The draft with such an id, for its owner alone. */
export function ownDraft(
  call: Call,
  where: Partial<Pick<Draft, 'id' | 'episodeId' | 'episodeUuid' | 'internalUuid'>>,
): Draft {
  const { uuid } = signedInAccount(call);
  const drafts = draftsOf(call.state);
  // Compared with undefined, not tested for truth, so that an id of 0 still goes to the lookup by
  // key.
  const draft = where.id === undefined ? drafts.first(where) : drafts.get(where.id);
  if (!draft) throw refusal(404, 'There is no such story.');
  if (draft.ownerId !== uuid) throw refusal(403, 'This story belongs to somebody else.');
  return draft;
}

/**
 * Text that is no number gives NaN, which `|| 0` turns into 0, so "abc" is looked up as id 0.
 */
export const draftOfBook = (call: Call) => ownDraft(call, { id: Number(call.params.book) || 0 });
export const draftOfEpisode = (call: Call) => ownDraft(call, { episodeId: Number(call.params.episode) || 0 });
export const draftOfPreview = (call: Call) => ownDraft(call, { internalUuid: call.params.episode ?? '' });
