import { isPlaceholderName } from '../../../contracts/game-server/player-name';
import type { StoredAvatar } from '../../../contracts/game-server/profiles';
import type { CharacterProperties } from '../../../contracts/story-content';
import { DEFAULT_AVATAR_NAME } from '../../config/flags';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import type { LocalStore } from '../../storage/local-store';
import { AVATAR_STYLES, type AvatarStyle } from './avatar-styles';

declare module '../../app/registry' {
  interface App {
    playerAvatarManager: PlayerAvatarManager;
  }
}

export interface PlayerAvatar {
  style: AvatarStyle;
  properties: CharacterProperties;
}

/** The reader's avatars as the device keeps them. */
export interface PlayerAvatarConfig {
  /** Takes the place of the name of the character that the reader plays. */
  avatarName: string;
  /** The own built avatar, then the own picture. */
  avatars: [PlayerAvatar, PlayerAvatar];
  unsent?: UnsentChanges;
  /** A guest's unsent changes, from a sign-in until the reader has chosen who goes on. */
  setAside?: { avatarName: string; built: PlayerAvatar; unsent: UnsentChanges };
}

/** What the reader changed and the server doesn't have yet. */
interface UnsentChanges {
  name?: true;
  avatar?: true;
  /** The player's id, of a guest only. */
  guest?: string;
}

export interface PlayerAvatarPartners {
  store: LocalStore;
  server: {
    getUserAvatarV2(style: string): Promise<{ avatars: StoredAvatar[] }>;
    updateUserAvatarV2(avatar: StoredAvatar): Promise<unknown>;
  };
  /** The player's model, once there is one. */
  player(): { name: string; properties: CharacterProperties } | undefined;
  /** The player's id as long as nobody has signed in. */
  guestId(): string | undefined;
  /** A short notice over the screen. */
  notify(text: string): void;
}

const KEY = 'playerAvatarConfig';
const NORVAN_STYLE_AVATAR_INDEX = 0;
const CUSTOM_STYLE_AVATAR_INDEX = 1;
const FULL_STORE = 'This device has no room left, so your avatar stays as it was. A smaller picture may fit.';

const customPicture = (image: string): CharacterProperties => ({ type: 'custom', image });

/** Numbers and their texts are equal, and so are null and a field that is missing. */
const isSame = (one: unknown, other: unknown) => String(one ?? '') === String(other ?? '');

function isUpToDate({ avatarName, avatars }: PlayerAvatarConfig, { name, properties = {} }: StoredAvatar) {
  const own = avatars[NORVAN_STYLE_AVATAR_INDEX].properties;
  return (
    isSame(avatarName, name) &&
    Object.keys(own).length === Object.keys(properties).length &&
    Object.entries(properties).every(([field, value]) => isSame(value, own[field]))
  );
}

/** Keeps the reader's own avatars on this device, and the built one on the game server too. */
export class PlayerAvatarManager {
  private isCompared = false;
  /** One upload after the other, so that the newest arrives last. */
  private uploads = Promise.resolve();
  private lastRead: { text: string | null; config: PlayerAvatarConfig | null } = { text: null, config: null };

  constructor(private readonly partners: PlayerAvatarPartners) {}

  /**
   * Compares the device with the server after a login. The server's avatar wins, except for changes that never
   * arrived there; those of another player stay out of it. Fails when the server can't be asked.
   */
  async initialize(isSamePlayer = true): Promise<void> {
    const kept = this.getPlayerAvatarConfig();
    if (!isSamePlayer && kept?.unsent) {
      const { avatarName, avatars, unsent } = kept;
      const setAside = unsent.guest ? { avatarName, built: avatars[0], unsent } : undefined;
      this.write({ ...kept, unsent: undefined, setAside });
    }
    const onServer = await this.askServer();
    this.isCompared = true;
    // Read after the wait: the reader may have changed the avatar meanwhile.
    const stored = this.getPlayerAvatarConfig();
    if (onServer && !(stored && isUpToDate(stored, onServer))) this.write(this.merge(onServer, stored));
    if (!stored && !onServer) this.write(this.createInitialPlayerAvatarConfig());
    if (!onServer || stored?.unsent) void this.upload();
  }

