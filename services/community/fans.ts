/*
 * Sends the app's own requests as sample readers at past moments, which gives books their
 * favourites and shares and authors their followers. Each book and each author has a chance keyed
 * by its id, from which the size of the crowd and the times are drawn.
 */
import { DAY, HOUR } from '../plumbing/durations';
import { sampleLibrary } from '../sample-library';
import { chance } from './chance';
import type { Subject } from './community';
import { authors, readers } from './people';

/** Favourites and shares of every book, and followers for every author. */
export const fans: Subject = {
  name: 'fans',
  fill(community) {
    for (const { record } of sampleLibrary()) {
      const { between, some } = chance(`fans of ${record.id}`);
      const [first] = record.episodes;
      // Reaches back no further than the age of the first episode, and at most 60 days, which is
      // 1440 hours.
      const hours = Math.min(60 * DAY, Date.now() - Date.parse(first!.createdAt)) / HOUR;
      const crowd = some(readers, record.episodes.length > 1 ? between(60, 110) : between(14, 45));
      crowd.forEach((person, place) => {
        // For a book younger than an hour the upper bound would fall below the lower one, hence
        // the floor of 1.
        const { game } = community.as(person, between(1, Math.max(1, hours)) * HOUR);
        game('/addFavoriteStory', { bookId: record.id });
        // Places 0, 4, 8 and so on share the book too: 15 out of 60 readers.
        if (place % 4) return;
        game('/getBranchIOData', {
          shareType: 'episode',
          source: 'feed',
          episodeId: first!.uuid,
          incrementCount: true,
        });
      });
    }
    for (const { authorId } of authors) {
      const { between, some } = chance(`followers of ${authorId}`);
      for (const person of some(readers, between(25, 80))) {
        community.as(person, between(1, 180) * DAY).game('/subscribeToCreator', { creatorId: authorId });
      }
    }
  },
};
