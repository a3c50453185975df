/*
 * Builds the head of a profile and fills it from a player record. `update` takes a whole record
 * and decides by `isOwnProfile` which parts show; `updateProfileInfo`, `updateProfilePic` and
 * `showFollowers` change single pieces later. The fields keep the last values because the edit
 * dialog, the picture cropper and the lists are opened with them. Changing the name or the picture
 * needs a registered user; others are led to the account set-up.
 */
import type { PlayerProfile } from '../../../contracts/game-server/profiles';
import { showAccountSetUp } from '../../account/set-up/show-account-set-up';
import { mayLeaveRoom } from '../../app/may-leave-room';
import { app } from '../../app/registry';
import { PRONOUNS } from '../../config/enumerations';
import { sameId } from '../../core/data/same-id';
import { createElement } from '../../core/markup';
import { getLevelDataByXp } from '../../core/rules/progression';
import { formatForTenThousand } from '../../core/text/formats';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { setPicture } from '../../core/ui/framed-picture';
import { viewManager } from '../../core/ui/pages/view-manager';
import { partsOf, setShown } from '../../core/ui/parts';
import { FollowersListView } from '../lists/followers-list-view';
import { PatronsListView } from '../lists/patrons-list-view';
import type { PeopleListView } from '../lists/people-list-view';
import { freshPictures } from '../people/fresh-pictures';
import { profileEditModalInstance } from './editing/profile-edit-modal';
import { userInfo } from './profile.template';

/**
 * A record without a `norvanId` is judged by `playerId` alone, so two missing ids can't pass as a
 * match on `norvanId`.
 */
export const isOwnProfile = ({ norvanId, playerId }: PlayerProfile) =>
  Boolean(norvanId && sameId(norvanId, app.user.norvanId)) || sameId(playerId, app.user.id);

/** Whom a profile belongs to: picture, name, pronouns and figures. The page drives its buttons. */
export class ProfileUserInfo {
  readonly el = createElement(userInfo());
  readonly part = partsOf(this.el);
  /** The player has changed their own name or pronouns. */
  onEdited = () => {};
  name = '';
  /** A key of `PRONOUNS`. */
  pronouns = 'none';
  /** Empty while the initial shows. */
  private profileImageURL = '';
  private creatorId: number | null = null;
  private playerId: string | null = null;

  constructor() {
    const { part } = this;
    part('profile-name-button').onclick = () => this.onNameClick();
    part('profile-edit').onclick = () => this.onEditPic();
    // The handler sits on the parent, the button around figure and title. `openList` reads the
    // fields at the click, so it serves whichever profile was filled in last.
    part('profile-followers').parentElement!.onclick = () => this.openList(FollowersListView.sharedInstance);
    part('profile-patrons').parentElement!.onclick = () => this.openList(PatronsListView.sharedInstance);
  }

  update(profile: PlayerProfile) {
    const { part } = this;
    const { experience } = profile;
    const isOwn = isOwnProfile(profile);
    // Set before `updateProfileInfo`, whose `showInitial` reads it to choose between letter and
    // picture.
    this.profileImageURL = profile.avatarUrl || '';
    setPicture(this.el, this.profileImageURL);
    this.updateProfileInfo({ name: profile.username ?? '', pronouns: profile.pronouns || 'none' });
    setShown(part('profile-edit'), isOwn);
    setShown(part('profile-experience').parentElement!, isOwn);
    setShown(part('profile-buttons'), !isOwn);
    part<HTMLButtonElement>('profile-name-button').disabled = !isOwn;
    // Without a numeric experience the level is 0; an experience of 0 is still looked up.
    const level = typeof experience === 'number' ? getLevelDataByXp(experience)?.level : 0;
    part('profile-level').textContent = String(level ?? 0);
    part('profile-experience').textContent = String(experience ?? '');
    part('profile-patrons').textContent = formatForTenThousand(profile.patronCount || 0);
    this.showFollowers(profile.subscriptioncount);
    // A missing, zero or non-numeric id becomes `null`: `Number('')` is 0 and `Number('x')` is
    // `NaN`.
    this.creatorId = Number(profile.creatorId) || null;
    this.playerId = profile.playerId || null;
  }

  showFollowers(count: number | undefined) {
    this.part('profile-followers').textContent = formatForTenThousand(count || 0);
  }

  updateProfilePic(address?: string) {
    if (!address) return;
    this.profileImageURL = address;
    // The field keeps the plain address, while the picture gets what `freshPictures` makes of it.
    setPicture(this.el, freshPictures()(address));
    this.showInitial();
  }

  updateProfileInfo({ name, pronouns }: { name: string; pronouns: string }) {
    Object.assign(this, { name, pronouns });
    // `none` and a key that `PRONOUNS` lacks both leave the label blank; a label such as
    // `They/Them` would show as `(they/them)`.
    const label = pronouns !== 'none' && PRONOUNS[pronouns as keyof typeof PRONOUNS];
    this.part('profile-name').textContent = name;
    this.part('profile-pronouns').textContent = typeof label === 'string' ? `(${label.toLowerCase()})` : '';
    this.showInitial();
  }

  private showInitial() {
    // Destructuring takes the first code point, so a surrogate pair isn't split; a blank name
    // gives an empty initial.
    const [letter = ''] = this.name.trim();
    this.part('profile-initial').textContent = letter.toUpperCase();
    setShown(this.part('profile-initial'), !this.profileImageURL);
  }

  private onNameClick() {
    if (!app.user.isUserRegistered()) return askToRegister('profile_name');
    const { name, pronouns } = this;
    const dialog = profileEditModalInstance({
      name,
      pronouns,
      // The new values are in place before `onEdited` runs, so a listener can read `name` and
      // `pronouns` from here.
      updateProfileInfo: info => {
        this.updateProfileInfo(info);
        this.onEdited();
      },
    });
    if (!dialog.isOpen()) void dialog.open();
  }

  private async onEditPic() {
    if (!app.user.isUserRegistered()) return askToRegister('profile_image');
    if (!(await mayLeaveRoom())) return;
    // The profile may lie over the comments that it was opened from.
    closeAllModals();
    viewManager._popAll();
    void app.getInstance().showProfileImageCropper(this.profileImageURL);
  }

  private openList(list: PeopleListView) {
    const { playerId, creatorId, profileImageURL: profileImage, name: profileName } = this;
    // A second click must not stack the same list on itself.
    if (viewManager.isInFront(list)) return;
    void viewManager.push(list, { listViewData: { playerId, creatorId, profileImage, profileName } });
  }
}

/**
 * `void` makes the result `undefined`, which lets the click handlers return it to leave early.
 */
const askToRegister = (trigger: string) => void showAccountSetUp({ analyticsData: { trigger } });
