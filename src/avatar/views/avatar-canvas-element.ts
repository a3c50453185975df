import type { CharacterProperties } from '../../../contracts/story-content';
import { log } from '../../core/log';
import { html, setMarkup } from '../../core/markup';
import { getAvatarSystem } from '../system/load-avatar-system';

const TAG = 'nrv-avatar';

/** `<nrv-avatar>`: a character as a picture. With `facing="left"` it is mirrored. */
export class AvatarCanvasElement extends HTMLElement {
  private readonly canvas: HTMLCanvasElement;
  private drawing = new AbortController();
  private drawnName: string | undefined;

  /** Puts a character in the place of all that the container holds. */
  static drawAvatarIntoElement(properties: CharacterProperties, container: Element) {
    const avatar = new AvatarCanvasElement();
    avatar.draw(properties).catch(error => log.warn('[Avatar] A character was not drawn.', error));
    container.replaceChildren(avatar);
  }

  constructor() {
    super();
    const root = this.attachShadow({ mode: 'open' });
    const [width, height] = getAvatarSystem().size;
    setMarkup(
      root,
      html`<style>
          :host { position: relative; display: flex; flex-direction: column; align-items: center; height: 100% }
          :host([facing='left']) { transform: scaleX(-1) }
          canvas { max-width: 100%; height: 100%; object-fit: contain; pointer-events: none }
        </style>
        <canvas width="${width}" height="${height}"></canvas>`,
    );
    this.canvas = root.querySelector('canvas')!;
  }

  get facing() {
    return this.getAttribute('facing');
  }

  set facing(direction: string | null) {
    if (direction === null) this.removeAttribute('facing');
    else this.setAttribute('facing', direction);
  }

  /** Only the newest drawing shows. Under another name than the last one, the old picture goes at once. */
  async draw(properties: CharacterProperties, name?: string): Promise<void> {
    this.drawing.abort();
    this.drawing = new AbortController();
    if (name !== this.drawnName) this.clear();
    this.drawnName = name;
    const { signal } = this.drawing;
    await getAvatarSystem().draw(this.canvas.getContext('2d')!, properties, undefined, undefined, { signal });
  }

  clear() {
    this.canvas.getContext('2d')!.clearRect(0, 0, this.canvas.width, this.canvas.height);
  }
}

if (!customElements.get(TAG)) customElements.define(TAG, AvatarCanvasElement);
