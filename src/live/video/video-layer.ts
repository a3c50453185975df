import { createElement, html } from '../../core/markup';
import './video-layer.css';

const template = () => html`
  <div id="video-chat-container" class="video-chat-container removed">
    <div id="top-safe-area"></div>
    <div id="bottom-safe-area"></div>
    <div class="video-container"></div>
    <div class="host-video-toggle-container removed" data-needs="video">
      <button type="button" id="host-video-switch" class="host-video-toggle" data-id="events" data-active="0">
        <span class="host-video-toggle-switch"><span class="host-video-toggle-slider toggleLeft"></span></span>
        <span class="host-video-label">Game Mode</span>
      </button>
    </div>
  </div>`;

/** The host's switch between the story and their own video on every screen. */
export class HostVideoSwitch {
  onTap: (() => void) | undefined;
  private readonly button: HTMLElement;

  constructor(private readonly el: HTMLElement) {
    this.button = el.querySelector('button')!;
    this.button.addEventListener('click', () => this.onTap?.());
  }

  get isLarge() {
    return this.button.dataset.active === '1';
  }

  show(isShown: boolean) {
    this.el.classList.toggle('removed', !isShown);
  }

  set(isLarge: boolean) {
    const slider = this.el.querySelector('.host-video-toggle-slider')!;
    this.button.dataset.active = isLarge ? '1' : '0';
    this.button.classList.toggle('active', isLarge);
    slider.classList.toggle('toggleRight', isLarge);
    slider.classList.toggle('toggleLeft', !isLarge);
    this.el.querySelector('.host-video-label')!.textContent = isLarge ? 'Full Screen' : 'Game Mode';
  }
}

/** Lies above a room's screens, below all that opens over them, and lets touches through: the portraits and the host's switch. */
export class VideoLayer {
  readonly el = createElement(template());
  readonly tiles = this.el.querySelector<HTMLElement>('.video-container')!;
  readonly hostSwitch = new HostVideoSwitch(this.el.querySelector('.host-video-toggle-container')!);
  private readonly insets = [...this.el.querySelectorAll<HTMLElement>('[id$="safe-area"]')];

  /** The safe areas stay outside the layer, which has no size while it is hidden. */
  constructor(root: HTMLElement) {
    root.append(...this.insets, this.el);
  }

  get safeArea() {
    const [safeTop = 0, safeBottom = 0] = this.insets.map(inset => inset.offsetHeight);
    return { safeTop, safeBottom };
  }
}
