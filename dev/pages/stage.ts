import './stage/stage.css';
import { Latest } from '../../src/core/latest';
import { html, setMarkup } from '../../src/core/markup';
import { GameplayRenderer, SIDE, STORY_STATE, UPDATE_TYPE } from '../../src/renderer';
import type { DevelopmentPage } from '../development-page';
import { placeholderFigures } from './stage/placeholder-figure';
import { type DemoStep, steps } from './stage/scene-script';

const SIZES = ['360 × 640', '390 × 844', '430 × 932'];
const places = import.meta.glob<string>('../../services/library/scenery/backgrounds/*.jpg', {
  query: '?url',
  import: 'default',
  eager: true,
});
const placeUrl = (name: string) => places[`../../services/library/scenery/backgrounds/${name}.jpg`];

const select = (name: string, options: string[]) =>
  html`<select name="${name}" aria-label="${name}">${options.map((text, index) => html`<option value="${index}">${text}</option>`)}</select>`;

/** Plays one scene step by step. "#stage/bare/STEP" fills the window, without controls. */
export const page: DevelopmentPage = {
  title: 'The stage',
  group: 'Stories',
  async open(host, scope) {
    const [, mode, start] = location.hash.split('/');
    const isBare = mode === 'bare';
    setMarkup(
      host,
      html`<form class="stage-page ${isBare && 'stage-page--bare'}">
        <div class="stage-page__phone"></div>
        <div class="stage-page__controls">
          ${select(
            'step',
            steps.map(({ title }) => title),
          )} ${select('size', SIZES)}
          ${select('style', ['default', 'mirevale'])} ${select('pictures', ['standard', 'letterbox'])}
          ${select('reading', ['alone', 'in a room', 'in a tournament'])}
          <output></output>
        </div>
      </form>`,
    );
    const form = host.querySelector('form') as HTMLFormElement;
    const phone = host.querySelector('.stage-page__phone') as HTMLElement;
    const output = host.querySelector('output') as HTMLElement;
    const controls = form.elements as unknown as Record<string, HTMLSelectElement>;
    const value = (name: string) => Number(controls[name]?.value);
    const renderer = GameplayRenderer.getInstance();
    const latest = new Latest();
    let index = Number(start ?? 0);

    const show = async (step: DemoStep) => {
      const run = latest.start();
      if (controls.step) controls.step.value = String(index);
      const place = steps.slice(0, index + 1).findLast(({ place }) => place)?.place;
      void renderer.setBackgroundImage(placeUrl(place ?? '') ?? '');
      const isChoice = step.type === STORY_STATE.Choice;
      void renderer.displayTextBubble({
        ...step,
        answerCallback: answer => {
          output.textContent = `“${answer.text}”`;
          if (value('reading')) void showResult(answer.num);
          else next();
        },
        commentsClickCallback: () => {
          output.textContent = 'Comments';
        },
      });
      if (isChoice)
        void renderer.updateTextBubble({
          type: STORY_STATE.Choice,
          updateType: UPDATE_TYPE.ANSWER_DATA,
          answers: step.answers,
          settings: { ...step.settings, isEliminationChoice: value('reading') === 2 },
        });
      renderer.setClickAreaEnabled(!isChoice);
      const side = step.character ? (step.side ?? SIDE.LEFT) : undefined;
      if (!side) renderer.stopAvatarLoading();
      else await renderer.updateAvatar({ type: step.character }, side, true);
      if (run.isStale) return;
      renderer.leftAvatarEnabled = side === SIDE.LEFT;
      renderer.rightAvatarEnabled = side === SIDE.RIGHT;
    };

    const showResult = async (answerNum: number) => {
      const type = STORY_STATE.Choice;
      await renderer.updateTextBubble({ type, updateType: UPDATE_TYPE.DISABLE_BUTTONS });
      await renderer.updateTextBubble({ type, updateType: UPDATE_TYPE.ANSWER_SELECT, answerNum });
      const face = placeUrl('bedroom_03') ?? '';
      await renderer.updateTextBubble({
        type,
        updateType: UPDATE_TYPE.VOTES_EXTRAS,
        votesData: {
          winningAnswer: answerNum,
          votersAvatarsArr: [[face], [face, face]],
          votesCountsArr: [
            { count: 7, broadcasterPlayersCount: 0 },
            { count: 1234, broadcasterPlayersCount: 2 },
          ],
        },
      });
      if (value('reading') === 2) {
        renderer.updateTournamentChoiceButtons([0, 1, 2].map(num => ({ num, isGood: num === answerNum })));
        renderer.updateTournamentInfo({ type: 'Survived' });
      }
      scope.after(2500, next);
    };

    const next = () => {
      index = (index + 1) % steps.length;
      renderer.hideTournamentInfo();
      void show(steps[index] as DemoStep);
    };

    const restart = () => {
      const [width = 0, height = 0] = isBare
        ? [innerWidth, innerHeight]
        : (SIZES[value('size')] ?? '').split(' × ').map(Number);
      phone.style.width = `${width}px`;
      phone.style.height = `${height}px`;
      renderer.init({
        parentElement: phone,
        width,
        height,
        avatarResolver: placeholderFigures,
        maxHeightOfCanvas: 1500,
        styles: { alias: ['default', 'mirevale'][value('style')] },
        letterboxRenderingType: value('pictures') ? 'letterbox' : 'standard',
        letterboxViewportSettings: { viewportSize: { width: 1080, height: 1920 }, viewportBgColor: 0 },
        isMultiplayer: value('reading') > 0,
        isTournament: value('reading') === 2,
      });
      renderer.setClickAreaCallback(next);
      void show(steps[index] as DemoStep);
    };

    if (controls.size) controls.size.value = '1';
    scope.listen(form, 'change', () => {
      index = value('step');
      restart();
    });
    scope.add(() => renderer.destroy());
    restart();
  },
};
