/*
 * Builds what stands under each profile tab, a grid of books or the operators' notice when there
 * are none, and handles the taps on it. A tapped book is looked up and its cover page shown, while
 * one of the viewer's own drafts goes to the creation tools if its episode can be found. Lookups
 * take time, so openCover checks the scope before it shows a page or a notice.
 */
import type { BookCounts } from '../../../../contracts/game-server/content';
import type { PlayerProfile } from '../../../../contracts/game-server/profiles';
import { mayLeaveRoom } from '../../../app/may-leave-room';
import { app } from '../../../app/registry';
import { CLIENT_CONFIG } from '../../../config/client-config';
import { GUEST_NAME, NETWORK_FAILURE } from '../../../config/texts';
import { El } from '../../../core/elements';
import { createElement, html, sanitize, TrustedMarkup } from '../../../core/markup';
import type { Scope } from '../../../core/scope';
import { formatForThousands } from '../../../core/text/formats';
import { disableButtonToPreventDoubleClick } from '../../../core/touch/taps';
import { closeAllModals } from '../../../core/ui/dialogs/close-all-modals';
import { showNotice } from '../../../core/ui/dialogs/notification-modal';
import { type IconName, icon } from '../../../core/ui/icons';
import { loadNotice } from '../../../core/ui/load-states';
import { viewManager } from '../../../core/ui/pages/view-manager';
import { platform } from '../../../platform/platform';
import type { OwnBook } from './own-books';
import { findBook, type GridEntry, storyGrid } from './story-grid';

export interface StoryTab {
  profile: PlayerProfile;
  isSelf: boolean;
  entries: readonly GridEntry[];
  stats: ReadonlyMap<string, BookCounts>;
}

/** The operators' text for an empty tab, with the profile's name in it. */
function emptyNotice(drawing: IconName, key: `profile-${'own-games' | 'games' | 'favorites'}`, name: string) {
  // The operators' text is sanitized before the name goes in. The replacement is a function, so
  // "$&" in a name isn't read as a pattern, and only the first "_username_" is replaced.
  const { text } = sanitize('links', app.clientConfig.getValue(CLIENT_CONFIG.EmpyStateText, key) ?? '');
  const named = new TrustedMarkup(
    text.replace('_username_', () => html`<bdi dir="auto">${name || GUEST_NAME}</bdi>`.text),
  );
  const notice = createElement(loadNotice({ drawing: icon(drawing), text: named }));
  // Every click is stopped, so that a link opens through the platform and doesn't lead this page
  // away. Clicks beside a link do nothing.
  notice.onclick = event => {
    const link = (event.target as Element).closest('a');
    event.preventDefault();
    if (link?.href) void platform.openInBrowser(link.href);
  };
  return notice;
}

/** Resolves with the book once its cover page is on its way in. */
async function openCover(scope: Scope, id: string) {
  // A failed lookup and an unknown book both end as null and show the same notice.
  const book = await findBook(id).catch(() => null);
  if (scope.isEnded) return null;
  if (book) void app.storyCover.show(book);
  else showNotice(NETWORK_FAILURE);
  return book;
}

/** False when the engine doesn't know the draft's episode. */
async function openDraft({ internal_uuid, id }: OwnBook) {
  const uuid = internal_uuid ?? (await app.findInternalEpisodeUuid(id).catch(() => null));
  if (!uuid) return false;
  // Staying in the room counts as handled: true keeps openGame from showing the cover page
  // instead. Nothing has been closed by then.
  if (!(await mayLeaveRoom())) return true;
  closeAllModals();
  viewManager._popAll();
  void app.getInstance().showCreationToolsEditEpisode(uuid);
  return true;
}

async function openGame(scope: Scope, entry: GridEntry) {
  if (!disableButtonToPreventDoubleClick('creator_story_view_click')) return;
  const { analytics } = app.Managers;
  const own = typeof entry === 'string' ? undefined : entry;
  // A draft whose episode is found ends here. A published own book, a draft without a known
  // episode and a plain id go on to the cover page, own books by their bookUuid.
  if (!(own?.isDraft && (await openDraft(own)))) {
    const book = await openCover(scope, own?.bookUuid ?? String(entry));
    if (book?.isPrompt) {
      const { uuid: episode_id, revision } = book.episodes[0] ?? {};
      analytics.logEvent('use_this_prompt', { location: 'profile', story_id: book.id, episode_id, revision });
    }
  }
  // Logged even when no page has opened, with the own book's id or else the entry itself.
  analytics.logEvent('profile_story_selected', { story_id: own?.id ?? entry });
}

/** The books that a creator wrote; the viewer's own ones with their drafts. */
export function creatorStoryView(scope: Scope, { profile, isSelf, entries, stats }: StoryTab) {
  return entries.length
    ? storyGrid(scope, { entries, stats, isFiltered: false, open: entry => openGame(scope, entry) })
    : emptyNotice('bell', isSelf ? 'profile-own-games' : 'profile-games', profile.username);
}

/**
 * An undefined count reads as 0. Only 1 goes without the "s", so 0 gives "Decisions".
 */
const figure = (count = 0, noun: string) =>
  html`<div><b>${formatForThousands(count)}</b> <span>${noun}${count !== 1 && 's'}</span></div>`;

/** A player's favourite books, under the counts of what they have read. */
export function favoriteStoryView(scope: Scope, { profile, entries, stats }: StoryTab) {
  // The favourites arrive as strings, so String merely satisfies the type; an own book could not
  // be opened this way.
  const open = (entry: GridEntry) =>
    disableButtonToPreventDoubleClick('favorite_story_view_click') && openCover(scope, String(entry));
  const counters = createElement(html`
    <div class="profile-counters">
      ${figure(profile.decisionCount, 'Decision')}
      ${figure(profile.storyCount, 'Episode')}
    </div>`);
  const books = entries.length
    ? storyGrid(scope, { entries, stats, isFiltered: true, open })
    : emptyNotice('heart', 'profile-favorites', profile.username);
  return El('div', {}, [counters, books]);
}
