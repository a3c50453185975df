/*
 * Handles the edit button of a story, leading to the creation tools either directly or through a
 * popup with the revenue terms. Both ways end in showCreationTools, where a flag in the play's
 * state keeps a second opening from starting. The reader's own episode is looked up first, and if
 * no id is found, a dialog offers the web engine instead.
 */
import { writersPage } from '../../app/writers-page';
import { PromptTagsPopup } from '../../catalog/templates/prompt-tags-popup';
import { WINDOW_OPEN_FEATURES } from '../../config/environments';
import { runtime } from '../../config/runtime';
import { sameId } from '../../core/data/same-id';
import { ConfirmModal } from '../../core/ui/dialogs/confirm-modal';
import { platform } from '../../platform/platform';
import type { EpisodePlay } from '../episode-play';

/**
 * One flag is enough. The answer decides between editing and copying, and whether the popup is
 * skipped.
 */
const isOwnStory = ({ state }: EpisodePlay) => state.isAuthor || state.isAuthorForEditButton;

/** The lookup doesn't tell an episode that has no draft from a request that failed. */
async function offerWebEngine() {
  const isWanted = await new ConfirmModal().open(
    'This episode couldn’t be opened in the phone’s editor. You can go on writing it in the web engine.',
    { okLabel: 'Open engine', cancelLabel: 'Cancel' },
  );
  if (isWanted) platform.openInApp(writersPage(), '_blank', WINDOW_OPEN_FEATURES);
}

/** The author edits the episode, anybody else a copy of the book. Tells whether the tools opened. */
async function openTools(play: EpisodePlay) {
  const { findInternalEpisodeUuid, getInstance } = play.partners;
  const view = getInstance();
  const { bookId: bookUuid, episodeId } = play.state;
  if (!isOwnStory(play)) {
    const { promptRequireLegal: documents } = play.openedWith;
    // Anything but a list is passed on as undefined.
    const promptRequireLegal = Array.isArray(documents) ? documents : undefined;
    return view.showCreationToolsCloneBook({ bookUuid, episodeId, promptRequireLegal });
  }
  const uuid = await findInternalEpisodeUuid(episodeId!).catch(() => null);
  // The story may have ended during the lookup; then neither tools nor dialog should appear.
  if (play.isOver) return false;
  if (uuid) return view.showCreationToolsEditEpisode(uuid);
  // Not awaited: returning false at once makes the edit button work again while the dialog is
  // still open.
  void offerWebEngine();
  return false;
}

async function showCreationTools(play: EpisodePlay) {
  if (play.state.isGoingToCreationTools) return;
  play.state.isGoingToCreationTools = true;
  // The flag ends up holding the result: after false the next tap tries again, after true further
  // taps do nothing as long as it stays set.
  play.state.isGoingToCreationTools = await openTools(play);
}

/** Returns the edit button's action: the creation tools, after the terms of a template that shares revenue. */
export function creationToolsEntry(play: EpisodePlay, popupHost: HTMLElement) {
  const { state, scope } = play;
  const popup = new PromptTagsPopup(popupHost);
  popup.setButtonClickCallback(() => void showCreationTools(play));
  // Ties the popup to the play's scope, so it doesn't outlast the story.
  scope.add(() => popup.hidePopup());
  return () => {
    play.partners.analytics.logEvent('mobile_tools_edit_clicked', {
      story_id: state.storyUUID,
      episode_id: state.episodeId,
      revision: state.storyRevision,
      is_author: isOwnStory(play),
    });
    const hidesShare = runtime.HIDE_REVENUE_SPLIT_AUTHOR_IDS.some(id =>
      sameId(id, play.content.setting.author?.id),
    );
    // The popup appears only for somebody else's story that shares revenue and whose author isn't
    // on the list. Its button then opens the tools.
    if (hidesShare || isOwnStory(play) || !state.isSpinOffRevenue) return void showCreationTools(play);
    popup.displayPopup({
      episodeTitle: state.bookTitle,
      btnTitle: 'Use it',
      royaltyValue: state.spinOffRevenueShare,
    });
  };
}
