/*
 * Drives the loading screen that the page's markup already contains, by changing classes, inline
 * styles and a few replaced elements. Showing, hiding and progress share two named timers, "hide"
 * and "step", and whoever reverses an action must cancel its timer first. Pictures load
 * asynchronously, and a later request outdates the earlier ones. On creation the manager also
 * fetches a remote look, whose failure is only logged.
 */
import { assetsEnvironment, assetsUrl } from '../../config/environments';
import { Latest } from '../../core/latest';
import { sanitize, setMarkup } from '../../core/markup';
import { cancelTimer, replaceTimer } from '../../core/timing/replace-timer';
import { applyDesign, fetchLook, preloadImage } from './loading-look';

const FADE = 1000;
const HIDDEN = '.hide, .hide-animation';
const STEP = 1;
const STEP_TIME = 500;

/**
 * Both ends count as in range; NaN fails both comparisons and is refused, too.
 */
const inRange = (progress: number) => progress >= 0 && progress <= 100;

function element(id: string): HTMLElement | undefined {
  const found = document.getElementById(id);
  if (!found) console.log(`[LoadingScreenUtils] element with id ${id} not found`);
  return found ?? undefined;
}

/** The loading screen: a picture, a title and a bar that creeps on by itself between the steps it is told. */
export class LoadingScreenManager {
  private static instance?: LoadingScreenManager;

  static getInstance() {
    LoadingScreenManager.instance ??= new LoadingScreenManager();
    return LoadingScreenManager.instance;
  }

  private currentProgress = 0;
  private willAutoProgress = true;
  private readonly pictures = new Latest();
  private readonly assetPath = `${assetsUrl}/${assetsEnvironment}/loadingManager/`;

  private constructor() {
    void this.applyRemoteLook();
  }

  showLoadingScreen(initialProgress = 0, willAnimate = true) {
    const container = element('loading-manager__container');
    // A screen that is already showing is left alone, so initialProgress has no effect then.
    if (!container?.matches(HIDDEN)) return;
    // Without this, the end of an earlier fade-out would set display to none on the screen just
    // shown.
    cancelTimer(this, 'hide');
    container.classList.remove('hide', 'hide-animation');
    container.classList.add(willAnimate ? 'show-animation' : 'show');
    container.style.opacity = '';
    container.style.display = '';
    // Must follow the reset of display, since progress is refused while the container isn't
    // displayed.
    this.setProgress(initialProgress);
  }

  /** Until the loading screen goes, no screen shines through its fade-in. */
  hideBelow() {
    element('loading-manager__container')?.classList.add('hides-below');
  }

  updateProgress(progress: number) {
    cancelTimer(this, 'step');
    this.setProgress(progress);
  }

  hideLoadingScreen(willAnimate = true) {
    cancelTimer(this, 'step');
    const container = element('loading-manager__container');
    if (container && !container.matches(HIDDEN)) {
      // A fade-in that is under way turns back where it is.
      if (willAnimate) container.style.opacity = getComputedStyle(container).opacity;
      container.classList.remove('show', 'show-animation', 'hides-below');
      container.classList.add(willAnimate ? 'hide-animation' : 'hide');
      // Title and cover go only after the fade, so that they don't vanish while the screen can
      // still be seen.
      replaceTimer(this, 'hide', FADE, () => {
        container.style.display = 'none';
        // The next story brings its own title and cover.
        element('loading-manager__loading-bar_title')?.replaceChildren();
        container.querySelector('.loading-manager__img')?.remove();
      });
    }
    this.currentProgress = 100;
  }

  /** Goes away with a full bar; the next loading starts without this one's picture. */
  complete() {
    this.updateProgress(100);
    this.hideLoadingScreen();
    void this.setBackgroundImage();
  }

  setAutoProgress(isOn: boolean) {
    // Takes effect at the next progress: a step already waiting still moves the bar once, and
    // switching on starts no timer by itself.
    if (typeof isOn === 'boolean') this.willAutoProgress = isOn;
  }

