/*
 * Shows the promotions as a looping carousel and reports how it was left. The slides are built
 * before the dialog opens, because the view merely places them and the swiping then works on the
 * same elements. Clicks inside a slide go to PromotionActions, which calls back to close the
 * carousel. The dialog refuses to close until closeCarousel permits it, and show waits for that
 * before it logs the end and answers.
 */
import EmblaCarousel from 'embla-carousel';
import type { EventScreen } from '../../../contracts/game-server/content';
import { app } from '../../app/registry';
import { DEVELOPER_MODE } from '../../config/flags';
import { log } from '../../core/log';
import { createElement, html } from '../../core/markup';
import { prefersReducedMotion } from '../../core/timing/after-motion';
import { Modal } from '../../core/ui/dialogs/modal';
import { icon } from '../../core/ui/icons';
import type { PromotionList } from '../promotions/promotion-list';
import { parseCreative } from './parse-creative';
import { PromotionActions } from './promotion-actions';
import './promotions.css';

/**
 * Draws one dot per slide in the same order, since showCurrent matches dots to slides by index.
 */
const carousel = (count: number) => html`
  <div class="event-promos">
    <div class="event-promos__frame"><div id="event-promo-container"></div></div>
    <div class="event-promos__dots" aria-hidden="true">${Array.from({ length: count }, () => html`<i></i>`)}</div>
    ${
      count > 1 &&
      html`
        <button type="button" class="icon-button event-promos__previous" aria-label="Previous">${icon('back')}</button>
        <button type="button" class="icon-button event-promos__next" aria-label="Next">${icon('forward')}</button>`
    }
  </div>`;

/** The promotions as full-screen slides. Only `closeCarousel` closes it. */
export class EventPromosModal extends Modal<false> {
  private readonly actions: PromotionActions;
  private slides: HTMLElement[] = [];
  private isLedAway = false;

  constructor(private readonly list: PromotionList) {
    super('modal-full-screen', { ariaLabel: 'What’s new' });
    this.actions = new PromotionActions(list, () => this.closeCarousel());
  }

  /** Resolves when the carousel has left the page: true when a link or a notification has closed it. */
  async show() {
    // Read once, so the shown and hidden events carry the same value.
    const ftue = Number(this.list.isFtue);
    // An event whose template yields no element is left out. If none remains, the dialog isn't
    // opened or logged.
    this.slides = this.list.creatives.flatMap(event => this.createSlide(event) ?? []);
    if (this.slides.length === 0) return false;
    this.isLedAway = false;
    this.allowClose(false);
    void this.open();
    // The first slide's title would name the whole dialog.
    this.$modal.removeAttribute('aria-labelledby');
    // Looks up parts of the view, so it has to come after open.
    this.startSwiping();
    app.Managers.analytics.logEvent('promotions_shown', { ftue });
    await this.whenClosed();
    app.Managers.analytics.logEvent('promotions_hidden', { ftue });
    this.list.ftueEventList = null;
    return this.isLedAway;
  }

  /** During the entrance only a forced close counts. */
  closeCarousel(force = false) {
    if (!this.isOpen() || (this._isAnimating && !force)) return;
    // The slide buttons, PromotionActions and dismiss close without force, which makes show answer
    // false. A forced close makes it answer true.
    this.isLedAway = force;
    // Lifts the ban that show has set, so it must come before close.
    this.allowClose(true);
    this.close(false, true);
  }

  override createModalView() {
    const view = createElement(carousel(this.slides.length));
    view.querySelector('#event-promo-container')!.append(...this.slides);
    return view;
  }

  /**
   * Answers true even when closeCarousel ignores the request during the entrance.
   */
  protected override dismiss() {
    this.closeCarousel();
    return true;
  }

  private createSlide({ identifier, template }: EventScreen) {
    const slide = parseCreative(template);
    if (!slide) return undefined;
    slide.dataset.eventKey = identifier;
    // Pictures load when their slide comes near.
    for (const picture of slide.querySelectorAll('img[src]')) {
      picture.setAttribute('data-src', picture.getAttribute('src')!);
      // Having data-src but no src is what showCurrent looks for. Once it sets src, the picture no
      // longer matches and isn't handled again.
      picture.removeAttribute('src');
    }
    const { actions } = this;
    // Connects a button if the creative has it. Awaiting inside the try catches thrown errors and
    // rejected promises alike, so a failed action ends in the log.
    const wire = (name: string, action: (button: HTMLElement) => unknown) => {
      const button = slide.querySelector<HTMLElement>(`.event-promo-${name}-btn`);
      button?.addEventListener('click', async () => {
        try {
          await action(button);
        } catch (error) {
          log.warn('[PROMOTIONS] The action failed.', error);
        }
      });
    };
    wire('yes', () => actions.eventSelected(identifier));
    wire('close', () => this.closeCarousel());
    wire('follow', () => actions.actionFollow(identifier));
    wire('register', () => actions.actionRegister(identifier));
    if (DEVELOPER_MODE) wire('dev', ({ dataset }) => actions.actionDev(identifier, dataset.action, slide));
    return slide;
  }

  private startSwiping() {
    const { slides, opening } = this;
    // Embla's duration isn't in milliseconds. Zero makes the slides jump for readers who prefer
    // less motion.
    const duration = prefersReducedMotion() ? 0 : 20;
    const swiper = EmblaCarousel(this.part('.event-promos__frame'), {
      loop: true,
      duration,
      watchFocus: false,
    });
    void this.whenClosed().then(() => swiper.destroy());
    const showCurrent = () => {
      const current = swiper.selectedScrollSnap();
      const dots = this.part('.event-promos__dots').children;
      slides.forEach((slide, index) => {
        // Slides outside the view are still in the document, so inert keeps focus and clicks away
        // from their buttons.
        slide.inert = index !== current;
        dots[index]!.classList.toggle('is-current', index === current);
      });
      for (const step of [0, 1, -1]) {
        // Wraps at both ends. With three slides, step 1 from slide 2 gives 3 % 3 = 0, the first,
        // and step -1 from slide 0 gives -1, which at() reads as the last.
        const near = slides.at((current + step) % slides.length)!;
        for (const picture of near.querySelectorAll<HTMLImageElement>('img[data-src]:not([src])')) {
          picture.src = picture.dataset.src!;
        }
      }
    };
    swiper.on('select', showCurrent);
    // The starting slide triggers no select event, so its state is set by hand.
    showCurrent();
    // A single slide has no arrow buttons to look up.
    if (slides.length < 2) return;
    opening.listen(this.part('.event-promos__previous'), 'click', () => swiper.scrollPrev());
    opening.listen(this.part('.event-promos__next'), 'click', () => swiper.scrollNext());
  }
}
