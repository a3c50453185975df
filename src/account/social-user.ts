import type { ActivityRecord } from '../../contracts/game-server/friends';

/** Another player in a list of friends, requests or search results. */
export interface SocialUser {
  id: string;
  name: string;
  pic: string;
  experience: number;
  lastActivity?: ActivityRecord;
}
