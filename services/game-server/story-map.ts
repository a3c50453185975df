/*
 * Translates between the ids of books and episodes and the numeric storyId, and reports the
 * revenue shares of a story. One handler lists the whole catalogue, while the other two look up a
 * single episode through the same helper and answer with a list of one entry or none.
 */
import type { ContentApi } from '../../contracts/game-server/content';
import type { LibraryBook } from '../../library/compiler/load-library';
import { bookOf, catalogue } from '../catalogue';
import { checked, text } from '../plumbing/checks';
import type { Handlers } from '../plumbing/framework';
import type { State } from '../plumbing/state';
import { playerOf } from './players';

/** The author's share of the hearts that a live room collects. */
const STREAM_SHARE = 0.3;

/** A spin-off also owes a share to the author of its template. */
export const revenueSharesOf = (state: State, { spinOffOf }: LibraryBook) => ({
  revenueShare: STREAM_SHARE,
  revenueSpinOffShare: spinOffOf ? bookOf(state, spinOffOf).royalty : 0,
});

/**
 * The episode is sought only within the given book, so a valid episode id paired with another book
 * gives undefined, just as an unknown book does.
 */
const storyIdOf = (state: State, bookId: string, episodeId: string) =>
  catalogue(state)
    .find(({ record }) => record.id === bookId)
    ?.episodes.find(({ entry }) => entry.id === episodeId)?.storyId;

/** The numbers by which older records know episodes. */
export const storyMap = {
  '/getStoryMap': call => {
    playerOf(call);
    return catalogue(call.state).flatMap(({ record, episodes }) =>
      episodes.map(({ storyId, entry }) => ({
        id: storyId,
        uid: entry.id,
        bookUid: record.id,
        fullName: record.title,
        chapter: entry.chapter,
      })),
    );
  },

  '/getDataForStory': checked({ storyUid: text(), episodeUid: text() }, call => {
    playerOf(call);
    const storyId = storyIdOf(call.state, call.body.storyUid, call.body.episodeUid);
    // The test is for undefined rather than for a falsy value, so a storyId of 0 would still be
    // found.
    return storyId === undefined ? [] : [{ storyId }];
  }),

  '/getStoryAttributionData': checked({ storyUid: text(), episodeUid: text() }, call => {
    playerOf(call);
    const storyId = storyIdOf(call.state, call.body.storyUid, call.body.episodeUid);
    // Leaving here keeps the book lookup below to pairs that the catalogue has confirmed.
    if (storyId === undefined) return [];
    // A book that is no spin-off gives 0.3 and 0. A spin-off keeps the 0.3 and adds the royalty of
    // its template.
    return [{ storyId, ...revenueSharesOf(call.state, bookOf(call.state, call.body.storyUid)) }];
  }),
} satisfies Handlers<ContentApi>;
