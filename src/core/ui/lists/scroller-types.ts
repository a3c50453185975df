import { INFINITE_SCROLLER_TYPE } from '../../../config/enumerations';
import { FOLLOWING_STORIES_TO_FETCH, RECOMMENDER_STORIES_TO_FETCH } from '../../../config/limits';

const { STORY, SUBSCRIPTIONS, LIVE_STREAMS, COMMENT, REPLY } = INFINITE_SCROLLER_TYPE;

/** Lists whose items are pages, which the reader turns one by one. */
export const isStorySwipeType = (type: INFINITE_SCROLLER_TYPE) =>
  type === STORY || type === SUBSCRIPTIONS || type === LIVE_STREAMS;

/** Items that are laid out beyond the screen on either side. */
export const runwayItems = (type: INFINITE_SCROLLER_TYPE): number => {
  if (type === STORY) return RECOMMENDER_STORIES_TO_FETCH;
  return type === SUBSCRIPTIONS ? FOLLOWING_STORIES_TO_FETCH : 10;
};

/** How far the container scrolls past what is laid out; feeds show one item a screen. */
export const runwayLength = (type: INFINITE_SCROLLER_TYPE): number => (isStorySwipeType(type) ? 1500 : 1000);

let nextCommentIndex = 0;
let nextRepliesIndex = 0;
let nextStoryIndex = 0;

/** Names the next run of a list of this type; live streams are not counted. */
export function getInfiniteScrollIndex(type: INFINITE_SCROLLER_TYPE): number {
  if (type === LIVE_STREAMS) return 0;
  if (type === COMMENT) return nextCommentIndex++;
  return type === REPLY ? nextRepliesIndex++ : nextStoryIndex++;
}
