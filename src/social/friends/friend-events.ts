/** Window events. Listeners of the first read `app.friends.friendRequestCount`. */
export const REQUEST_COUNT_EVENT = 'norvan_friendrequestcount';
/** Raised after a friend action or a block on a profile. */
export const FRIENDS_CHANGED_EVENT = 'friend_list_status_update';

declare global {
  interface WindowEventMap {
    [REQUEST_COUNT_EVENT]: Event;
    [FRIENDS_CHANGED_EVENT]: Event;
  }
}
