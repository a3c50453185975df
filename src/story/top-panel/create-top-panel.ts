/*
 * Builds the panel for one play, connects its buttons to the ways out, sharing, reporting and the
 * store, and puts it into the screen. The play's scope destroys it again. The panel has to exist
 * before its second step, which starts it for a single reader or for a room.
 */
import { app } from '../../app/registry';
import { partsOf } from '../../core/ui/parts';
import type { ReplayPoint } from '../../memory/progress/save-point';
import type { EpisodePlay } from '../episode-play';
import { StoryInfo } from '../info/story-info';
import { shareStory } from '../share-story';
import { StoryTopPanel } from './story-top-panel';

interface WaysOut {
  onBackButtonClick(): unknown;
  resetStoryToSavePoint(savePoint: ReplayPoint): Promise<unknown>;
}

/** The story screen's own panel, which ends with the play. */
export function createTopPanel(play: EpisodePlay, screen: HTMLElement, exits: WaysOut) {
  const { state, scope, live, threadDefinition } = play;
  const panel = new StoryTopPanel({
    live,
    state,
    threadDefinition,
    // Read from the play at each access, so a thread that is set after the panel was built is
    // still seen.
    get thread() {
      return play.thread;
    },
    resetStoryToSavePoint: savePoint => exits.resetStoryToSavePoint(savePoint),
  });
  panel.setOnClickBack(async () => {
    // Back takes no further taps until the awaited exit has resolved.
    panel.toggleClickBackTouch(false);
    await exits.onBackButtonClick();
    panel.toggleClickBackTouch(true);
  });
  panel.setOnClickShare(() => shareStory(play));
  // The room is asked at the tap, so the menu fits what is playing then, not what played when the
  // panel was built.
  panel.setOnClickModeration(() =>
    live.room.playing
      ? app.reportMenus.openLivestreamMenu()
      : app.reportMenus.openStoryMenu({ bookUuid: state.bookId, title: state.bookTitle }),
  );
  panel.changeMultiplayerHudVisibility(state.isMultiplayer);
  panel.part('story-top-panel-buttons-edit').prepend(new StoryInfo(play).button);
  scope.listen(panel.part('heart_container'), 'click', () => play.purchasing.showStore());
  partsOf(screen)('story-top-panel-hud').append(panel.el);
  scope.add(() => panel.destroy());
  return panel;
}

/** Once the thread is checked out: the panel shows its memories. */
export function startTopPanel({ state }: EpisodePlay, panel: StoryTopPanel) {
  if (!state.isMultiplayer) return panel.initSingleplayer();
  panel.changeHudItemBalancesVisibility(false);
  // Neither call is awaited, so nothing here may rely on one finishing before the other.
  void panel.initMultiplayer(false);
  void panel.updateHost();
}
