import type { StoryGoto, StoryStep } from '../../../contracts/story-content';
import { getBackground } from '../../catalog/episode-files';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import type { GameplayRenderer } from '../../renderer/gameplay-renderer';
import { type EpisodePlay, isHidden } from '../episode-play';
import type { VisibleSteps } from '../steps/visible-steps';
import type { SceneSounds } from './scene-sounds';
import type { StageCharacters } from './stage-characters';

interface Place {
  branch: string;
  index: number;
}

const MOST_HIDDEN_STEPS = 50;

const nameOf = ({ branch, index }: Place) => `${branch} ${index}`;

/** Fetches what the next steps show while the reader is at this one. */
export class Lookahead {
  private readonly texts = new Latest();
  /** Names of the next places whose texts and characters are prepared. */
  private ready = new Set<string>();

  constructor(
    private readonly play: EpisodePlay,
    private readonly renderer: GameplayRenderer,
    private readonly characters: StageCharacters,
    private readonly sounds: SceneSounds,
    private readonly steps: VisibleSteps,
  ) {}

  prepareNextSteps() {
    const places = this.nextVisiblePlaces();
    const ready = new Set<string>();
    this.ready = ready;
    // What couldn't be foreseen is built when its turn comes.
    const texts = this.prepareTexts(places).catch(error =>
      log.warn('[Story] The next texts were not prepared.', error),
    );
    for (const place of places) {
      const branch = this.play.content.branches[place.branch];
      const step = branch?.steps[place.index];
      if (!step) continue;
      void Promise.all([texts, this.characters.preload(step.character)]).then(() => ready.add(nameOf(place)));
      const scene = step.data ? step.data.background : branch.scene;
      if (!scene || scene === this.play.state.currentScene) continue;
      this.sounds.loadAudio(scene);
      const alias = this.play.content.scenes[scene]?.alias;
      if (alias) this.renderer.preloadBackgroundImage(getBackground(alias));
    }
  }

  /**
   * Shows what the step at the reader's place says, and resolves when that has been painted: the reader sees their tap
   * answered before anything else is done for the step. What isn't prepared appears with the step itself.
   */
  async showText() {
    const { branch, index } = this.play.path;
    if (!this.ready.has(nameOf({ branch, index }))) return;
    const text = await this.steps.foresee(this.play.getStepData(branch, index), branch);
    if (text && !this.play.isOver) await this.renderer.showPreparedTextBubble(text);
  }

  /** The stage builds them out of sight, so that a tap only has to show one. */
  private async prepareTexts(places: Place[]) {
    const run = this.texts.start();
    const steps = places.filter(place => this.stepAt(place));
    const texts = await Promise.all(
      steps.map(({ branch, index }) => this.steps.foresee(this.play.getStepData(branch, index), branch)),
    );
    if (run.isStale || this.play.isOver) return;
    this.renderer.prepareTextBubbles(texts.filter(text => text !== undefined));
  }

  /** Where the reader can be after the next tap; hidden steps are looked through. */
  private nextVisiblePlaces(): Place[] {
    const visible = new Map<string, Place>();
    const waiting = this.placesAfter(this.play.path);
    for (let count = 0; waiting.length > 0 && count < MOST_HIDDEN_STEPS; count++) {
      const place = waiting.shift()!;
      const step = this.stepAt(place);
      if (step && isHidden(step)) waiting.push(...this.placesAfter(place));
      else visible.set(nameOf(place), place);
    }
    return [...visible.values()];
  }

  private placesAfter(place: Place): Place[] {
    const step = this.stepAt(place);
    if (!step) return [];
    const follow = (goto: StoryGoto | undefined) =>
      goto
        ? { branch: goto.branch || place.branch, index: goto.index ?? 0 }
        : { branch: place.branch, index: place.index + 1 };
    if (step.type === 'Choice') return (step.answers ?? []).map(({ goto }) => follow(goto));
    if (step.type === 'Check') return (step.switch ?? []).map(({ goto }) => ({ ...follow(goto), index: 0 }));
    return [follow(step.goto)];
  }

  private stepAt({ branch, index }: Place): StoryStep | undefined {
    return this.play.content.branches[branch]?.steps[index];
  }
}
