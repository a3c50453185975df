/*
 * Creates the objects that play one episode and passes each the others it needs. They work on the
 * same EpisodePlay, so its state is where they meet. The order of creation follows the
 * constructors, except that advance and steps need each other. Once all exist, state reactions,
 * taps and the renderer's click area are connected, and the three objects that callers may use are
 * returned.
 */
import type { GameplayRenderer } from '../renderer/gameplay-renderer';
import { ChoiceStep } from './choices/choice-step';
import { CommentCounts } from './choices/comment-counts';
import { StoryChoices } from './choices/story-choices';
import type { EpisodePlay } from './episode-play';
import { Lookahead } from './stage/lookahead';
import { SceneSounds } from './stage/scene-sounds';
import { StageCharacters } from './stage/stage-characters';
import { registerStateReactions } from './state/state-reactions';
import { HiddenSteps } from './steps/hidden-steps';
import { LoadingHint } from './steps/loading-hint';
import { StepMachine } from './steps/step-machine';
import { StoryAdvance } from './steps/story-advance';
import { VisibleSteps } from './steps/visible-steps';
import { PlayerNaming } from './text/player-naming';
import { StoryTexts } from './text/story-texts';
import type { TopPanel } from './top-panel/top-panel';

export interface StoryPlayerPartners {
  screen: HTMLElement;
  renderer: GameplayRenderer;
  topPanel: TopPanel;
  endEpisode(): void;
  fail(error: unknown): void;
}

/**
 * Derived from the return value, so it follows whatever the function hands out.
 */
export type StoryPlayer = ReturnType<typeof createStoryPlayer>;

/** Everything that plays one episode, joined together. */
export function createStoryPlayer(play: EpisodePlay, partners: StoryPlayerPartners) {
  const { screen, renderer, topPanel, endEpisode, fail } = partners;
  const sounds = new SceneSounds(play, renderer);
  const characters = new StageCharacters(play, renderer);
  const naming = new PlayerNaming(play);
  const texts = new StoryTexts(play, naming);
  const comments = new CommentCounts(play);
  // steps is declared further down. The arrow function reads it only when called, so StoryAdvance
  // must not call it while being constructed: that would throw.
  const advance = new StoryAdvance(play, topPanel, () => steps.loadState(), fail);
  const choices = new StoryChoices(play, renderer, advance, topPanel);
  const choice = new ChoiceStep(play, renderer, characters, texts, choices, comments, topPanel);
  const visible = new VisibleSteps(play, renderer, characters, choice, texts);
  // The screen must already contain .story-assets-loader, because the exclamation mark checks
  // nothing at run time. Lookahead gets the same VisibleSteps as the machine.
  const steps = new StepMachine(play, {
    renderer,
    characters,
    naming,
    texts,
    hidden: new HiddenSteps(play, renderer, topPanel),
    visible,
    lookahead: new Lookahead(play, renderer, characters, sounds, visible),
    hint: new LoadingHint(screen.querySelector<HTMLElement>('.story-assets-loader')!, play.scope),
    topPanel,
    autoAdvance: () => advance.autoAdvance(),
    endEpisode,
    fail,
  });
  registerStateReactions(play, renderer, sounds, screen);
  // Capturing lets the screen hear a tap before the answer button below it does, so
  // clickChoiceButton already finds this tap in its record of the thumb.
  play.scope.listen(screen, 'click', tap => choices.noticeTap(tap), { capture: true });
  renderer.setClickAreaCallback(() => advance.handleClickActionCover());
  return { advance, choices, steps };
}
