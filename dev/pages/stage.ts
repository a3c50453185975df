import './stage/stage.css';
import type { CharacterProperties } from '../../contracts/story-content';
import cast from '../../services/library/avatars/cast.json';
import { getAvatarSystem, loadAvatarSystem } from '../../src/avatar/system/load-avatar-system';
import { generateProfilePicture } from '../../src/avatar/views/generate-profile-picture';
import { Latest } from '../../src/core/latest';
import { html, setMarkup } from '../../src/core/markup';
import { icon } from '../../src/core/ui/icons';
import { GameplayRenderer, SIDE, STORY_STATE, type TextBubbleUpdate, UPDATE_TYPE } from '../../src/renderer';
import { AnalyticsViewType } from '../../src/renderer/enumerations';
import type { DevelopmentPage } from '../development-page';
import { type DemoStep, steps } from './stage/scene-script';

const { Choice } = STORY_STATE;

const SETTINGS = {
  Style: ['default', 'mirevale'],
  Pictures: ['standard', 'letterbox'],
  Reader: ['alone', 'in a room', 'in a tournament', 'the writer'],
  Sound: ['off', 'on'],
  Phone: ['360 × 640', '390 × 844', '430 × 932'],
};
const START = { Phone: '390 × 844', scene: '0' };

const places = import.meta.glob<string>('../../services/library/scenery/backgrounds/*.jpg', {
  query: '?url',
  import: 'default',
  eager: true,
});
const sounds = import.meta.glob<string>('../../services/library/audio/*.mp3', {
  query: '?url',
  import: 'default',
  eager: true,
});
const placeUrl = (name = '') => places[`../../services/library/scenery/backgrounds/${name}.jpg`] ?? '';
const soundUrl = (name: string) => sounds[`../../services/library/audio/${name}.mp3`] ?? '';
const lookOf = (name: string) => (cast as Record<string, CharacterProperties>)[`marrow/${name}`];
const faceOf = (name: string) => generateProfilePicture(lookOf(name) ?? {});

const option = (group: string, value: string, label: string, isChosen: boolean) =>
  html`<label class="stage-page__option"><input type="radio" name="${group}" value="${value}" ${isChosen && html`checked`}>${label}</label>`;

