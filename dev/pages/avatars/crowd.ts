/*
 * Draws a crowd of random characters at once and reports the time it took. The numbers behind the
 * looks come from one generator with a fixed start, so a reload repeats the same sequence, while
 * the button goes on in it and meets other people.
 */
import { AvatarCanvasElement } from '../../../src/avatar/views/avatar-canvas-element';
import { html, setMarkup } from '../../../src/core/markup';
import type { Scope } from '../../../src/core/scope';
import { randomLook } from './random-look';

const PEOPLE = 30;

/** The same numbers after each reload, so that measurements can be compared. */
function repeatable() {
  let seed = 7;
  return () => {
    // The first step gives 7 × 48271 = 337897, returned as about 0.000157. The product stays below
    // 2^53, so it is exact, and the seed never becomes 0, so results lie strictly between 0 and 1.
    seed = (seed * 48271) % 2147483647;
    return seed / 2147483647;
  };
}

/** Thirty different characters at once; the page says how long they took. */
export function openCrowd(host: HTMLElement, scope: Scope) {
  setMarkup(
    host,
    html`<div class="chips">
        <button type="button" class="crowd-others button button--primary button--small">Others</button><output></output>
      </div>
      <div class="crowd"></div>`,
  );
  const crowd = host.querySelector<HTMLElement>('.crowd')!;
  const random = repeatable();
  async function meet() {
    // The attribute is missing while characters are being drawn, so its presence tells that a
    // measurement is complete.
    delete crowd.dataset.time;
    const people = Array.from({ length: PEOPLE }, () => new AvatarCanvasElement());
    crowd.replaceChildren(...people);
    const start = performance.now();
    await Promise.all(people.map(person => person.draw(randomLook(random))));
    const time = Math.round(performance.now() - start);
    host.querySelector('output')!.textContent = `${PEOPLE} characters in ${time} ms`;
    crowd.dataset.time = String(time);
  }
  scope.listen(host.querySelector('button')!, 'click', () => void meet());
  void meet();
}
