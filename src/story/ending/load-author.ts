import type { EpisodeContent } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { log } from '../../core/log';
import type { AuthorRecord } from '../state/screen-state';

/** The episode's author as the game server knows them; nothing without one, or when the server fails. */
export async function loadAuthor(content: EpisodeContent): Promise<AuthorRecord | undefined> {
  const author = content.author ?? content.setting.author;
  if (!author?.id) return undefined;
  const { serverGateway } = app.Managers;
  try {
    const [info, user] = await Promise.all([
      serverGateway.getCreatorInfo(author.id),
      serverGateway.getAuthorUserData(author.id),
    ]);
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
