import { tellNetworkFailure } from '../../app/tell-network-failure';
import type { PageView } from '../../core/ui/pages/page-view';
import { viewManager } from '../../core/ui/pages/view-manager';
import type { LivestreamMenuKind, ReportedChatMessage } from './livestream-popup-menu';
import type { ReportedBook } from './story-user-popup-menu';

declare module '../../app/registry' {
  interface App {
    reportMenus: typeof reportMenus;
  }
}

let isOpen = false;

/** Resolves when the menu has closed. A second tap, while its code loads, opens no second one. */
async function open(create: () => Promise<PageView>) {
  if (isOpen) return;
  isOpen = true;
  try {
    await viewManager.push(await create());
  } catch (error) {
    console.warn('[UI] A menu could not be loaded.', error);
    void tellNetworkFailure();
  } finally {
    isOpen = false;
  }
}

export const reportMenus = {
  openStoryMenu: (book: ReportedBook) =>
    open(async () => new (await import('./story-user-popup-menu')).StoryUserPopupMenu(book)),

  /** For the room that the player is in. */
  openLivestreamMenu: (kind: LivestreamMenuKind = 'livestream', message?: ReportedChatMessage) =>
    open(async () => new (await import('./livestream-popup-menu')).LivestreamPopupMenu(kind, message)),
};
