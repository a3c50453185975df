/*
 * Connects the fields of the play's state with what the reader sees and hears. Other code just
 * writes a field; the reaction registered here passes the new value to the renderer, the sounds,
 * the live screen or an element. The reactions are added to the play's scope, which ends them.
 * Registering runs no effect, so a value that was set earlier isn't shown until it changes.
 */
import { LoadingScreenManager } from '../../app/loaders/loading-screen-manager';
import { getBackground } from '../../catalog/episode-files';
import { formatForTimer } from '../../core/text/formats';
import type { GameplayRenderer } from '../../renderer/gameplay-renderer';
import type { EpisodePlay } from '../episode-play';
import type { SceneSounds } from '../stage/scene-sounds';
import { watch } from './observable';
import type { ScreenState } from './screen-state';

/** Shows changes of the state on the stage, the loading screen and the screen's elements, until the play ends. */
export function registerStateReactions(
  play: EpisodePlay,
  renderer: GameplayRenderer,
  sounds: SceneSounds,
  screen: HTMLElement,
) {
  const { state, scope, live } = play;
  const react = <Name extends keyof ScreenState>(
    name: Name,
    effect: (value: ScreenState[Name], before: ScreenState[Name]) => void,
  ) => scope.add(watch(state, name, effect));
  const toggle = (selector: string, isShown: boolean) =>
    screen.querySelector(selector)?.classList.toggle('removed', !isShown);

  // Only the type is watched; text, side, name and filter are read at that moment. They have to be
  // set before the type or in the same batch, and two steps of one type need a `clearStep` between
  // them to redraw the bubble.
  react('stepType', type => {
    if (!type) return void renderer.hideTextBubble();
    const { stepText: text, stepFacing: side, stepCharacterName: characterName, dialogueStyleFilter } = state;
    void renderer.displayTextBubble({ type, text, side, characterName, dialogueStyleFilter });
  });
  react('showLoadingCover', isShown => {
    const loading = LoadingScreenManager.getInstance();
    if (isShown) return loading.showLoadingScreen();
    loading.updateProgress(100);
    loading.hideLoadingScreen();
    sounds.start();
  });
  // A name that the episode doesn't list leaves the picture as it is, yet the sounds still hear of
  // it. `StepMachine` waits for `sceneShown` before it uncovers the story.
  react('currentScene', (name, before) => {
    const scene = name === undefined ? undefined : play.content.scenes[name];
    if (scene) play.sceneShown = renderer.setBackgroundImage(getBackground(scene.alias));
    sounds.changeScene(name, before);
  });
  react('actionCoverEnabled', isEnabled => renderer.setClickAreaEnabled(isEnabled));
  react('showLeaderboard', isWanted => {
    if (isWanted && !live.room.leaderboardOpen) live.screen.displayLeaderboard();
    else if (live.room.leaderboardOpen) live.screen.closeLeaderboard();
  });
  react('showTimer', isShown => toggle('.choice-timer-container', isShown));
  // With 2 left the timer shows; with 1 it disappears. Writing `showTimer` sets off the reaction
  // above.
  react('timeRemaining', left => {
    state.showTimer = left > 1;
    const timer = screen.querySelector('.choice-timer');
    if (timer && left > 1) timer.textContent = formatForTimer(left);
  });
  react('multiplayerContinueButtonVisible', isShown => toggle('.dummy-advance-button', isShown));
}
