import { feature } from '../../app/feature';
import { app } from '../../app/registry';
import { tellNetworkFailure } from '../../app/tell-network-failure';
import { BasicUserItem } from '../../core/ui/components/basic-user-item';
import { lazyService } from '../../platform/lazy-service';
import type { ActivityLog } from '../friends/activity-log';
import { createFriends } from '../friends/friends';
import type { viewPlayerProfile } from './view-player-profile';

declare module '../../app/registry' {
  interface App {
    /** Opens the profile page of a player or creator; resolves when that page is popped. */
    viewPlayerProfile(...whose: Parameters<typeof viewPlayerProfile>): Promise<unknown>;
    /** So that the page opens at once, for whoever has to wait for something else first. */
    prepareProfilePage(): Promise<unknown>;
    /** Opens the page of the phone's contacts, to invite them. */
    showContacts(screen: string, isIconButton: boolean): Promise<unknown>;
    /** What the player's friends can see of their doings. */
    activityLog: Pick<typeof ActivityLog, 'add'>;
  }
}

const loadProfilePage = () => import('./view-player-profile');

/** Profiles, friends and memes. */
export const profiles = feature({
  install() {
    app.friends = createFriends();
    app.activityLog = lazyService(() => import('../friends/activity-log').then(code => code.ActivityLog));
    app.prepareProfilePage = loadProfilePage;
    app.viewPlayerProfile = (...whose) =>
      loadProfilePage().then(code => code.viewPlayerProfile(...whose), tellNetworkFailure);
    app.showContacts = (...source) =>
      import('../friends/contacts-view').then(code => code.showContacts(...source), tellNetworkFailure);
    BasicUserItem.viewPlayerProfile = app.viewPlayerProfile;
  },
  screens: {
    Profile: async () => new (await import('./profile')).Profile(),
    Friends: async () => (await import('../friends/friends-screen')).FriendsScreen.create(),
    Memories: async () => (await import('../memes/memories')).Memories.create(),
    Snapshot: async () => (await import('../memes/snapshot')).Snapshot.create(),
  },
});
