/*
 * Plays the scripted scene through the shared GameplayRenderer for a chosen kind of reader. start
 * ends the former run, sets the renderer up and calls show, which draws the text, waits for a
 * paint and then brings the background, sound and character. A tap, an answer or a vote timer
 * leads to goOn, which wraps from the last step to the first. The methods share index and
 * settings, so both must be set before anything reads them. Vote timers belong to run, which stop
 * ends.
 */
import type { CharacterProperties } from '../../../contracts/story-content';
import cast from '../../../library/avatars/cast.json';
import { generateProfilePicture } from '../../../src/avatar/views/generate-profile-picture';
import { Latest } from '../../../src/core/latest';
import { Scope } from '../../../src/core/scope';
import { RAF, sleep } from '../../../src/core/timing/waits';
import {
  GameplayRenderer,
  type GameplayRendererInitOptions,
  SIDE,
  STORY_STATE,
  type TextBubbleUpdate,
  UPDATE_TYPE,
} from '../../../src/renderer';
import { AnalyticsViewType } from '../../../src/renderer/enumerations';
import { type DemoStep, steps } from './scene-script';

const { Choice } = STORY_STATE;
const VOTE_MS = 4000;
/**
 * Callbacks of requestAnimationFrame run before the frame is painted, so show adds this pause
 * after RAF to let the text reach the screen first.
 */
const PICTURES_LATER_MS = 20;

/**
 * Vite expands the pattern at build time into a map from these relative paths to URLs, so it must
 * be a literal. placeUrl has to build the same keys; moving the folder means changing both.
 */
const places = import.meta.glob<string>('../../../library/scenery/backgrounds/*.jpg', {
  query: '?url',
  import: 'default',
  eager: true,
});
const sounds = import.meta.glob<string>('../../../library/audio/*.mp3', {
  query: '?url',
  import: 'default',
  eager: true,
});
const placeUrl = (name: string) => places[`../../../library/scenery/backgrounds/${name}.jpg`] ?? '';
const soundUrl = (name: string) => sounds[`../../../library/audio/${name}.mp3`] ?? '';

/**
 * A character without a cast entry gives undefined, which showCharacter takes as an empty stage.
 * The copy keeps the step's expression out of the shared cast entry.
 */
const lookOf = ({ character, expression }: DemoStep): CharacterProperties | undefined => {
  const look = (cast as Record<string, CharacterProperties>)[`marrow/${character}`];
  return look && { ...look, expression };
};

const readers = (users: number, percent_users: number, hearts: number) => ({ users, percent_users, hearts });
/**
 * The figures agree with one another: 812 of 1268 users is 64 percent, and 46 leavers among 1268 +
 * 46 make 3.5 percent. The hearts are users times the prices of the script's first choice: 301 ×
 * 12 = 3612 and 155 × 18 = 2790.
 */
const analytics = {
  answers: [readers(812, 64, 0), readers(301, 24, 3612), readers(155, 12, 2790)],
  dropoff: 3.5,
  dropoff_users: 46,
};

/**
 * start tells multiplayer readers by the prefix 'in ', so the wording of a new entry decides its
 * mode.
 */
export const READERS = ['alone', 'in a room', 'in a tournament', 'in its audience', 'the writer'] as const;

export interface SceneSettings {
  reader: (typeof READERS)[number];
  hasSound: boolean;
}

/** Drives the stage through the sample scene as a story player would: a tap or an answer goes on. */
export class ScenePlayer {
  private readonly renderer = GameplayRenderer.getInstance();
  private readonly latest = new Latest();
  private run = new Scope();
  private index = 0;
  private settings: SceneSettings = { reader: 'alone', hasSound: false };

  constructor(private readonly onStep: (index: number) => void) {}

  start(index: number, settings: SceneSettings, options: GameplayRendererInitOptions) {
    // The former run must end before a new Scope replaces it, or its vote timer could no longer be
    // ended from here.
    this.stop();
    this.run = new Scope();
    this.settings = settings;
    this.renderer.init({
      ...options,
      isMultiplayer: settings.reader.startsWith('in '),
      isTournament: this.isTournament,
    });
    this.renderer.setClickAreaCallback(() => this.goOn());
    void this.show(index);
  }

  stop() {
    this.run.end();
    this.renderer.destroy();
  }

  private get isTournament() {
    return ['in a tournament', 'in its audience'].includes(this.settings.reader);
  }

  private goOn() {
    this.renderer.hideTournamentInfo();
    this.renderer.hideTournamentSpectatorBadge();
    this.renderer.hideDropoffAnalytics();
    void this.show((this.index + 1) % steps.length);
  }

