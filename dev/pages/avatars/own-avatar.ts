/*
 * Compares the avatar stored on this device with the one the server returns, and offers actions
 * that change either side or make a request fail. A click runs the action found under the button's
 * label, shows an error as a toast and then reads both sides again. Signing in and creating the
 * player avatars come first, because the actions and the refresh use the avatar manager.
 */
import type { StoredAvatar } from '../../../contracts/game-server/profiles';
import type { CharacterProperties } from '../../../contracts/story-content';
import { app } from '../../../src/app/registry';
import { createPlayerAvatars } from '../../../src/avatar/create-player-avatars';
import { AvatarCanvasElement } from '../../../src/avatar/views/avatar-canvas-element';
import { html, setMarkup } from '../../../src/core/markup';
import type { Scope } from '../../../src/core/scope';
import { Toast } from '../../../src/core/ui/toast';
import { norvanStorage } from '../../../src/storage/norvan-storage';
import { rehearse } from '../../rehearse';
import { signIn } from '../../sign-in';
import { randomLook } from './random-look';

/**
 * The keys serve twice, as the labels of the buttons and as the names by which the click listener
 * finds the action.
 */
const ACTIONS = {
  'Another look': () => app.playerAvatarManager.setNorvanStyleAvatarProperties(randomLook()),
  'The same, but the upload fails': async () => {
    // Awaited before the look changes, so that the failure is arranged by the time the upload is
    // sent.
    await rehearse({ path: '/updateUserAvatarV2', status: 500 });
    app.playerAvatarManager.setNorvanStyleAvatarProperties(randomLook());
  },
  'Log in': () => app.playerAvatarManager.initialize(),
  'Log in, but the server fails': async () => {
    // The failure has to be arranged before the manager asks for the avatar.
    await rehearse({ path: '/getUserAvatarV2', status: 500 });
    await app.playerAvatarManager.initialize();
  },
  'Clear this device': () => norvanStorage.delete('playerAvatarConfig'),
  'Reload the page': () => location.reload(),
};

/** The reader's own avatar on this device and on the server. */
export async function openOwnAvatar(host: HTMLElement, scope: Scope) {
  await signIn();
  createPlayerAvatars(text => void Toast.show({ title: text }));
  setMarkup(
    host,
    html`<div class="pair">
        <figure><div></div><figcaption>This device <small></small></figcaption></figure>
        <figure><div></div><figcaption>The server <small></small></figcaption></figure>
      </div>
      <div class="chips">
        ${Object.keys(ACTIONS).map(name => html`<button type="button" class="button button--secondary button--small">${name}</button>`)}
      </div>`,
  );
  // Relies on the order in the markup: the device first, the server second.
  const [device, server] = host.querySelectorAll('figure');

  // Without a look the place is emptied, so that no earlier picture stays beside a note such as
  // “none”.
  function show(figure: Element | undefined, look: CharacterProperties | undefined, note = '') {
    const place = figure!.querySelector('div')!;
    figure!.querySelector('small')!.textContent = note;
    if (look) AvatarCanvasElement.drawAvatarIntoElement(look, place);
    else place.replaceChildren();
  }
  // The device side is drawn before the server is asked, so it does not wait for the answer. Its
  // note is “nothing stored” without a record, “not sent yet” when the record has something
  // unsent, and the avatar's name otherwise.
  async function refresh() {
    const stored = norvanStorage.readJSON<{ avatarName: string; unsent?: object }>('playerAvatarConfig');
    show(
      device,
      stored ? app.playerAvatarManager.getNorvanStyleAvatarProperties() : undefined,
      !stored ? 'nothing stored' : stored.unsent ? 'not sent yet' : stored.avatarName,
    );
    const { avatars } = await app.Managers.serverGateway.getUserAvatarV2('norvan');
    // Only the first avatar counts. The cast admits undefined because the list may be empty, and
    // the note then reads “none”.
    const [avatar] = avatars as (StoredAvatar | undefined)[];
    show(server, avatar?.properties as CharacterProperties | undefined, avatar ? avatar.name : 'none');
  }
  // Clicks elsewhere yield a text that is no key of the actions and are ignored.
  scope.listen(host, 'click', async ({ target }) => {
    const action = ACTIONS[(target as Element).textContent as keyof typeof ACTIONS];
    if (!action) return;
    // Some actions return a promise and others nothing; wrapping the result lets one catch serve
    // both.
    await Promise.resolve(action()).catch(error => Toast.show({ title: String(error.message) }));
    // Runs after a failed action, too. The delay leaves time for work that an action has started
    // without awaiting it.
    scope.after(300, () => void refresh());
  });
  await refresh();
}
