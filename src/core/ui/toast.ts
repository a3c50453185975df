import { createElement, html } from '../markup';
import { cancelTimer, replaceTimer } from '../timing/replace-timer';
import './toast.css';

declare global {
  interface WindowEventMap {
    /** A listener that cancels it keeps the toast away. */
    toast_show: CustomEvent<ToastOptions>;
  }
}

export interface ToastOptions {
  title?: string;
  body?: string;
  /** Address of a picture. */
  image?: string;
  /** Milliseconds until it hides itself; a negative value keeps it. */
  timeout?: number;
  /** Run by a tap, which then closes the toast. */
  action?: () => void;
  backgroundColor?: string;
  color?: string;
  button?: string;
  buttonIcon?: string;
  /** A tap, or a swipe left, right or up, closes the toast. */
  dismissible?: boolean;
}

const TIMEOUT_MS = 3000;
const SWIPE_PX = 40;

class ToastBanner {
  private banner: HTMLElement | undefined;
  private action: (() => void) | undefined;
  private dismissible = false;
  private start: { x: number; y: number } | undefined;

  /** Takes the place of the toast on screen, unless a listener cancels the window event "toast_show". */
  async show(options: ToastOptions = {}): Promise<void> {
    const announcement = new CustomEvent('toast_show', { cancelable: true, detail: options });
    if (!window.dispatchEvent(announcement)) {
      console.log(`Toast was cancelled: ${JSON.stringify(options)}`);
      return;
    }
    cancelTimer(this, 'hide');
    const banner = this.element;
    if (!banner.isConnected) {
      document.body.append(banner);
      // The browser must have laid out the hidden banner, or nothing slides.
      banner.getBoundingClientRect();
    }

    const { title = '', body = '', image = '', button = '', buttonIcon = '', timeout = TIMEOUT_MS } = options;
    this.showPicture('.toast-image', image);
    this.showText('h2', title);
    this.showText('p', body);
    this.showText('.toast-button-text', button);
    banner.querySelector('button')!.classList.toggle('removed', !button);
    this.showPicture('.toast-button-icon', buttonIcon);
    banner.style.backgroundColor = options.backgroundColor ?? '';
    banner.style.color = options.color ?? '';
    this.action = options.action;
    this.dismissible = options.dismissible ?? false;
    banner.classList.toggle('dismissible', this.dismissible || Boolean(this.action));
    banner.classList.add('active');
    banner.inert = false;
    if (timeout >= 0) replaceTimer(this, 'hide', timeout, () => this.hide());
  }

  hide() {
    this.action = undefined;
    cancelTimer(this, 'hide');
    if (!this.banner) return;
    this.banner.classList.remove('active');
    this.banner.inert = true;
  }

  showError(options: ToastOptions = {}) {
    return this.show({
      image: '/assets/img/ui/error_outline-24px.svg',
      backgroundColor: 'var(--color-red)',
      color: 'var(--color-black)',
      ...options,
    });
  }

  showGenericError() {
    return this.showError({ title: 'Oops! Something went wrong.', body: 'Please try again later.' });
  }

  private get element(): HTMLElement {
    if (this.banner) return this.banner;
    this.banner = createElement(html`
      <div class="toast" role="status">
        <img class="toast-image" alt="">
        <div class="toast-text"><h2 dir="auto"></h2><p dir="auto"></p></div>
        <button type="button" class="toast-button">
          <img class="toast-button-icon" alt=""><span class="toast-button-text line-clamp-2" dir="auto"></span>
        </button>
      </div>`);
    this.banner.addEventListener('click', () => void this.onTap());
    this.banner.addEventListener('pointerdown', event => {
      this.start = { x: event.clientX, y: event.clientY };
    });
    this.banner.addEventListener('pointermove', event => this.onMove(event));
    return this.banner;
  }

  private async onTap() {
    if (!this.dismissible && !this.action) return;
    this.action?.();
    await new Promise(resolve => setTimeout(resolve));
    this.hide();
  }

  private onMove({ clientX, clientY, buttons }: PointerEvent) {
    if (!this.dismissible || !this.start || buttons === 0) return;
    const isSwipe = Math.abs(clientX - this.start.x) > SWIPE_PX || this.start.y - clientY > SWIPE_PX;
    if (!isSwipe) return;
    this.start = undefined;
    this.hide();
  }

  private showText(selector: string, text: string) {
    const element = this.element.querySelector(selector)!;
    element.textContent = text;
    element.classList.toggle('removed', !text);
  }

  private showPicture(selector: string, address: string) {
    const picture = this.element.querySelector<HTMLImageElement>(selector)!;
    picture.classList.toggle('removed', !address);
    // Or the last picture would stay until the new one has come.
    picture.removeAttribute('src');
    if (address) picture.src = address;
  }
}

/** The app's one transient banner. */
export const Toast = new ToastBanner();
