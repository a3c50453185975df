import type { Participant, ParticipantsReply } from '../../../contracts/live/records';
import { app } from '../../app/registry';
import { AUDIENCE_LIST_GROUPS } from '../../config/enumerations';
import { sameId } from '../../core/data/same-id';
import { logRoomEvent } from './room-analytics';
import { type AudienceGroup, type AudienceProfile, raise } from './room-callbacks';
import { RoomState } from './room-state';

/** Who is in the room, and in which of the audience's lists each of them stands. */
export class RoomAudience extends RoomState {
  /** An analytics event with the room and its episode. */
  logEvent(name: string, parameters?: Record<string, unknown>) {
    logRoomEvent(this, name, parameters);
  }

  onParticipantsChange(data: ParticipantsReply) {
    const broadcasters = this.broadcasterIds.join();
    for (const entry of data.participants) {
      if (entry.host) this.takeListedHost(entry);
      const known = this.mergeParticipant(entry);
      if (known) this.updateUserAudienceType(known);
    }
    for (const entry of data.oldParticipants ?? []) this.addUserToAudienceListIfMissing(entry);
    this.makeCall('playerLeftWaitingRoom');
    raise('multiplayermanager_playerchange');
    if (this.broadcasterIds.join() !== broadcasters) raise('multiplayermanager_isbroadcasterchange');
    app.Managers.competitiveModeManager.addUsers(data.participants);
    this.makeCall('initializeAudienceList');
  }

  /** Adds and files a newcomer. A known participant takes the entry's rights, and is returned. */
  mergeParticipant(entry: Participant) {
    const known = this.playerMap.get(entry.playerId);
    if (known) {
      known.canBroadcast = entry.canBroadcast;
      known.cameraPermission = entry.cameraPermission;
    } else {
      this._addPlayer(entry);
      this.addUserToAudienceList(entry);
    }
    return known;
  }

  _addPlayer({ host: _host, largeVideo: _largeVideo, ...player }: Participant) {
    app.Managers.videoBroadcaster.setPlayerData(player);
    this.playerMap.set(player.playerId, player);
  }

  /** The audience lists go on naming whoever has left, but no longer among those who stream. */
  removePlayer(playerId: string) {
    const player = this.playerMap.get(playerId);
    if (!player) return;
    this.playerMap.delete(playerId);
    this.totalAppCount = Math.max(0, this.totalAppCount - 1);
    this.updateUserAudienceType(player);
  }

  /** Files a participant by their marks. */
  updateUserAudienceType(profile: AudienceProfile | undefined) {
    if (!profile?.playerId) return;
    profile.audienceType = this.groupOf(profile);
    this.addUserToAudienceList(profile);
    if (this.isSelf(profile.playerId)) this.audienceType = profile.audienceType;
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
    this.makeCall('updateAudienceList', profile, removedFrom);
  }

  addUserToAudienceListIfMissing(profile: AudienceProfile) {
    const list = profile.audienceType === 'webGuest' ? undefined : this.audienceMaps[profile.audienceType];
    if (list && !list.has(profile.playerId)) list.set(profile.playerId, profile);
    this.moveGuestsToEndOfMap(profile);
    this.makeCall('updateAudienceList', profile, {});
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
    const { guestUserProfile, totalWebCount } = this;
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

  private groupOf({ host, canBroadcast, playerId, isPatron, isFollower }: AudienceProfile): AudienceGroup {
    const streams = host || canBroadcast || sameId(playerId, this.hostId);
    if (streams && this.findPlayer(playerId)) return 'broadcaster';
    if (isPatron) return 'patron';
    return isFollower ? 'follower' : 'guest';
  }

  private takeListedHost(entry: Participant) {
    const before = this.hostId;
    this.hostId = entry.playerId.toLowerCase();
    entry.audienceType = 'broadcaster';
    if (before === null) {
      this.firstHostId = this.hostId;
      if (entry.largeVideo) app.Managers.videoBroadcaster.setLargeVideo(this.hostId, true);
    }
    if (before !== this.hostId && this.host) this.logEvent('multiplayer_change_role', { role: 'host' });
  }
}