  setTitles(title?: string, subtitle?: string) {
    // An empty title keeps the old one here, unlike in applyRemoteLook, which clears the text with
    // it.
    if (title) this.setText('loading-manager__loading-bar_title', title);
    if (subtitle) this.setText('loading-manager__loading-bar_subtitle', subtitle);
  }

  /** An absent or empty address leaves the screen without a picture. */
  async setBackgroundImage(src = '', willAnimate = false) {
    const container = element('loading-manager__container');
    if (!container) return;
    const layer = document.getElementById('loading-manager__loaded-container');
    if (layer) {
      layer.classList.add('hide-animation');
      setTimeout(() => layer.remove(), FADE);
    }
    // Started before the wait, so that a slow earlier picture finds itself outdated and can't
    // cover a newer one.
    const run = this.pictures.start();
    try {
      // Only absolute addresses are loaded ahead. If that fails, the present picture stays.
      if (src.startsWith('http')) await preloadImage(src);
    } catch (error) {
      console.log('[LoadingScreenUtils] setBackgroundImage error', error);
      return;
    }
    if (run.isStale) return;
    // Looked up after the wait, to find the picture that is there by now. New ones are prepended,
    // so the first match is the newest.
    const before = container.querySelector('.loading-manager__img');
    const picture = new Image();
    picture.alt = '';
    picture.className = 'loading-manager__img';
    if (src) {
      picture.src = src;
      picture.classList.add(willAnimate ? 'show-animation' : 'show');
      setTimeout(() => {
        picture.classList.remove('show-animation');
        picture.classList.add('show');
      }, FADE);
    } else {
      picture.hidden = true;
    }
    container.prepend(picture);
    before?.classList.add('hide-animation');
    setTimeout(() => before?.remove(), FADE);
  }

  private get isVisible() {
    // A screen that is fading out still counts as visible, until its timer sets display to none.
    const container = document.getElementById('loading-manager__container');
    return container !== null && container.style.display !== 'none';
  }

  private setProgress(progress: number) {
    if (!inRange(progress) || !this.isVisible) return;
    this.currentProgress = progress;
    const fill = element('loading-manager__loading-bar_fill');
    // The fill is shifted left by what is missing: 30 gives translateX(-70%), 100 gives no shift.
    if (fill) fill.style.transform = `translateX(-${100 - progress}%)`;
    // At 99 one more step is due; at 100 the chain ends. It also ends at the first step after the
    // screen has gone.
    if (!this.willAutoProgress || progress + STEP > 100) return;
    replaceTimer(this, 'step', STEP_TIME, () => this.setProgress(this.currentProgress + STEP));
  }

  /** In an element of its own, the new text fades in as the first one did. */
  private setText(id: string, text: string) {
    const before = element(id);
    if (!before) return;
    // The shallow clone keeps id and classes but no content, so later lookups by id find the new
    // element.
    const target = before.cloneNode() as HTMLElement;
    setMarkup(target, sanitize('formatted', text));
    before.replaceWith(target);
  }

  private async applyRemoteLook() {
    try {
      const look = await fetchLook(this.assetPath);
      this.setText('loading-manager__loading-bar_title', look.title ?? '');
      this.setText('loading-manager__loading-bar_subtitle', look.subtitle ?? '');
      const background = look.background ? this.assetPath + look.background : '';
      const images = (look.images ?? []).map(name => this.assetPath + name);
      // One image that fails rejects the whole: the texts stay changed, but neither background nor
      // design is applied.
      await Promise.all([...images, background].map(preloadImage));
      await this.setBackgroundImage(background);
      const container = element('loading-manager__container');
      // Has to come after the background, because setBackgroundImage fades out and removes the
      // very layer that this adds.
      if (container) await applyDesign(container, look, this.assetPath);
    } catch (error) {
      console.log('[LoadingScreenManager] error', error);
    }
  }
}
