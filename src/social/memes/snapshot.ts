/*
 * Runs the meme editor from opening to leaving. didLoad wires the controls once; didOpen works out
 * which meme it was given, sets savedId and a fresh scope, then hands the meme to place, which
 * fills the artboard and picks the tools that fit. Save, share and delete go through whileBusy,
 * whose flag holds back other taps in the meantime. The scope stands for one opening of the
 * screen: didClose ends it, which undoes the listeners and tells a late save or delete not to
 * navigate.
 */
import type { SavedMeme } from '../../../contracts/game-server/profiles';
import { app } from '../../app/registry';
import { INVITE_TYPE } from '../../config/enumerations';
import { DEVELOPER_MODE } from '../../config/flags';
import { Scope } from '../../core/scope';
import { takeBackButton } from '../../core/ui/back-button';
import { ConfirmModal } from '../../core/ui/dialogs/confirm-modal';
import { partsOf, setShown } from '../../core/ui/parts';
import { Screen } from '../../core/ui/screen';
import { whileLocked } from '../../core/ui/while-locked';
import { tellTryAgain } from '../notices';
import { Artboard } from './artboard';
import { characterStore, FRIEND } from './character-store';
import { copyOfTemplate } from './meme-templates';
import { snapshotScreen } from './snapshot.template';
import { SnapshotRenderer } from './snapshot-renderer';
import type { SnapshotTemplate } from './snapshot-templates';
import './memes.css';

declare module '../../app/registry' {
  interface Views {
    snapshot: Snapshot;
  }
}

function showGallery() {
  const view = app.getInstance();
  // The editor's address opens the gallery, too: kept in the history, it would cost a second step back.
  view.router.replace('memories');
  return view.showMemoriesScreen();
}

/** Gives a new meme's avatars the present looks of the player and the friend. */
function compile({ objects }: SnapshotTemplate) {
  // Writes into the given objects, so the meme must be a working copy. Spreading makes each props
  // a new object, and later changes to its top-level fields don't reach the source. Earlier props
  // are replaced whole, not merged.
  for (const object of objects) {
    if (object.type === 'avatar_other') object.props = { ...characterStore.get(FRIEND) };
    if (object.type === 'avatar_player')
      object.props = { ...app.playerAvatarManager.getNorvanStyleAvatarProperties() };
  }
}

/** The meme editor: a new meme from a template, or a saved one to look at, share or delete. */
export class Snapshot extends Screen {
  private readonly part = partsOf(this.el);
  private readonly artboard = new Artboard();
  private readonly confirm = new ConfirmModal();
  /**
   * Made at once so that didClose has a scope to end even when didOpen left for the gallery before
   * making its own.
   */
  private scope = new Scope();
  /** The working copy. */
  private meme!: SnapshotTemplate;
  /** Only while a saved meme is shown. */
  private savedId: string | undefined;
  private isDrawerOpen = false;
  /** A save, a share or a delete is running. */
  private isBusy = false;

  override get className() {
    return 'snapshot-screen';
  }

  override get showsHeader() {
    return false;
  }

  override get showsFooter() {
    return false;
  }

  protected override get template() {
    return snapshotScreen();
  }

  protected override didLoad() {
    const { part } = this;
    // Reads this.meme when called, not now, so the avatar editor returns to the current working
    // copy. That object has no uid, so didOpen treats it as a new meme and place puts in the
    // changed looks.
    const comeBack = () => app.getInstance().showSnapshotScreen(this.meme);
    const taps = {
      back: () => this.goBack(),
      template: () => this.setDrawer(true),
      done: () => this.setDrawer(false),
      self: () => characterStore.editSelf(comeBack),
      friend: () => characterStore.edit(FRIEND, comeBack),
      save: () => this.whileBusy('save', () => this.save()),
      share: () => this.whileBusy('share', () => this.share()),
      delete: () => this.whileBusy('delete', () => this.delete()),
    };
    // Each key must match a class in the template: 'done' is looked up as snapshot-done. While an
    // action runs, the tap is dropped, not queued.
    for (const [name, tap] of Object.entries(taps))
      part(`snapshot-${name}`).onclick = () => this.isBusy || tap();
    part('snapshot-area').append(this.artboard.el);
    // Listens in the capture phase to see a tap before the artboard inside the area does; tapArea
    // can then stop it from getting there.
    part('snapshot-area').addEventListener('click', event => this.tapArea(event), { capture: true });
    part('snapshot-drawer').onclick = ({ target }) => {
      // A tap between the buttons has no template to offer and changes nothing. A chosen one
      // replaces the working copy, while the drawer stays open for another choice until Done or a
      // tap on the picture.
      const meme = copyOfTemplate((target as Element).closest('button')?.dataset.template ?? '');
      if (meme && !this.isBusy) this.place(meme);
    };
    // Nothing waits for these requests or uses their results here, and allSettled keeps a failed
    // one from becoming an unhandled rejection.
    void Promise.allSettled([
      app.rewardCodes.getRewardCode(INVITE_TYPE.Memes),
      app.rewardCodes.getInviterReward(),
    ]);
  }

