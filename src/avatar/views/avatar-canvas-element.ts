import type { CharacterProperties } from '../../../contracts/story-content';
import { log } from '../../core/log';
import { html, setMarkup } from '../../core/markup';
import { getAvatarSystem } from '../system/load-avatar-system';

const TAG = 'nrv-avatar';

const frame = html`<style>
    :host {
      position: relative;
      display: flex;
      flex-direction: column;
      align-items: center;
      height: 100%;
    }
    :host([facing='left']) {
      transform: scaleX(-1);
    }
    canvas {
      width: 100%;
      max-height: 100%;
      object-fit: contain;
      pointer-events: none;
    }
  </style>
  <canvas></canvas>`;

/** `<nrv-avatar>`: a character as a picture. With `facing="left"` it is mirrored. */
export class AvatarCanvasElement extends HTMLElement {
  private readonly canvas: HTMLCanvasElement;
  private drawing = new AbortController();
  private shown: { properties: CharacterProperties; name?: string } | undefined;
  private readonly resized = new ResizeObserver(() => void this.sharpen());

  /** Puts a character in the place of all that the container holds. */
  static drawAvatarIntoElement(properties: CharacterProperties, container: Element) {
    const avatar = new AvatarCanvasElement();
    container.replaceChildren(avatar);
    avatar.draw(properties).catch(error => log.warn('[Avatar] A character was not drawn.', error));
  }

  constructor() {
    super();
    const root = this.attachShadow({ mode: 'open' });
    setMarkup(root, frame);
    this.canvas = root.querySelector('canvas')!;
    this.canvas.style.aspectRatio = getAvatarSystem().size.join('/');
  }

  connectedCallback() {
    this.resized.observe(this.canvas);
  }

  disconnectedCallback() {
    this.resized.disconnect();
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
    if (this.shown?.name !== name) this.clear();
    this.shown = { properties, name };
    const { signal } = this.drawing;
    const system = getAvatarSystem();
    // Resizing empties the canvas, so the look has to be there already.
    await system.composeAvatar(properties);
    if (signal.aborted) return;
    const [width, height] = this.neededSize();
    if (this.canvas.width !== width) Object.assign(this.canvas, { width, height });
    await system.draw(this.canvas.getContext('2d')!, properties, undefined, [0, 0, width, height], {
      signal,
    });
  }

  clear() {
    this.canvas.getContext('2d')!.clearRect(0, 0, this.canvas.width, this.canvas.height);
  }

  /** As many pixels as the screen shows: a page with many characters would fill the memory otherwise. */
  private neededSize(): [width: number, height: number] {
    const [width, height] = getAvatarSystem().size;
    const { clientWidth, clientHeight } = this.canvas;
    const scale = Math.min(1, Math.min(clientWidth / width, clientHeight / height) * devicePixelRatio) || 1;
    return [Math.ceil(width * scale), Math.ceil(height * scale)];
  }

  private async sharpen() {
    if (!this.shown || this.neededSize()[0] <= this.canvas.width) return;
    const { properties, name } = this.shown;
    await this.draw(properties, name).catch(() => undefined);
  }
}

if (!customElements.get(TAG)) customElements.define(TAG, AvatarCanvasElement);