  /** The text comes first; the pictures follow when it has been painted. */
  private async show(index: number) {
    const run = this.latest.start();
    const step = steps[index] as DemoStep;
    this.index = index;
    void this.renderer.displayTextBubble({ ...step, answerCallback: ({ num }) => this.answer(num) });
    if (step.type === Choice) this.showAnswers(step);
    // During a choice a tap beside the buttons must not skip it; an answer or the vote timer goes
    // on instead.
    this.renderer.setClickAreaEnabled(step.type !== Choice);
    await RAF();
    await sleep(PICTURES_LATER_MS);
    // Another tap during the two waits starts a newer show and moves index, so an outdated run
    // stops before it draws pictures for the wrong step.
    if (run.isStale) return;
    const next = steps[(index + 1) % steps.length] as DemoStep;
    this.renderer.prepareTextBubbles([{ ...next, settings: this.settingsOf(next) }]);
    this.onStep(index);
    void this.renderer.setBackgroundImage(placeUrl(this.latestOf('place')));
    void this.playSound(this.latestOf('sound'));
    await this.showCharacter(step);
  }

  private async showCharacter(step: DemoStep) {
    const { renderer } = this;
    const { side = SIDE.LEFT } = step;
    const look = lookOf(step);
    if (!look) renderer.stopAvatarLoading();
    else if (!(await renderer.updateAvatar(look, side, true))) return;
    // With a look, one side is on and the other off; without one, both go off.
    renderer.leftAvatarEnabled = look !== undefined && side === SIDE.LEFT;
    renderer.rightAvatarEnabled = look !== undefined && side === SIDE.RIGHT;
    const next = steps[this.index + 1];
    const nextLook = next && lookOf(next);
    if (nextLook) renderer.preloadAvatarResources(nextLook);
  }

  private settingsOf({ settings }: DemoStep) {
    return { ...settings, isEliminationChoice: this.isTournament };
  }

  /** A place and its sound hold until a later step names others. */
  private latestOf(name: 'place' | 'sound') {
    // At index 9 the search backwards finds the place marrow_lamp at step 8, but the sound fog-sea
    // only at step 0.
    return steps.slice(0, this.index + 1).findLast(step => step[name])?.[name] ?? '';
  }

  private async playSound(key: string) {
    const sound = this.renderer.mainScene?.sound;
    // A sound that is already playing is left alone, so it doesn't begin again at each step that
    // keeps it.
    if (!sound || sound.playing.some(playing => playing.key === key)) return;
    for (const playing of sound.playing) playing.stop();
    if (!this.settings.hasSound) return;
    const music = await sound.load(key, soundUrl(key));
    music.addMarker({ name: 'loop', config: { loop: true } });
    music.play('loop');
  }

  private showAnswers(step: DemoStep) {
    const { renderer } = this;
    const { reader } = this.settings;
    void renderer.updateTextBubble({
      type: Choice,
      updateType: UPDATE_TYPE.ANSWER_DATA,
      answers: step.answers,
      settings: this.settingsOf(step),
    });
    if (reader === 'in its audience') {
      void renderer.updateTextBubble({ type: Choice, updateType: UPDATE_TYPE.DISABLE_BUTTONS });
      void renderer.updateTextBubble({
        type: Choice,
        updateType: UPDATE_TYPE.TRANSPARENT_BUTTONS,
        isTransparent: true,
      });
      renderer.updateTournamentSpectatorBadge();
      this.run.after(VOTE_MS, () => this.goOn());
    }
    if (reader === 'the writer') {
      renderer.updateChoiceButtonsAnalytics(analytics);
      renderer.displayDropoffAnalytics(analytics, AnalyticsViewType.PERCENTAGE);
    }
  }

  private answer(num: number) {
    const { reader } = this.settings;
    // These readers have no votes to wait for, so the story goes on at once.
    if (reader === 'alone' || reader === 'the writer') return this.goOn();
    void this.showVotes(num);
    if (reader === 'in a tournament') {
      // Choosing 1 out of 0, 1 and 2 marks them false, true, false.
      const results = steps[this.index]?.answers?.map(answer => ({
        num: answer.num,
        isGood: answer.num === num,
      }));
      this.renderer.updateTournamentChoiceButtons(results ?? []);
      this.renderer.updateTournamentInfo({ type: 'Survived' });
    }
    this.run.after(VOTE_MS, () => this.goOn());
  }

  private async showVotes(answerNum: number) {
    const faceOf = (character: string) =>
      generateProfilePicture(lookOf({ title: '', type: Choice, character }) ?? {});
    // Both faces are awaited before the first update, so the buttons, the selection and the votes
    // change together.
    const [hesper, odile] = await Promise.all([faceOf('hesper'), faceOf('odile')]);
    const updates: TextBubbleUpdate[] = [
      { type: Choice, updateType: UPDATE_TYPE.DISABLE_BUTTONS },
      { type: Choice, updateType: UPDATE_TYPE.ANSWER_SELECT, answerNum },
      {
        type: Choice,
        updateType: UPDATE_TYPE.VOTES_EXTRAS,
        votesData: {
          winningAnswer: answerNum,
          votersAvatarsArr: [[], [hesper, odile], [odile]],
          votesCountsArr: [
            { count: 7, broadcasterPlayersCount: 0 },
            { count: 1234, broadcasterPlayersCount: 2 },
          ],
        },
      },
    ];
    for (const update of updates) void this.renderer.updateTextBubble(update);
  }
}
