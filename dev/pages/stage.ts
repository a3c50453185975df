/*
 * Plays a scene in a phone-sized frame, with radio buttons for the scene and the settings. The
 * form is the one place that holds the choices: the address fills it on opening, each change is
 * written back to the address, and restart reads everything from it. The player reports in turn
 * which scene it has reached, and the form follows.
 */
import './stage/stage.css';
import { getAvatarSystem, loadAvatarSystem } from '../../src/avatar/system/load-avatar-system';
import { html, setMarkup } from '../../src/core/markup';
import { icon } from '../../src/core/ui/icons';
import type { LetterboxRenderingType } from '../../src/renderer';
import type { DevelopmentPage } from '../development-page';
import { READERS, ScenePlayer, type SceneSettings } from './stage/scene-player';
import { steps } from './stage/scene-script';

const SETTINGS = {
  Style: ['default', 'mirevale'],
  Pictures: ['standard', 'letterbox'],
  Reader: READERS,
  Sound: ['off', 'on'],
  Phone: ['360 × 640', '390 × 844', '430 × 932'],
} as const;
/**
 * Has a value for each radio group, so a group that the address leaves out still gets a checked
 * option. A value must match one in its group exactly.
 */
const START = {
  scene: '0',
  Style: 'default',
  Pictures: 'standard',
  Reader: 'alone',
  Sound: 'off',
  Phone: '390 × 844',
};

/** Plays one scene by hand. What is chosen stands in the address: "#stage/scene=6&Style=mirevale". */
export const page: DevelopmentPage = {
  title: 'The stage',
  group: 'Stories',
  async open(host, scope) {
    // "#stage/scene=6&Style=mirevale" leaves "scene=6&Style=mirevale" after the split. With a bare
    // "#stage" the part is undefined and the parameters are empty.
    const address = new URLSearchParams(location.hash.split('/')[1]);
    // The address is spread last, so it wins: the example above gives scene '6' and Style
    // 'mirevale', with the other four from START.
    const chosen: Record<string, string> = { ...START, ...Object.fromEntries(address) };
    // The comparison is strict and between strings, which is why scene indexes come in through
    // String(index).
    const option = (group: string, value: string, label = value) =>
      html`<label class="stage-page__option"><input type="radio" name="${group}" value="${value}" ${chosen[group] === value && html`checked`}><span>${label}</span></label>`;
    setMarkup(
      host,
      html`<form class="stage-page">
        <div class="stage-page__phone"></div>
        <button type="button" class="stage-page__open icon-button" aria-label="Scenes and settings">${icon('more')}</button>
        <div class="stage-page__panel">
          <h1>The Last Ferry</h1>
          <fieldset class="stage-page__scenes"><legend>Scene</legend>
            ${steps.map(({ title }, index) => option('scene', String(index), title))}
          </fieldset>
          ${Object.entries(SETTINGS).map(
            ([name, values]) => html`<fieldset class="stage-page__setting"><legend>${name}</legend>
              ${values.map(value => option(name, value))}
            </fieldset>`,
          )}
        </div>
      </form>`,
    );
    const form = host.querySelector('form') as HTMLFormElement;
    const phone = host.querySelector('.stage-page__phone') as HTMLElement;
    // The value of a RadioNodeList reads the checked option, and setting it checks the matching
    // one.
    const group = (name: string) => form.elements.namedItem(name) as RadioNodeList;
    // Setting a value from code fires no change event, so following the player neither restarts
    // the scene nor rewrites the address.
    const player = new ScenePlayer(index => {
      group('scene').value = String(index);
    });

    // Reads the whole form anew, so one function serves both the first start and each change.
    const restart = () => {
      // '390 × 844' becomes '390' and '844'. The separator must be the same sign, with its spaces,
      // as in SETTINGS.
      const [width, height] = group('Phone').value.split(' × ');
      phone.style.setProperty('--width', `${width}px`);
      phone.style.setProperty('--height', `${height}px`);
      const settings = {
        reader: group('Reader').value as SceneSettings['reader'],
        hasSound: group('Sound').value === 'on',
      };
      // clientWidth and clientHeight are read after the two properties are set, so they already
      // reflect the chosen phone.
      player.start(Number(group('scene').value), settings, {
        parentElement: phone,
        width: phone.clientWidth,
        height: phone.clientHeight,
        avatarResolver: getAvatarSystem(),
        targetFpsRate: 16,
        forceSetTimeOut: true,
        maxHeightOfCanvas: 1500,
        styles: { alias: group('Style').value },
        letterboxRenderingType: group('Pictures').value as LetterboxRenderingType,
        letterboxViewportSettings: { viewportSize: { width: 1080, height: 1920 }, viewportBgColor: 0 },
      });
    };

    // Change events of the radios bubble up to the form, so one listener is enough. replaceState
    // fires no hashchange and adds no step to the history.
    scope.listen(form, 'change', () => {
      history.replaceState(null, '', `#stage/${new URLSearchParams(new FormData(form) as never)}`);
      restart();
    });
    scope.listen(form.querySelector('.stage-page__open') as HTMLElement, 'click', () =>
      form.classList.toggle('stage-page--open'),
    );
    // Registered before the wait, so that leaving the page while the avatar system loads still
    // runs it.
    scope.add(() => player.stop());
    await loadAvatarSystem();
    // Leaving during the wait ends the scope; starting after that would leave a scene playing with
    // its cleanup already past.
    if (!scope.isEnded) restart();
  },
};
