/*
 * Decides whether the reader may go on writing the story and, if so, shows the button for it.
 * prepareEditButton rules out rooms and the results first, then asks mayEdit, which also writes
 * isAuthorForEditButton into the shared state. ENABLE_CREATION_TOOLS picks what a click opens: the
 * creation tools or the writers' page.
 */
import { writersPage } from '../../app/writers-page';
import { STORY_STATE } from '../../config/enumerations';
import { WINDOW_OPEN_FEATURES } from '../../config/environments';
import { ENABLE_CREATION_TOOLS } from '../../config/flags';
import { partsOf, setShown } from '../../core/ui/parts';
import { platform } from '../../platform/platform';
import type { EpisodePlay } from '../episode-play';
import type { TemplateUser } from '../state/screen-state';
import { creationToolsEntry } from './creation-tools-entry';

type AuthorId = number | null | undefined;

/** Some templates are open to chosen writers only. */
export const checkIfUserCanAccessPrompt = (userId: AuthorId, users: readonly TemplateUser[]) =>
  Boolean(userId) && users.some(({ id, story_role }) => id === userId && story_role === 'exclusive-access');

/** Whether this reader may go on writing the story: its author, and whoever may use the book as a template. */
export function mayEdit({ state, content, metadata, partners }: EpisodePlay): boolean {
  const { authorId } = partners.user.userData;
  const storyAuthorId = (content.author ?? content.setting.author)?.id ?? metadata.book.author?.id ?? 0;
  // An authorId of 0 becomes undefined, because 0 also stands for an unknown story author above
  // and the two would match.
  const ownIds: AuthorId[] = [partners.engineService.authorData?.id, authorId || undefined];
  // Set before the episodes are counted, so the state is up to date even when the answer below is
  // no.
  state.isAuthorForEditButton = ownIds.includes(storyAuthorId);
  if (state.episodesCount !== 1) return false;
  if (state.isAuthor || state.isAuthorForEditButton) return true;
  return state.isPrompt && (!state.isExclusiveAccess || checkIfUserCanAccessPrompt(authorId, state.users));
}

export function prepareEditButton(play: EpisodePlay, screen: HTMLElement) {
  const { state, content, scope } = play;
  // A refusal leaves the button as it is; it is shown by the last line alone, once its click has a
  // listener.
  if (state.isMultiplayer || state.currentState === STORY_STATE.Results || !mayEdit(play)) return;
  const part = partsOf(screen);
  const button = part('story-edit-button');
  if (ENABLE_CREATION_TOOLS) {
    scope.listen(button, 'click', creationToolsEntry(play, part('story-cover-prompt-info-modal')));
  } else {
    const template = content.disabledPrompt ? null : content.templateId;
    button.textContent = state.isAuthor ? 'Edit in the engine' : 'Use this Template';
    scope.listen(button, 'click', () =>
      platform.openInApp(writersPage(template), '_blank', WINDOW_OPEN_FEATURES),
    );
  }
  setShown(button, true);
}
