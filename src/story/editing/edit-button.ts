import { app } from '../../app/registry';
import { writersPage } from '../../app/writers-page';
import { WINDOW_OPEN_FEATURES } from '../../config/environments';
import { platform } from '../../platform/platform';
import type { EpisodePlay } from '../episode-play';
import type { TemplateUser } from '../state/screen-state';

type AuthorId = number | null | undefined;

/** Some templates are open to chosen writers only. */
export const checkIfUserCanAccessPrompt = (userId: AuthorId, users: readonly TemplateUser[]) =>
  Boolean(userId) && users.some(({ id, story_role }) => id === userId && story_role === 'exclusive-access');

/** Whether this reader may go on writing the story: its author, and whoever may use the book as a template. */
export function mayEdit({ state, content, metadata }: EpisodePlay): boolean {
  const { authorId } = app.user.userData;
  const storyAuthorId = content.setting.author?.id ?? metadata.book.author?.id ?? 0;
  const ownIds: AuthorId[] = [app.Managers.engineService.authorData?.id, authorId || undefined];
  state.isAuthorForEditButton = ownIds.includes(storyAuthorId);
  if (state.episodesCount !== 1) return false;
  if (state.isAuthor || state.isAuthorForEditButton) return true;
  return state.isPrompt && (!state.isExclusiveAccess || checkIfUserCanAccessPrompt(authorId, state.users));
}

export function prepareEditButton(play: EpisodePlay, button: HTMLElement) {
  if (play.state.isMultiplayer || !mayEdit(play)) return;
  button.textContent = play.state.isAuthor ? 'Edit in the engine' : 'Use this Template';
  const { templateId, disabledPrompt } = play.content;
  button.addEventListener('click', () =>
    platform.openInApp(writersPage(disabledPrompt ? null : templateId), '_blank', WINDOW_OPEN_FEATURES),
  );
  button.classList.remove('removed');
}
