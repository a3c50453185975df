import type { Participant } from '../../../contracts/live/records';
import { AUDIENCE_LIST_GROUPS } from '../../config/enumerations';
import { GUEST_NAME } from '../../config/texts';
import { GUEST_PICTURE } from './guest-picture';
import type { Room } from './room';
import type { AudienceGroup, AudienceProfile } from './room-callbacks';

/** The lists of the audience panel. They go on naming whoever has left. */
export class Audience {
  readonly audienceMaps: Record<AudienceGroup, Map<string, AudienceProfile>> = {
    broadcaster: new Map(),
    patron: new Map(),
    follower: new Map(),
    guest: new Map(),
  };
  /** The one row that stands for all viewers on the web. */
  readonly guestUserProfile: AudienceProfile = {
    playerId: 'guest',
    audienceType: 'guest',
    username: GUEST_NAME,
    avatarUrl: GUEST_PICTURE,
  };

  constructor(private readonly room: Room) {}

  clearAudienceLists() {
    for (const list of Object.values(this.audienceMaps)) list.clear();
  }

  /** Files a profile under its `audienceType`, and nowhere else. */
  addUserToAudienceList(profile: AudienceProfile) {
    const removedFrom: Partial<Record<AudienceGroup, true>> = {};
    for (const group of AUDIENCE_LIST_GROUPS) {
      const list = this.audienceMaps[group];
      if (group === profile.audienceType) list.set(profile.playerId, profile);
      else if (list.delete(profile.playerId)) removedFrom[group] = true;
    }
    this.moveGuestsToEndOfMap(profile);
    this.room.callbacks.makeCall('updateAudienceList', profile, removedFrom);
  }

  addUserToAudienceListIfMissing(profile: AudienceProfile) {
    const list = profile.audienceType === 'webGuest' ? undefined : this.audienceMaps[profile.audienceType];
    if (list && !list.has(profile.playerId)) list.set(profile.playerId, profile);
    this.moveGuestsToEndOfMap(profile);
    this.room.callbacks.makeCall('updateAudienceList', profile, {});
  }

  /** The row of the web's viewers closes the guest list. */
  moveGuestsToEndOfMap({ audienceType, playerId }: AudienceProfile) {
    const { guest } = this.audienceMaps;
    const placeholder = this.guestUserProfile;
    if (audienceType !== 'guest' || playerId === placeholder.playerId) return;
    if (guest.delete(placeholder.playerId)) guest.set(placeholder.playerId, placeholder);
  }

  /** Files the row of the web's viewers, named after their number; without any there is no row. */
  fileWebGuests() {
    const { guestUserProfile } = this;
    const { totalWebCount } = this.room.people;
    guestUserProfile.username = `${totalWebCount} Guest${totalWebCount > 1 ? 's' : ''}`;
    this.addUserToAudienceList(guestUserProfile);
    if (totalWebCount === 0) this.audienceMaps.guest.delete(guestUserProfile.playerId);
  }

  findUserByNorvanId(norvanId: string): AudienceProfile | null {
    const profiles = AUDIENCE_LIST_GROUPS.flatMap(group => [...this.audienceMaps[group].values()]);
    return profiles.find(profile => profile.norvanId === norvanId) ?? null;
  }

  /** Changes a row of the audience; the participant's own record stays as it is. */
  updateUserValues(norvanId: string, values: Partial<Participant> = {}) {
    const profile = this.findUserByNorvanId(norvanId);
    if (profile) this.addUserToAudienceList({ ...profile, ...values });
  }
}