  /** Takes a template's id, the working copy on the way back from the avatar editor, or a saved meme. */
  override didOpen(source: string | SnapshotTemplate | SavedMeme) {
    // The uid marks a saved meme. A string is looked up as a template's id, and any other object
    // is taken as the working copy itself.
    const isSaved = typeof source === 'object' && 'uid' in source;
    const meme = typeof source === 'string' ? copyOfTemplate(source) : isSaved ? source.data : source;
    // An id without a template ends here, before the scope or the tools are touched.
    if (!meme) return void showGallery();
    // Must be set before place, which tells a new meme from a saved one by it.
    this.savedId = isSaved ? source.uid : undefined;
    this.scope = new Scope();
    this.scope.add(() => this.artboard.clear());
    const goBack = () => {
      // The first step back closes the drawer, and the next one leaves. During a save, share or
      // delete it does nothing.
      if (this.isDrawerOpen) this.setDrawer(false);
      else if (!this.isBusy) void this.goBack();
    };
    // A step back in the history would lose a new meme without a question.
    this.scope.add(takeBackButton(goBack, () => !isSaved));
    this.hideToolsWhileTyping();
    this.setDrawer(false);
    this.place(meme);
  }

  override didClose() {
    this.scope.end();
  }

  /** Else the keyboard would push the tools up over the picture. */
  private hideToolsWhileTyping() {
    const { style } = this.part('snapshot-tools');
    const show = () => style.removeProperty('visibility');
    // Moving from one input to another fires focusout before focusin, so the tools end up hidden
    // again.
    this.scope.listen(document, 'focusin', ({ target }) => {
      if (target instanceof HTMLInputElement) style.visibility = 'hidden';
      else show();
    });
    this.scope.listen(document, 'focusout', show);
    // Closing the screen with an input in focus could otherwise leave the tools hidden at the next
    // opening.
    this.scope.add(show);
  }

  private place(meme: SnapshotTemplate) {
    const { part } = this;
    const isNew = this.savedId === undefined;
    // False for a saved meme whatever it holds, since its avatars can't be changed any more. A new
    // meme with a player but no friend shows Self and hides Friend.
    const has = (type: string) => isNew && meme.objects.some(object => object.type === type);
    this.meme = meme;
    // Has to come before the artboard gets the meme, or it would be handed the old looks. A saved
    // meme keeps the looks it was saved with.
    if (isNew) compile(meme);
    setShown(part('snapshot-save'), isNew);
    setShown(part('snapshot-template'), isNew);
    setShown(part('snapshot-self'), has('avatar_player'));
    setShown(part('snapshot-friend'), has('avatar_other'));
    setShown(part('snapshot-delete'), !isNew);
    void this.artboard.place(meme, isNew);
  }

  private setDrawer(isOpen: boolean) {
    this.isDrawerOpen = isOpen;
    // Keeps the closed drawer's buttons out of reach of taps and the keyboard.
    this.part('snapshot-drawer').inert = !isOpen;
    setShown(this.part('snapshot-tools'), !isOpen);
    setShown(this.part('snapshot-selecting'), isOpen);
  }

  private tapArea(event: Event) {
    // With the drawer open, a tap on the picture closes the drawer and does nothing to the meme.
    // Otherwise the tap goes on to the artboard.
    if (this.isDrawerOpen || this.isBusy) event.stopPropagation();
    this.setDrawer(false);
  }

  private async goBack() {
    // A second step back while the question is open must not ask it again.
    if (this.confirm.isOpen()) return;
    const question = 'Are you sure? You will lose your unsaved meme.';
    if (this.savedId !== undefined || (await this.confirm.open(question))) await showGallery();
  }

  /** After a failure the editor stays as it is. */
  private async whileBusy(button: string, action: () => Promise<void>) {
    // The catch stands before the reset, so a failed action frees the other controls too.
    this.isBusy = true;
    await whileLocked(this.part(`snapshot-${button}`), action).catch(tellTryAgain);
    this.isBusy = false;
  }

  private async save() {
    // Holds on to this opening's meme and scope, because the screen may be closed and opened with
    // another meme during the waits below.
    const { meme, scope } = this;
    const previewImage = await SnapshotRenderer.render(meme, 512, 'image/jpeg', 0.125);
    const isSaved = await app.Managers.serverGateway.addUserMeme({ ...meme, previewImage });
    // Turns a refusal into the same path as a network error: whileBusy tells the reader, and the
    // gallery isn't shown.
    if (!isSaved) throw new Error('The server did not take the meme.');
    this.report('meme_saved', 'create');
    if (!scope.isEnded) await showGallery();
  }

  private async share() {
    const picture = await SnapshotRenderer.render(this.meme, 1024, 'image/jpeg', 0.75, true);
    // iPads can also give MacIntel as their platform but have touch points, so this matches
    // desktop Macs. There the picture opens in a window and no share is reported.
    if (DEVELOPER_MODE && navigator.platform === 'MacIntel' && !navigator.maxTouchPoints) {
      return void window.open(URL.createObjectURL(picture));
    }
    const sharing = app.socialSharing;
    await sharing.shareFile(await sharing.createTempFile(picture, 'jpg'));
    this.report('meme_shared', 'share');
  }

  private async delete() {
    const { savedId, scope } = this;
    // Declining is no failure: it returns quietly and the meme stays on screen.
    if (!savedId || !(await this.confirm.open('Are you sure you want delete this meme?'))) return;
    if (!(await app.Managers.serverGateway.deleteMeme(savedId))) throw new Error('The server kept the meme.');
    this.report('meme_deleted');
    if (!scope.isEnded) await showGallery();
  }

  private report(event: string, activity?: 'create' | 'share') {
    // The id in the meme's own data, not the uid of a saved one. A deletion passes no activity and
    // so reaches analytics but not the activity log.
    const template = this.meme.id;
    app.Managers.analytics.logEvent(event, { player_id: app.user.id, template_id: template });
    if (activity) void app.activityLog.add('meme', activity, { template });
  }
}
