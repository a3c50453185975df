import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { engineApiUrl, WINDOW_OPEN_FEATURES, WRITER_REGISTRATION_LINK } from '../../config/environments';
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

/** The web page where the story, or one after its template, is written. Writers sign in there themselves. */
function writersPage({ templateId, disabledPrompt }: EpisodePlay['content']): string {
  const template = disabledPrompt ? null : templateId;
  const page = app.clientConfig.getObjectForKey(
    template ? CLIENT_CONFIG.EngineTemplateLink : CLIENT_CONFIG.EngineRegistrationLink,
  );
  const { url, override, includePlayerId } = page ?? {};
  const address = url ?? (template ? `${engineApiUrl}/create/template/` : WRITER_REGISTRATION_LINK);
  if (override) return address;
  const player = includePlayerId === 1 && app.user.userData.id;
  return [address.replace(/\/$/, ''), template, player].filter(Boolean).join('/');
}

export function prepareEditButton(play: EpisodePlay, button: HTMLElement) {
  if (play.state.isMultiplayer || !mayEdit(play)) return;
  button.textContent = play.state.isAuthor ? 'Edit in the engine' : 'Use this Template';
  button.addEventListener('click', () =>
    platform.openInApp(writersPage(play.content), '_blank', WINDOW_OPEN_FEATURES),
  );
  button.classList.remove('removed');
}
