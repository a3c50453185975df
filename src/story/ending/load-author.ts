import type { EpisodeContent } from '../../../contracts/story-content';
import { log } from '../../core/log';
import type { Scope } from '../../core/scope';
import { askUntilAnswered } from '../../core/timing/ask-until-answered';
import type { AuthorRecord } from '../state/screen-state';
import type { StoryPartners } from '../story-partners';

/**
 * The episode's author as the game server knows them; nothing without one, or when the server fails. A caller that
 * names its scope waits for a lost network.
 */
export async function loadAuthor(
  server: Pick<StoryPartners['serverGateway'], 'getAuthorUserData' | 'getCreatorInfo'>,
  content: EpisodeContent,
  scope?: Scope,
): Promise<AuthorRecord | undefined> {
  const author = content.author ?? content.setting.author;
  if (!author?.id) return undefined;
  const ask = () => Promise.all([server.getCreatorInfo(author.id), server.getAuthorUserData(author.id)]);
  try {
    const [info, user] = await (scope ? askUntilAnswered(scope, ask) : ask());
    return {
      id: author.id,
      name: author.name || info.authorFullName,
      profileImage: info.authorAvatarUrl || info.avatarUrl || user.avatarUrl,
      playerId: user.playerId,
      followers: info.subscriptionCount,
    };
  } catch (error) {
    log.warn('[Story] The author could not be loaded.', error);
    return undefined;
  }
}
