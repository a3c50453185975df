import type { PublicPlayerRecord, ServerPlayerRecord } from '../../../contracts/game-server/player-data';
import { nameKey, placeholderName } from '../../../contracts/game-server/player-name';
import type { PlayerUpdate } from '../../../contracts/game-server/session';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { sleep } from '../../core/timing/waits';
import { ServerError } from '../../net/server-error';
import type { AvatarModel, UserPartners } from './player-partners';
import { UserPreferences } from './user-preferences';

declare module '../../app/registry' {
  interface App {
    user: User;
  }
}

const AVATAR = 'avatar';
const NAME_TRIES = 5;
const NAME_PAUSE = 500;

const isReserved = (name: string) => /^anonymous\d+$/.test(nameKey(name));

const DEFAULT_OUTFIT = {
  skincolor: 'tan1',
  hairstyle: 'shortcut_black',
  headshape: 'triangle',
  eyebrowshape: 'arched',
  eyestyle: 'downturned_brown',
  noseshape: 'wide1',
  lipcolor: 'brightred',
  underwearstyle: 'basic_black',
  topinnerstyle: 'simplecamisole_black',
  bottomstyle: 'pants_black',
  swimwearstyle: 'fancy_black',
  eyebrowcolor: 'black',
  outfitstyle: 'jumpsuit_red',
  expression: 'smile',
};

/** What the picture cropper has uploaded. */
export interface ProfileImage {
  path: string;
  type: string;
}

export interface UsernameCheck {
  userExists: boolean;
  suggestedNames?: string[];
  /** The server could not be asked. */
  error?: -1;
}

/** The player of this device. */
export class User extends UserPreferences {
  avatarModel!: AvatarModel;
  /** The picture shown now; empty until it is known. */
  profilePicUrl = '';
  private shouldPushPlayerUpdate = false;
  private readonly listeners = new Set<() => void>();
  private readonly picture = new Latest();

  constructor(partners: UserPartners) {
    super(partners);
    this.build();
  }

  /** Reads everything from the store, at the start and after the server's data was pulled. */
  build() {
    this.loadUserData();
    this.loadProgress();
    this.loadPreferences();
    this.loadAvatarData();
  }

