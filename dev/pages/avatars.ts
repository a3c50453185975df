/*
 * Loads the avatar system, draws the links between three views and opens the one that the address
 * names. The model is built from the loaded system, so the loading has to come first.
 */
import './avatars/avatars.css';
import { AvatarModel } from '../../src/avatar/model/avatar-model';
import { getAvatarSystem, loadAvatarSystem } from '../../src/avatar/system/load-avatar-system';
import { html, setMarkup } from '../../src/core/markup';
import type { DevelopmentPage } from '../development-page';
import { openCharacter } from './avatars/character';
import { openCrowd } from './avatars/crowd';
import { openOwnAvatar } from './avatars/own-avatar';

const VIEWS = { character: openCharacter, crowd: openCrowd, own: openOwnAvatar };

/** Characters and everything they can wear; "#avatars/crowd" and "#avatars/own" open the other views. */
export const page: DevelopmentPage = {
  title: 'Characters',
  group: 'Stories',
  async open(host, scope) {
    await loadAvatarSystem();
    AvatarModel.build(getAvatarSystem());
    // “#avatars/crowd” splits into “#avatars” and “crowd”, while “#avatars” alone leaves this
    // undefined, which opens the character view. A name without a view leaves the main element
    // empty.
    const name = location.hash.split('/')[1] as keyof typeof VIEWS | undefined;
    setMarkup(
      host,
      html`<nav class="avatar-views">
          <a href="#avatars">Closet</a><a href="#avatars/crowd">Crowd</a><a href="#avatars/own">My avatar</a>
        </nav>
        <main></main>`,
    );
    await VIEWS[name ?? 'character']?.(host.querySelector('main')!, scope);
  },
};
