/*
 * Shows one character as figure, face, profile picture and a row of expressions, and lets the
 * reader change it by buttons and a list. Controls never draw: they change the model, whose change
 * event runs `show`. Buttons name the property and the value in their data attributes, and a
 * single click listener on the host reads them. The avatar system must be loaded and the model
 * built before the view opens.
 */
import type { CharacterProperties } from '../../../contracts/story-content';
import cast from '../../../library/avatars/cast.json';
import { AvatarModel } from '../../../src/avatar/model/avatar-model';
import { getItemInfo } from '../../../src/avatar/model/get-item-info';
import { getAvatarSystem } from '../../../src/avatar/system/load-avatar-system';
import { AvatarCanvasElement } from '../../../src/avatar/views/avatar-canvas-element';
import { AvatarView } from '../../../src/avatar/views/avatar-view';
import { generateProfilePicture } from '../../../src/avatar/views/generate-profile-picture';
import { html, setMarkup } from '../../../src/core/markup';
import type { Scope } from '../../../src/core/scope';
import { randomLook } from './random-look';

const people = cast as Record<string, CharacterProperties>;
/**
 * A function rather than a constant, because the system is not loaded yet when this module is
 * evaluated.
 */
const expressions = () => Object.keys(getAvatarSystem().overrides.get('expression')!.values);

/**
 * The click listener in `openCharacter` relies on these two attributes: the set is the property to
 * change, the value is what it gets.
 */
const chip = (set: string, value: string, label = value) =>
  html`<button type="button" class="button button--secondary button--small" data-set="${set}" data-value="${value}">${label}</button>`;

/**
 * One folding group for each customizable property. Those that are not required also get a button
 * with an empty value, which the click listener turns into null to take the item off.
 */
const closet = () =>
  [...getAvatarSystem().properties.values()]
    .filter(({ isCustomizable }) => isCustomizable)
    .map(({ name, title, isRequired, values }) => {
      // Items and their pictures come from the female values, whatever type the character on the
      // stage has.
      const items = [...values.female!.values()];
      return html`<details>
        <summary>${title} <small>${items.length}</small></summary>
        <div class="closet">
          ${!isRequired && html`<button type="button" data-set="${name}" data-value=""><img src="/assets/img/avatar/icon/none.png" alt="None" /></button>`}
          ${items.map(({ id, label }) => {
            const { image } = getItemInfo('female', name, id);
            return html`<button type="button" data-set="${name}" data-value="${id}"><img src="/${image}" loading="lazy" alt="${label}" title="${label}" /></button>`;
          })}
        </div>
      </details>`;
    });

/** One character as figure, face and profile picture, with every expression and every item to try on. */
export function openCharacter(host: HTMLElement, scope: Scope) {
  const model = new AvatarModel(people['marrow/player']);
  // The view is a shared one, so appending its element below moves it here from wherever it was
  // before.
  const view = AvatarView.playerShared;
  setMarkup(
    host,
    html`<section class="avatar-stage">
        <div class="avatar-stage__figure"></div>
        <div class="avatar-stage__side">
          <div class="avatar-stage__face"><div></div></div>
          <img class="avatar-stage__picture" alt="Profile picture" />
        </div>
      </section>
      <div class="chips">
        <button type="button" class="button button--primary button--small" data-random>Random</button>
        ${['female', 'male'].map(type => chip('type', type))}
        ${['normal', 'nooutertop', 'underwear', 'swimwear'].map(value => chip('clothing', value))}
        <select aria-label="Cast">
          ${Object.keys(people).map(name => html`<option>${name}</option>`)}
        </select>
      </div>
      <div class="faces"></div>
      ${closet()}`,
  );
  const find = <Type extends Element>(selector: string) => host.querySelector<Type>(selector)!;
  const faces = find<HTMLElement>('.faces');
  const face = new AvatarCanvasElement();
  find('.avatar-stage__figure').append(view.el);
  find('.avatar-stage__face > div').append(face);
  for (const expression of expressions()) {
    // The canvas has to be the first child and the expression has to stand in the dataset, since
    // `show` finds both that way.
    const button = document.createElement('button');
    Object.assign(button.dataset, { set: 'expression', value: expression });
    button.append(new AvatarCanvasElement(), expression);
    faces.append(button);
  }

  // Draws the figure and the face together, then the profile picture, then the small faces one
  // after another. The faces use the look as it was at the start, whereas the figure and the
  // picture are given the model itself.
  async function show() {
    const look = model.toJSON();
    await Promise.all([view.draw(model), face.draw(look)]);
    find<HTMLImageElement>('.avatar-stage__picture').src = await generateProfilePicture(model);
    for (const button of faces.children) {
      const expression = (button as HTMLElement).dataset.value;
      // The later key wins, so each small face wears the current look with its own expression.
      await (button.firstElementChild as AvatarCanvasElement).draw({ ...look, expression });
    }
  }
  // Clears every property the model holds now before the new look goes in. The copy keeps the cast
  // entry itself from being handed to the model.
  const replace = (look: CharacterProperties) => {
    for (const name of Object.keys(model.toJSON())) model.set(name, undefined);
    model.reset({ ...look });
  };

  scope.listen(model, 'change', () => void show());
  scope.listen(find('select'), 'change', ({ target }) => replace(people[target.value]!));
  // A click may land on the picture or canvas inside a button, hence the search upwards. The
  // random button has no set and so stops at the check below, after the look was replaced.
  scope.listen(host, 'click', ({ target }) => {
    const button = (target as Element).closest('button');
    const { set, value } = button?.dataset ?? {};
    if (button?.hasAttribute('data-random')) replace(randomLook());
    if (!set) return;
    // Choosing a top or a bottom first takes off the outfit.
    if (set === 'topinnerstyle' || set === 'bottomstyle') model.set('outfitstyle', null);
    model.set(set, value || null);
  });
  // No change event has come yet, so the first drawing is started by hand.
  void show();
}