  /** Listens for another profile picture; returns the remover. */
  on(_event: 'profilePicUpdate', listener: () => void): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }

  setName(name: string) {
    this.setProfileInfo({ name });
  }

  setProfileInfo({ name, pronouns = this.userData.pronouns }: { name: string; pronouns?: string }) {
    const isRenamed = name !== this.userData.name;
    if (!isRenamed && pronouns === this.userData.pronouns) return;
    Object.assign(this.userData, { name, pronouns });
    if (isRenamed) {
      this.partners.showName();
      this.drawColour();
      void this.loadUserProfilePic();
    }
    this.saveUserData();
    this.pushPlayerUpdate();
  }

  /**
   * Changes name and pronouns once the server has given the player the name. False when somebody else has it; fails
   * without an answer.
   */
  async takeName(profile: { name: string; pronouns: string }): Promise<boolean> {
    const { name: username, pronouns } = profile;
    if (isReserved(username)) return false;
    const answer = await this.partners.server.updateUserAsync({ ...this.publicData(), username, pronouns });
    if ((answer?.username ?? username) !== username) return false;
    this.setProfileInfo(profile);
    return true;
  }

  /** Gives the player a free name; fails when the server can't be asked for one. */
  async generateDefaultName(): Promise<void> {
    const account = this.norvanId ?? crypto.randomUUID();
    for (let attempt = 1; ; attempt++) {
      const name = placeholderName(account, Date.now());
      const { userExists } = await this.checkUsername(name);
      if (!userExists) {
        this.setProfileInfo({ name, pronouns: 'none' });
        this.partners.nameAvatar(name);
        return;
      }
      if (attempt === NAME_TRIES) throw new Error('No free name was found.');
      await sleep(NAME_PAUSE);
    }
  }

  /** A name counts as taken when the server can't be asked. */
  async checkUsername(name: string, suggestNames = false): Promise<UsernameCheck> {
    if (isReserved(name)) return { userExists: true };
    try {
      return await this.partners.server.checkUsername(name, suggestNames);
    } catch (error) {
      if (error instanceof ServerError && error.errorCode === 'invalid_user') this.partners.login();
      return { userExists: true, error: -1 };
    }
  }

  /** Shows the server the player's public data. */
  pushPlayerUpdate() {
    if (this.mayPush()) this.partners.server.updateUser(this.publicData()).catch(() => undefined);
  }

  /** Fails when the push does. */
  async pushPlayerUpdateAsync() {
    if (this.mayPush()) await this.partners.server.updateUserAsync(this.publicData());
  }

  hasUpdateWaiting() {
    return this.shouldPushPlayerUpdate;
  }

  /** Chooses the picture: the one uploaded as a creator, else the initials. */
  async loadUserProfilePic(initializing = false): Promise<void> {
    this.reportAvatar(initializing);
    const run = this.picture.start();
    try {
      const url = await this.partners.pictures.findAndSetImage(await this.partners.findAuthorId());
      if (run.isStale) return;
      if (url) await this.setCustomProfileImageUrl(url);
      else await this.generateProfilePic();
    } catch (error) {
      log.warn('loadUserProfilePic error', error);
      // Nobody said that there is no uploaded picture: the last one stays.
      if (run.isStale) return;
      if (this.userData.avatarURL) this.refreshProfileImageUrl(this.userData.avatarURL);
      else await this.generateProfilePic();
    }
  }

  /** Draws the initials and uploads them as the default picture. */
  async generateProfilePic(): Promise<void> {
    const { name, color } = this.userData;
    if (!name) return;
    const run = this.picture.start();
    try {
      const picture = await this.partners.drawInitials(name, color);
      // A pull may bring another player, or a new name, meanwhile.
      const isCurrent = () => name === this.userData.name;
      if (!isCurrent()) return await this.generateProfilePic();
      const { avatarUrl } = await this.partners.server.updateProfileImageData(picture);
      if (!isCurrent()) return await this.generateProfilePic();
      if (!run.isStale) this.refreshProfileImageUrl(avatarUrl);
    } catch (error) {
      log.warn('[User] The initials picture was not uploaded.', error);
      if (!run.isStale) this.refreshProfileImageUrl(this.userData.avatarURL);
    }
  }

  /** Shows a picture that is stored elsewhere, and tells the server. */
  async setCustomProfileImageUrl(url: string) {
    if (!url) return;
    this.refreshProfileImageUrl(url);
    await this.partners.server.updateCustomProfileImageUrl(url);
  }

  refreshProfileImageUrl(url: string | undefined) {
    if (!url) return;
    this.picture.cancel();
    this.profilePicUrl = url;
    if (this.userData.avatarURL !== url) {
      this.userData.avatarURL = url;
      this.saveUserData();
    }
    for (const listener of [...this.listeners]) listener();
  }

  /** Takes over what the picture cropper did; the player is told of a picture that did not arrive. */
  async updateProfilePic(image: ProfileImage | null): Promise<void> {
    let url = '';
    try {
      const authorId = this.userData.authorId || (await this.partners.findAuthorId());
      if (!authorId) return;
      url = await this.partners.pictures.findAndSetImage(authorId).catch(() => '');
      await this.setCustomProfileImageUrl(url);
      if (!image) return;
      const { profilePicUrl } = await this.partners.server.updateCustomProfileImageInfo(image);
      if (!profilePicUrl && !url) throw new Error('The server has no address for the picture.');
      this.refreshProfileImageUrl(profilePicUrl);
    } catch (error) {
      log.warn('CustomProfileImageInfo ERROR = ', error);
      if (image && !url) this.partners.notify('An error occurred. Try again!');
    }
  }

  /** The server's record with what belongs to this device: its ids and a finished avatar tutorial. */
  adopt(server: ServerPlayerRecord): PublicPlayerRecord {
    const { id, authorId, tutorials } = this.userData;
    this.refreshProfileImageUrl(server.avatarURL);
    const merged = { ...server.tutorials };
    if (tutorials.avatar) merged.avatar = true;
    return { ...server, id, authorId, tutorials: merged };
  }

  loadAvatarData() {
    const { createAvatar, store } = this.partners;
    this.avatarModel = createAvatar();
    const stored = store.readJSON<Record<string, unknown>>(AVATAR);
    this.avatarModel.set(stored ?? DEFAULT_OUTFIT);
    if (!stored) store.setJSON(AVATAR, this.avatarModel.toJSON());
  }

  private reportAvatar(initializing: boolean) {
    this.partners.server
      .updateAvatarConfig(this.avatarModel.toJSON(), initializing)
      .catch(error => log.warn('[User] updateAvatarConfig', error));
  }

  /** The server may have newer data until the login's end, which repeats a push that was due before. */
  private mayPush() {
    const isInStep = this.partners.isInStep();
    this.shouldPushPlayerUpdate = !isInStep;
    return isInStep;
  }

  private publicData(): PlayerUpdate {
    this.takeOtherChanges();
    const { name, pronouns, history } = this.userData;
    return {
      username: name,
      pronouns,
      decisionCount: history.decisions,
      storyCount: history.stories,
      experience: this.partners.playerXp(),
      avatar: JSON.stringify(this.avatarModel.toJSON()),
    };
  }
}
