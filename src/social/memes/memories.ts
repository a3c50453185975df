/*
 * Shows the gallery of memes and leads from it to the snapshot screen and the avatar editor. The
 * lasting parts and one click handler are set up on loading; each opening refills the character
 * picker and fetches the saved memes again. Two separate run counters guard the friend's picture
 * and the meme list, so retrying the list does not discard a picture that is still being drawn.
 */
import type { SavedMeme } from '../../../contracts/game-server/profiles';
import { app } from '../../app/registry';
import { El } from '../../core/elements';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { html } from '../../core/markup';
import { setBackgroundImageURL } from '../../core/pictures/images';
import { CharacterPicker } from '../../core/ui/components/character-picker';
import { emptyState, failureState, loadingShapes } from '../../core/ui/load-states';
import { partsOf } from '../../core/ui/parts';
import { Screen } from '../../core/ui/screen';
import { backToProfile } from '../profile/back-to-profile';
import { profilePageTabs } from '../profile/profile-page-tabs';
import { characterStore, FRIEND } from './character-store';
import { templateStrip } from './meme-templates';
import './memes.css';

declare module '../../app/registry' {
  interface Views {
    memories: Memories;
  }
}

const SELF = 'self';

/**
 * The tile handles its own click. It carries no data attributes, so the screen's handler, which
 * the click also reaches, does nothing with it.
 */
function savedTile(meme: SavedMeme) {
  const picture = El('img', { src: meme.url, alt: 'Saved meme', loading: 'lazy' });
  const onclick = () => app.getInstance().showSnapshotScreen(meme);
  return El('button', { type: 'button', className: 'meme-tile', onclick }, picture);
}

/** The gallery: the two characters, the templates and the player's saved memes. */
export class Memories extends Screen {
  private readonly part = partsOf(this.el);
  private readonly picker = new CharacterPicker();
  private readonly opening = new Latest();
  private readonly loading = new Latest();
  private removeBackHook = () => {};

  override get className() {
    return 'memories-screen';
  }

  protected override get template() {
    return html`
      <header><h2>Avatars</h2><p>Customize you and your friend!</p></header>
      <div class="memories-characters"></div>
      <header><h2>Create shots</h2><p>Make original shots from a template!</p></header>
      ${templateStrip()}
      <header><h2>Your story memes</h2></header>
      <div class="memories-saved"></div>`;
  }

  protected override didLoad() {
    this.el.prepend(profilePageTabs('memes'));
    this.picker.appendTo(this.part('memories-characters'));
    // At a start the picture may arrive after the screen.
    app.user.on('profilePicUpdate', () => {
      // Before the first opening the picker has no such entry. Nothing is lost then, as opening
      // reads the picture's address afresh.
      const own = this.el.querySelector<HTMLElement>(`[data-id="${SELF}"] .character-picker-pic`);
      if (own) setBackgroundImageURL(own, app.user.profilePicUrl);
    });
    this.el.onclick = ({ target }) => {
      // The click may land on an image inside a button, hence the search upwards. Outside a button
      // the empty object leaves all three names undefined.
      const { template, id, type } = (target as Element).closest('button')?.dataset ?? {};
      const view = app.getInstance();
      const comeBack = () => view.showMemoriesScreen();
      if (template) void view.showSnapshotScreen(template);
      // This is the "data-type" attribute, not the button's own type, so template tiles and tabs
      // don't pass as characters by being buttons.
      if (type !== 'character') return;
      void (id === SELF ? characterStore.editSelf(comeBack) : characterStore.edit(FRIEND, comeBack));
    };
  }

  override didOpen() {
    this.removeBackHook = backToProfile();
    // Drops a friend's picture that was requested at an earlier opening; it would otherwise add a
    // second friend to the refilled picker.
    const run = this.opening.start();
    void this.loadMemes();
    this.picker.clear();
    // Pushed at once, while the friend waits for a drawing, so the player comes first. If that
    // drawing fails, the player stands alone.
    this.picker.push({ key: SELF, name: 'You', imageURL: app.user.profilePicUrl });
    characterStore.getPic(FRIEND).then(
      imageURL => run.isStale || this.picker.push({ key: FRIEND, name: 'Friend', imageURL }),
      error => log.warn("[MEMES] The friend's picture could not be drawn.", error),
    );
  }

  override didClose() {
    this.removeBackHook();
  }

  private async loadMemes(): Promise<void> {
    const run = this.loading.start();
    // Loading shapes, results and failures all pass through here, so an overtaken run can replace
    // nothing that a newer one shows.
    const show = (content: HTMLElement) =>
      run.isStale || this.part('memories-saved').replaceChildren(content);
    show(loadingShapes('covers', 3));
    try {
      const { memes = [] } = await app.Managers.serverGateway.getUserMemes();
      if (memes.length) show(El('div', 'memories-grid', memes.map(savedTile)));
      else show(emptyState({ drawing: 'heart', text: "You haven't saved any story memes." }));
    } catch (error) {
      log.warn('[MEMES] The memes could not be listed.', error);
      // A retry starts a new run, and so begins with the loading shapes again.
      show(failureState(() => this.loadMemes()));
    }
  }
}
