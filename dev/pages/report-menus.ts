/*
 * Opens the report menus of a live stream without a real room, and shows a composer that refuses
 * some texts. The page swaps in a multiplayer server whose two report calls succeed at once, and
 * inRoom sets the room's ids just before a menu opens. The former server comes back when the scope
 * ends.
 */
import { app } from '../../src/app/registry';
import { sleep } from '../../src/core/timing/waits';
import { Composer } from '../../src/core/ui/components/composer';
import { multiplayer } from '../../src/multiplayer/feature';
import { multiplayerManager } from '../../src/multiplayer/multiplayer-manager';
import { reportMenus } from '../../src/social/menus/report-menus';
import type { DevelopmentPage } from '../development-page';
import { examples, section } from '../examples';
import { signIn } from '../sign-in';

const MESSAGE = {
  messageId: 'sample-message',
  message: 'Cheap hearts here!',
  messageUserId: 'sample-account',
};

/**
 * Sets who hosts before calling open, so the menu finds the ids in place. With host true, hostId
 * is the signed-in player's own id; with false it is 'sample-host', which makes the player a
 * guest.
 */
function inRoom(host: boolean, open: () => unknown) {
  Object.assign(multiplayerManager, { multiplayerId: 1, hostId: host ? app.user.id : 'sample-host' });
  return open();
}

export const page: DevelopmentPage = {
  title: 'Report menus and composer',
  group: 'Social',
  intro: 'The menus of a live stream, outside a room.',
  async open(host, scope) {
    await signIn();
    // Kept for the cleanup below, and read before the next statement replaces it.
    const server = app.Managers.serverMultiplayer;
    // The servers would refuse a report of a room that doesn't exist.
    app.Managers.serverMultiplayer = Object.assign(multiplayer.managers!.serverMultiplayer!(), {
      reportLivestream: async () => ({ success: true, typeName: 'Livestream' }),
      reportLivestreamMessage: async () => ({ success: true, typeName: 'Message' }),
    });
    scope.add(() => Object.assign(app.Managers, { serverMultiplayer: server }));
    examples(host, 'Menus', {
      'Livestream, for a guest': () => inRoom(false, () => reportMenus.openLivestreamMenu()),
      'Livestream, for the host': () => inRoom(true, () => reportMenus.openLivestreamMenu()),
      'Chat message': () => inRoom(true, () => reportMenus.openLivestreamMenu('chat', MESSAGE)),
    });
    // Waits 800 ms, long enough to see the composer while it sends, then resolves to false for a
    // text with "!". "Hello" gives true, "Hello!" gives false; neither rejects.
    const submit = (text: string) => sleep(800).then(() => !text.includes('!'));
    const { el } = new Composer(scope, { submit });
    el.style.width = '100%';
    section(host, 'Composer; a text with "!" is refused').append(el);
  },
};