  /** The reader has chosen which player of the account goes on. A guest's unsent changes count only for that guest. */
  choosePlayer(playerId: string) {
    const stored = this.getPlayerAvatarConfig();
    if (!stored) return;
    const { setAside, ...kept } = stored;
    const { guest } = (setAside ?? kept).unsent ?? {};
    if (guest && !sameId(guest, playerId)) this.write({ ...kept, unsent: undefined });
    else if (setAside) {
      const { built, ...changes } = setAside;
      this.write({ ...kept, ...changes, avatars: [built, kept.avatars[1]] });
      void this.upload();
    }
  }

  /** The suggestion is for a reader who has no name but the one that the app made up for them. */
  getAvatarName(suggestion = DEFAULT_AVATAR_NAME): string {
    const names = [this.config.avatarName, this.profileName];
    return names.find(name => name && !isPlaceholderName(name)) ?? suggestion;
  }

  /** An empty name changes nothing. */
  setAvatarName(avatarName: string): PlayerAvatarConfig {
    return avatarName ? this.patchPlayerAvatarConfig({ avatarName }, { name: true }) : this.config;
  }

  getAvatarByIndex(index: number): PlayerAvatar | undefined {
    return this.config.avatars[index];
  }

  getAvatarsToRender(): PlayerAvatar[] {
    return this.config.avatars;
  }

  getNorvanStyleAvatarProperties(): CharacterProperties {
    return this.config.avatars[NORVAN_STYLE_AVATAR_INDEX].properties;
  }

  setNorvanStyleAvatarProperties(properties: CharacterProperties) {
    return this.setAvatarPropertiesByIndex(NORVAN_STYLE_AVATAR_INDEX, properties, { avatar: true });
  }

  getCustomStyleAvatarProperties(): CharacterProperties {
    return this.config.avatars[CUSTOM_STYLE_AVATAR_INDEX].properties;
  }

  setCustomStyleAvatarProperties(properties: CharacterProperties) {
    return this.setAvatarPropertiesByIndex(CUSTOM_STYLE_AVATAR_INDEX, properties);
  }

  /** Takes the address of a whole-body picture, which may be a data URL. */
  setCustomAvatarImageURL(image: string) {
    return this.setCustomStyleAvatarProperties(customPicture(image));
  }

  /** The built avatar that the server has. An answer that an upload has overtaken doesn't count. */
  private async askServer(): Promise<StoredAvatar | undefined> {
    for (;;) {
      const { uploads } = this;
      await uploads;
      const { avatars } = await this.partners.server.getUserAvatarV2(AVATAR_STYLES.NORVAN);
      const [first] = avatars ?? [];
      if (uploads === this.uploads)
        return first?.main && first.style === AVATAR_STYLES.NORVAN ? first : undefined;
    }
  }

  /** Before the first login it is the default, which isn't stored. */
  private get config(): PlayerAvatarConfig {
    return this.getPlayerAvatarConfig() ?? this.createInitialPlayerAvatarConfig();
  }

  private get profileName() {
    return this.partners.player()?.name ?? '';
  }

  /** A record that lacks an avatar counts as none. The own picture makes it long, and each step reads it. */
  private getPlayerAvatarConfig(): PlayerAvatarConfig | null {
    const { store } = this.partners;
    const text = store.get(KEY);
    if (text !== this.lastRead.text) {
      const stored = store.readJSON<PlayerAvatarConfig>(KEY);
      const isWhole = stored?.avatars?.[0]?.properties && stored.avatars[1]?.properties;
      this.lastRead = { text, config: isWhole ? stored : null };
    }
    return this.lastRead.config;
  }