/** Plays one scene by hand. What is chosen stands in the address: "#stage/scene=6&Style=mirevale". */
export const page: DevelopmentPage = {
  title: 'The stage',
  group: 'Stories',
  async open(host, scope) {
    const chosen = new URLSearchParams({
      ...START,
      ...Object.fromEntries(new URLSearchParams(location.hash.split('/')[1])),
    });
    setMarkup(
      host,
      html`<form class="stage-page">
        <div class="stage-page__phone"></div>
        <button type="button" class="stage-page__open icon-button" aria-label="Scenes and settings">${icon('more')}</button>
        <div class="stage-page__panel">
          <h1>The Last Ferry</h1>
          <fieldset class="stage-page__scenes"><legend>Scene</legend>
            ${steps.map(({ title }, index) => option('scene', String(index), title, chosen.get('scene') === String(index)))}
          </fieldset>
          ${Object.entries(SETTINGS).map(
            ([name, values]) => html`<fieldset class="stage-page__setting"><legend>${name}</legend>
              ${values.map((value, index) => option(name, value, value, (chosen.get(name) ?? values[0]) === values[index]))}
            </fieldset>`,
          )}
        </div>
      </form>`,
    );
    const form = host.querySelector('form') as HTMLFormElement;
    const phone = host.querySelector('.stage-page__phone') as HTMLElement;
    const scenes = form.elements.namedItem('scene') as RadioNodeList;
    const setting = (name: keyof typeof SETTINGS) => (form.elements.namedItem(name) as RadioNodeList).value;
    const renderer = GameplayRenderer.getInstance();
    const latest = new Latest();
    await loadAvatarSystem();

    const lastOf = (name: 'place' | 'sound') =>
      steps.slice(0, Number(scenes.value) + 1).findLast(step => step[name])?.[name];

    const playSound = async (key: string | undefined) => {
      const sound = renderer.mainScene?.sound;
      if (!sound || sound.playing.some(playing => playing.key === key)) return;
      for (const playing of sound.playing) playing.stop();
      if (!key || setting('Sound') === 'off') return;
      const music = await sound.load(key, soundUrl(key));
      music.addMarker({ name: 'loop', config: { loop: true } });
      music.play('loop');
    };

    const show = async (step: DemoStep) => {
      const run = latest.start();
      history.replaceState(null, '', `#stage/${new URLSearchParams(new FormData(form) as never)}`);
      void renderer.setBackgroundImage(placeUrl(lastOf('place')));
      void playSound(lastOf('sound'));
      void renderer.displayTextBubble({ ...step, answerCallback: ({ num }) => answer(num) });
      if (step.type === Choice) showAnswers(step);
      renderer.setClickAreaEnabled(step.type !== Choice);
      const look = step.character && lookOf(step.character);
      if (look)
        await renderer.updateAvatar({ ...look, expression: step.expression }, step.side ?? SIDE.LEFT, true);
      else renderer.stopAvatarLoading();
      if (run.isStale) return;
      renderer.leftAvatarEnabled = Boolean(look) && step.side === SIDE.LEFT;
      renderer.rightAvatarEnabled = Boolean(look) && step.side === SIDE.RIGHT;
      const next = steps[Number(scenes.value) + 1];
      const nextLook = next?.character && lookOf(next.character);
      if (nextLook) renderer.preloadAvatarResources({ ...nextLook, expression: next.expression });
    };

    const showAnswers = ({ answers, settings }: DemoStep) => {
      const isEliminationChoice = setting('Reader') === 'in a tournament';
      void renderer.updateTextBubble({
        type: Choice,
        updateType: UPDATE_TYPE.ANSWER_DATA,
        answers,
        settings: { ...settings, isEliminationChoice },
      });
      if (setting('Reader') !== 'the writer') return;
      const users = [
        { users: 812, percent_users: 64, hearts: 0 },
        { users: 301, percent_users: 24, hearts: 3612 },
        { users: 155, percent_users: 12, hearts: 2790 },
      ];
      const analytics = { answers: users, dropoff: 3.5, dropoff_users: 46 };
      renderer.updateChoiceButtonsAnalytics(analytics);
      renderer.displayDropoffAnalytics(analytics, AnalyticsViewType.PERCENTAGE);
    };

    const answer = (num: number) => {
      const reader = setting('Reader');
      if (reader === 'alone' || reader === 'the writer') return goOn();
      void showVotes(num);
      if (reader === 'in a tournament') {
        renderer.updateTournamentChoiceButtons(
          [0, 1, 2, 3].map(other => ({ num: other, isGood: other === num })),
        );
        renderer.updateTournamentInfo({ type: 'Survived' });
      }
      scope.after(4000, goOn);
    };

    const showVotes = async (answerNum: number) => {
      const [hesper = '', odile = ''] = await Promise.all(['hesper', 'odile'].map(faceOf));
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
      for (const update of updates) void renderer.updateTextBubble(update);
    };

    const goOn = () => {
      scenes.value = String((Number(scenes.value) + 1) % steps.length);
      renderer.hideTournamentInfo();
      renderer.hideDropoffAnalytics();
      void show(steps[Number(scenes.value)] as DemoStep);
    };

    const restart = () => {
      phone.dataset.size = setting('Phone');
      const [width, height] = setting('Phone').split(' × ');
      phone.style.setProperty('--phone', `${width}px`);
      phone.style.setProperty('--phone-height', `${height}px`);
      const reader = setting('Reader');
      renderer.init({
        parentElement: phone,
        width: phone.clientWidth,
        height: phone.clientHeight,
        avatarResolver: getAvatarSystem(),
        maxHeightOfCanvas: 1500,
        styles: { alias: setting('Style') },
        letterboxRenderingType: setting('Pictures') as 'standard' | 'letterbox',
        letterboxViewportSettings: { viewportSize: { width: 1080, height: 1920 }, viewportBgColor: 0 },
        isMultiplayer: reader.startsWith('in a'),
        isTournament: reader === 'in a tournament',
      });
      renderer.setClickAreaCallback(goOn);
      void show(steps[Number(scenes.value)] as DemoStep);
    };

    scope.listen(form, 'change', restart);
    scope.listen(form.querySelector('.stage-page__open') as HTMLElement, 'click', () =>
      form.classList.toggle('stage-page--open'),
    );
    scope.add(() => renderer.destroy());
    restart();
  },
};
