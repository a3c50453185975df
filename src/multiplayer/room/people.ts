import type {
  AudienceType,
  CheerHost,
  HeartsCollected,
  Participant,
  ParticipantsReply,
} from '../../../contracts/live/records';
import { GUEST_NAME } from '../../config/texts';
import { sameId } from '../../core/data/same-id';
import { raise } from '../../core/raise';
import { calculateStreamerRevenuePercent, getRoleSplitShareText } from '../../core/rules/revenue-share';
import type { Room } from './room';
import type { AudienceGroup, AudienceProfile } from './room-callbacks';

/** One participant as the room keeps them. `players` writes the two marks each time it is read. */
export interface MultiplayerPlayer extends Omit<Participant, 'host' | 'largeVideo'> {
  self?: boolean;
  host?: boolean;
}

/** Who is in the room, who hosts it, and what each of them may do. */
export class People {
  /** In lower case; empty when the host has left and nobody took over. */
  hostId: string | null = null;
  /** The player's own role. */
  canBroadcast = false;
  audienceType: AudienceType = 'guest';
  allAreMuted = false;
  hostMuted = new Set<string>();

  readonly playerMap = new Map<string, MultiplayerPlayer>();
  totalAppCount = 0;
  totalWebCount = 0;
  /** Those who have left since the list of participants was asked for, which may still name them. */
  private readonly gone = new Set<string>();
  /** Those whose arrival a toast has told of. */
  readonly announcedJoins = new Set<string>();
  roomCheeringHeartsCollected: HeartsCollected[] = [];
  /** The host as they were when the leaderboard opened. */
  cheerHost: CheerHost | null = null;

  constructor(private readonly room: Room) {}

  /** The host first, then in the order of their arrival. */
  get players(): MultiplayerPlayer[] {
    const players = [...this.playerMap.values()];
    for (const player of players) {
      player.self = this.isSelf(player.playerId);
      player.host = sameId(player.playerId, this.hostId);
    }
    return players.sort((one, other) => Number(other.host) - Number(one.host));
  }

  get playerIds() {
    return this.players.map(player => player.playerId);
  }

  get playerCount() {
    return this.playerMap.size;
  }

  /** The player hosts. */
  get host() {
    return this.isSelf(this.hostId);
  }

  get hostName(): string | null {
    return this.findPlayer(this.hostId)?.username ?? null;
  }

  get isCreator() {
    return this.creatorIds.some(id => this.isSelf(id));
  }

  get creatorIds() {
    return this.players.filter(player => player.isCreator).map(player => player.playerId.toLowerCase());
  }

  get broadcasterIds() {
    return this.players.filter(player => player.canBroadcast).map(player => player.playerId.toLowerCase());
  }

  get broadcasterPlayers() {
    return this.players.filter(player => player.canBroadcast || player.host);
  }

  get audiencePlayers() {
    return this.players.filter(player => !player.canBroadcast && !player.host);
  }

  get audiencePlayersWithCamera() {
    return this.audiencePlayers.filter(player => player.cameraPermission === 1);
  }

  get roleName() {
    return this.canBroadcast || this.host ? 'Broadcaster' : 'Audience';
  }

  get isMutedByHost() {
    return !this.host && (this.allAreMuted || this.host_playerIsMuted(this.room.partners.user.id));
  }

  /** The hearts that this player has collected in the room. */
  get cheersCollected() {
    const own = this.roomCheeringHeartsCollected.find(entry => this.isSelf(entry.playerId));
    return own?.cheeringHeartsCollected ?? 0;
  }

  get calculateCheersHearts() {
    return this.roomCheeringHeartsCollected.reduce((sum, entry) => sum + entry.cheeringHeartsCollected, 0);
  }

  get roomCheeringHeartsCollectedSum() {
    return this.calculateCheersHearts;
  }

  get totalViewsCount() {
    return this.totalAppCount + this.totalWebCount;
  }

  isSelf(playerId: string | null | undefined) {
    return sameId(playerId, this.room.partners.user.id);
  }