  private patchPlayerAvatarConfig(
    patch: Partial<PlayerAvatarConfig>,
    unsent?: UnsentChanges,
  ): PlayerAvatarConfig {
    const { config } = this;
    return this.setPlayerAvatarConfig({
      ...config,
      ...patch,
      ...(unsent && { unsent: { ...config.unsent, ...unsent, guest: this.partners.guestId() } }),
    });
  }

  private setAvatarPropertiesByIndex(index: number, properties: CharacterProperties, unsent?: UnsentChanges) {
    const avatars = this.config.avatars.map((avatar, place) =>
      place === index ? { ...avatar, properties } : avatar,
    ) as PlayerAvatarConfig['avatars'];
    return this.patchPlayerAvatarConfig({ avatars }, unsent);
  }

  /** Stores the record and sends the built avatar. Gives what is stored then. */
  private setPlayerAvatarConfig(config: PlayerAvatarConfig): PlayerAvatarConfig {
    // What was never compared with the server may be a default: the next login sends what is new in it.
    const isOwn = this.isCompared && this.getPlayerAvatarConfig() !== null;
    if (!this.replace(config)) return this.config;
    if (isOwn) void this.upload();
    return config;
  }

  private write(config: PlayerAvatarConfig) {
    this.partners.store.setJSON(KEY, config);
  }

  /** A change that would be gone with the next start isn't made, and the reader hears why. */
  private replace(config: PlayerAvatarConfig): boolean {
    const { store, notify } = this.partners;
    const before = store.get(KEY);
    this.write(config);
    if (before === null || store.lasts(KEY)) return true;
    store.set(KEY, before);
    notify(FULL_STORE);
    return false;
  }

  private upload(): Promise<void> {
    this.uploads = this.uploads.then(() => this.send());
    return this.uploads;
  }

  /** What doesn't arrive stays marked and goes with the next change or login. */
  private async send() {
    const sent = this.toStoredAvatar(this.config);
    try {
      await this.partners.server.updateUserAvatarV2(sent);
    } catch (error) {
      log.warn('[Avatar] The avatar was not uploaded and is sent again later.', error);
      return;
    }
    const now = this.getPlayerAvatarConfig();
    if (now?.unsent && JSON.stringify(this.toStoredAvatar(now)) === JSON.stringify(sent))
      this.write({ ...now, unsent: undefined });
  }

  /** The own picture is never sent. */
  private toStoredAvatar({ avatarName, avatars }: PlayerAvatarConfig): StoredAvatar {
    const { properties } = avatars[NORVAN_STYLE_AVATAR_INDEX];
    return { name: avatarName || this.profileName, main: 1, style: AVATAR_STYLES.NORVAN, properties };
  }

  /** The server's avatar with what only this device has: the own picture, and changes that are still to be sent. */
  private merge({ name, properties }: StoredAvatar, stored: PlayerAvatarConfig | null): PlayerAvatarConfig {
    const { avatars: own, unsent, avatarName, setAside } = stored ?? {};
    const [built, picture] = own ?? this.createInitialPlayerAvatarConfig().avatars;
    // A server that has only a name takes nobody's look away.
    const isOnServer = properties?.type && !unsent?.avatar;
    return {
      avatarName: (unsent?.name && avatarName) || name || this.profileName,
      avatars: [isOnServer ? { ...built, properties: properties as CharacterProperties } : built, picture],
      unsent,
      setAside,
    };
  }

  private createInitialPlayerAvatarConfig(): PlayerAvatarConfig {
    const player = this.partners.player();
    return {
      avatarName: this.legacyName() || (player?.name ?? 'Just me'),
      avatars: [
        { style: AVATAR_STYLES.NORVAN, properties: { type: 'female', ...player?.properties } },
        { style: AVATAR_STYLES.CUSTOM, properties: customPicture('') },
      ],
    };
  }

  /** The name that versions before this record kept. */
  private legacyName(): string | undefined {
    return this.partners.store.readJSON<{ name?: string }[]>('storyAvatar')?.[1]?.name;
  }
}
