import type { EpisodeId } from '../../contracts/story-content';
import { app } from '../app/registry';
import { getBackground } from '../catalog/episode-files';
import type { Scope } from '../core/scope';
import type { Thread } from '../memory/progress/threads';
import { pictureOf } from '../renderer/canvas/picture-cache';
import { prepareStoryPlayer } from './create-story-screen';
import { infoOf } from './episode-info';
import { loadTypefaces } from './opening/open-stage';
import { revisionToPlay } from './opening/revision-to-play';

/**
 * Asks for all that the episode's first words need, for a reader who is about to open it. It only reads, and what
 * isn't used goes with the scope.
 */
export async function prepareOpening(scope: Scope, episodeId: EpisodeId, thread?: Thread) {
  const episode = app.episodes.getFromStoriesById(episodeId.toLowerCase());
  // A story that is being played keeps its file in memory.
  if (!episode || scope.isEnded || app.getInstance().screenClassName === 'story') return;
  const { id, bookId } = episode;
  const { choiceMemoryManager, serverGateway } = app.Managers;
  choiceMemoryManager.askAhead(scope, bookId, thread?.id);
  serverGateway.checkBuildVersion.ahead(scope);
  serverGateway.getChoiceCosts.ahead(scope);
  serverGateway.askForDecisionsAhead(scope, id);
  infoOf.ahead(scope, id);
  void prepareStoryPlayer().then(loadTypefaces);
  const { episodeFiles } = app;
  const isPlayed = () => app.getInstance().screenClassName === 'story';
  scope.add(() => !isPlayed() && episodeFiles.activeStoryId === id && episodeFiles.forget());
  const { setting, branches, scenes } = await episodeFiles.getStoryData(id, revisionToPlay(app, episode));
  const branch = app.user.getStoryProgress(id)?.currentPath?.branch;
  const scene = scenes[(branch && branches[branch]?.scene) || setting.scene];
  if (scene && !scope.isEnded) pictureOf.ahead(scope, getBackground(scene.alias));
}