  /** By an id in any case. */
  findPlayer(playerId: string | null | undefined) {
    if (!playerId) return undefined;
    return (
      this.playerMap.get(playerId) ?? [...this.playerMap.values()].find(one => sameId(one.playerId, playerId))
    );
  }

  host_playerIsMuted(playerId: string) {
    return this.hostMuted.has(playerId.toLowerCase());
  }

  /** The role line of the top panels. A host who is a creator sees their share and their hearts. */
  getRoleText() {
    const plain = { cheersCollectedText: '', isCheersCollectedTextVisible: false };
    const { competition, streamShare, spinOffShare } = this.room;
    const competing = competition.isTournament ? competition.getRoleName() : null;
    if (competing) return { ...plain, roleText: competing };
    let roleText = `My role: ${this.roleName}`;
    if (!this.host || !this.isCreator) return { ...plain, roleText };
    if (streamShare !== null) {
      const percent = calculateStreamerRevenuePercent(streamShare, spinOffShare);
      roleText = getRoleSplitShareText(percent, 100 - percent, spinOffShare);
    }
    return { roleText, cheersCollectedText: `+${this.cheersCollected}`, isCheersCollectedTextVisible: true };
  }

  /** What the server tells anew with each confirmed join. */
  forgetCompany() {
    this.room.audience.guestUserProfile.username = GUEST_NAME;
    this.playerMap.clear();
    this.announcedJoins.clear();
    this.roomCheeringHeartsCollected = [];
  }

  /** Asks for the room's participants anew. */
  askForParticipants() {
    const { multiplayerId, server } = this.room;
    this.gone.clear();
    if (multiplayerId) void server.fetchParticipants(multiplayerId);
  }

  onParticipantsChange(data: ParticipantsReply) {
    const broadcasters = this.broadcasterIds.join();
    const participants = data.participants.filter(({ playerId }) => !this.gone.has(playerId));
    for (const entry of participants) {
      if (entry.host) this.takeListedHost(entry);
      const known = this.mergeParticipant(entry);
      if (known) this.updateUserAudienceType(known);
    }
    for (const entry of data.oldParticipants ?? []) this.room.audience.addUserToAudienceListIfMissing(entry);
    this.room.callbacks.makeCall('playerLeftWaitingRoom');
    raise('multiplayermanager_playerchange');
    if (this.broadcasterIds.join() !== broadcasters) raise('multiplayermanager_isbroadcasterchange');
    this.room.competition.addUsers(participants);
    this.room.callbacks.makeCall('initializeAudienceList');
  }

  /** Adds and files a newcomer. A known participant takes the entry's rights, and is returned. */
  mergeParticipant(entry: Participant) {
    const known = this.playerMap.get(entry.playerId);
    if (known) {
      known.canBroadcast = entry.canBroadcast;
      known.cameraPermission = entry.cameraPermission;
    } else {
      this._addPlayer(entry);
      this.room.audience.addUserToAudienceList(entry);
    }
    return known;
  }

  _addPlayer({ host: _host, largeVideo: _largeVideo, ...player }: Participant) {
    this.room.video.setPlayerData(player);
    this.playerMap.set(player.playerId, player);
  }

  /** The audience lists go on naming whoever has left, but no longer among those who stream. */
  removePlayer(playerId: string) {
    const player = this.playerMap.get(playerId);
    this.gone.add(playerId);
    this.totalAppCount = Math.max(0, this.totalAppCount - 1);
    if (!player) return;
    this.playerMap.delete(playerId);
    this.updateUserAudienceType(player);
  }

  /** Files a participant by their marks. */
  updateUserAudienceType(profile: AudienceProfile | undefined) {
    if (!profile?.playerId) return;
    profile.audienceType = this.groupOf(profile);
    this.room.audience.addUserToAudienceList(profile);
    if (this.isSelf(profile.playerId)) this.audienceType = profile.audienceType;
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
    if (before === null && entry.largeVideo) this.room.video.setLargeVideo(this.hostId, true);
    if (before !== this.hostId && this.host) this.room.logEvent('multiplayer_change_role', { role: 'host' });
  }
}
