import type { TournamentSettings } from '../../../contracts/story-content';
import { sameId } from '../data/same-id';

interface TournamentStory {
  tournament?: TournamentSettings;
  author?: { id?: number };
}

/** Whether the player, known by their id as an author, may play the story live: some tournaments are their author's. */
export const isAllowedToStreamTournamentByNonCreators = (
  story: TournamentStory | null | undefined,
  authorId: number | string | null | undefined,
): boolean =>
  !!story &&
  (!story.tournament?.isTournament ||
    !!story.tournament.isAllowedToStreamByNonCreators ||
    (!!authorId && sameId(authorId, story.author?.id)));
