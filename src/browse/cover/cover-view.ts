/*
 * Builds the elements of one book's cover and writes a book's details into them. A cover starts as
 * a copy of a template parsed once, and its parts are then found by class name. The view decides
 * nothing about the reader: its owner passes in the book, the counts and the button rules. Because
 * the same elements serve one book after another, a value that is missing has to clear what the
 * previous book left behind.
 */
import type { BookRecord, BookStats } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { coverAddress, largeCover } from '../../catalog/books/cover-address';
import { CLIENT_CONFIG } from '../../config/client-config';
import { updateText } from '../../core/elements';
import { createElement, html, setMarkup } from '../../core/markup';
import { setBackgroundImageURL } from '../../core/pictures/images';
import type { Scope } from '../../core/scope';
import { formatForThousands } from '../../core/text/formats';
import { setContent } from '../../core/ui/content';
import { authorItem, cover, survivalBadge, tagItem } from './cover.template';
import type { coverButtons } from './cover-rules';
import '../../core/ui/controls.css';
import './cover.css';
import './cover-actions.css';

/**
 * Keyed by the lower-case time label; a label that is not a key here gets no badge.
 */
const TIME_LABELS = { new: 'New Story!', updated: 'New Episode!', challenge: survivalBadge };
const LONG_TITLE = 36;

let model: HTMLElement | undefined;

/** The elements of a cover. Each operation sets all that it touches, since a cover is reused for other books. */
export class CoverView {
  readonly el: HTMLElement;

  constructor() {
    // The markup is parsed for the first cover, and later ones are deep copies of that element.
    model ??= createElement(cover);
    this.el = document.importNode(model, true);
    const image = this.part<HTMLImageElement>('.cover__image');
    // Runs whether decoding succeeds or fails, and looks at the image afresh. If the address
    // changed meanwhile, the image is not complete, the class stays off, and the next load event
    // tries again.
    const show = () => image.classList.toggle('is-decoded', image.complete && image.naturalWidth > 0);
    // Cards below the screen decode their picture now, ahead of the swipe; one that was missing comes late.
    image.addEventListener('load', () => image.decode().then(show, show));
  }

  /**
   * The cast hides a null, so a selector has to match something in the template.
   */
  part<Type extends HTMLElement = HTMLElement>(selector: string) {
    return this.el.querySelector(selector) as Type;
  }

  showImage(book: BookRecord) {
    const { path, isPortrait } = largeCover(book);
    const isOwn = Boolean(book.isNorvanOriginal);
    const address = isOwn ? book.homeIcon : coverAddress(path);
    const art = this.part('.cover__art');
    // Own books take their home icon in the square layout and never a colour.
    const colour = !isOwn && book.portraitAlt?.color;
    art.classList.toggle('cover__art--square', isOwn || !isPortrait);
    // Cleared first, or a book without a usable colour would keep the gradient of the one before.
    art.style.backgroundImage = '';
    if (colour && CSS.supports('color', colour)) {
      art.style.backgroundImage = `linear-gradient(to top, rgb(0 0 0 / 80%), ${colour} 40%)`;
    }
    const image = this.part<HTMLImageElement>('.cover__image');
    // The attribute is compared because `image.src` would return the resolved absolute address. A
    // picture already decoded is left alone, so a repeated call does not make it vanish and load
    // again.
    if (image.getAttribute('src') === address && image.classList.contains('is-decoded')) return;
    image.classList.remove('is-decoded');
    // Without an address the old source must go, or the last book's picture would stay loaded.
    if (!address) return image.removeAttribute('src');
    image.src = address;
  }

  showTexts(book: BookRecord, episodeLine: string) {
    const { title = '', description = '', tags = [], author, coAuthors = [], isNorvanOriginal } = book;
    this.el.ariaLabel = title;
    this.fill('.cover__episode', episodeLine);
    // A title of 36 characters keeps the normal size, and one of 37 is long.
    this.fill('.cover__title', title).classList.toggle('cover__title--long', title.length > LONG_TITLE);
    this.fill('.cover__description', description);
    this.fill('.cover__release', isNorvanOriginal ? '' : book.completed ? 'Fully Released' : 'Ongoing');
    const authors = this.part('.cover__authors');
    // The place is counted before nameless authors are skipped. With three authors and no name for
    // the second, the buttons carry 0 and 2, so the place still points into the full list.
    setMarkup(
      authors,
      html`${[author, ...coAuthors].map((one, place) => one?.name && authorItem(one, place))}`,
    );
    // Inert names stay readable but take no clicks or focus.
    authors.inert = Boolean(isNorvanOriginal);
    setMarkup(this.part('.cover__tags'), html`${tags.map(tagItem)}`);
    // Opening the author needs one of these two ids, so without both the avatar and follow button
    // go.
    this.part('.cover__creator').hidden = Boolean(isNorvanOriginal) || !(author?.id || author?.playerId);
  }

  showBadges({ data, isPrompt }: BookRecord) {
    const label = typeof data?.label === 'string' ? data.label : '';
    // A label that is just "new" or "updated", in any case, is dropped; a longer one such as "New
    // season" stays.
    this.fill('.cover__label', /^(new|updated)$/i.test(label) ? '' : label);
    // A missing label turns into the text "undefined", which is no key and so hides the badge.
    const kind = String(data?.timeLabel).toLowerCase();
    const badge = this.part('.cover__time-label');
    // `hasOwn` keeps inherited names such as "constructor" from passing as a label.
    badge.hidden = !Object.hasOwn(TIME_LABELS, kind);
    badge.dataset.kind = kind;
    if (!badge.hidden) setContent(badge, TIME_LABELS[kind as keyof typeof TIME_LABELS]);
    // The plain label stands in until the template's terms arrive; the bar and popup of the
    // previous book are hidden meanwhile.
    this.part('.cover__template-label').hidden = !isPrompt;
    this.part('.cover__template-tags').hidden = true;
    this.part('.cover__template-popup').hidden = true;
  }

  /** A lazy card only notes the address; `loadAvatar` shows it. */
  showAvatar(address: string | undefined, { isLazy = false, isTransparent = false } = {}) {
    const avatar = this.part('.showcase-story-author-avatar');
    avatar.dataset.src = address ?? '';
    avatar.classList.toggle('has-picture', Boolean(address));
    avatar.classList.toggle('is-transparent', isTransparent);
    this.el.classList.toggle('lazy', isLazy);
    // A lazy card passes undefined, so that the previous author's picture does not remain.
    setBackgroundImageURL(avatar, isLazy ? undefined : address);
  }

  loadAvatar() {
    // The class doubles as the flag, so a second call does nothing.
    if (!this.el.classList.contains('lazy')) return;
    this.el.classList.remove('lazy');
    const avatar = this.part('.showcase-story-author-avatar');
    setBackgroundImageURL(avatar, avatar.dataset.src);
  }

  /** Without statistics the buttons show no numbers. */
  showCounts(stats: Partial<BookStats> | undefined) {
    const showsShares = app.clientConfig.getValue(CLIENT_CONFIG.Sharing, 'show_share_counts');
    // A share count of 0 is left blank like a missing one, while 0 favourites or comments still go
    // through the formatter.
    const counts = {
      favorites: stats?.favoriteCount,
      comments: stats?.commentCount,
      shares: (showsShares && stats?.shareCount) || undefined,
    };
    for (const [name, count] of Object.entries(counts)) {
      const text = count === undefined ? '' : formatForThousands(count);
      // The names in `counts` have to equal those given to `counter` in the template.
      const counter = this.part(`.showcase-story-${name} .cover__count`);
      // The fresh statistics mostly repeat the page's, and a write would lay the card out again.
      updateText(counter, text);
    }
  }

  showFavorite(isFavorite: boolean) {
    this.part('.showcase-story-favorites').ariaPressed = String(isFavorite);
  }

  showFollow(look: 'offered' | 'done' | 'fading' | 'hidden') {
    const button = this.part('.cover__follow');
    button.dataset.look = look;
    button.hidden = look === 'hidden';
  }

  showDisc(isShown: boolean, picture?: string | null) {
    const disc = this.part('.cover__disc');
    disc.hidden = !isShown;
    setBackgroundImageURL(disc, picture);
  }

  showButtons({ play, stream }: ReturnType<typeof coverButtons>, playLabel: string, isTournament: boolean) {
    this.part('.cover__play').hidden = !play;
    this.part('.cover__play > span').textContent = playLabel;
    const streamButton = this.part('.cover__stream');
    streamButton.hidden = !stream;
    // A secondary stream button is the one without the primary class.
    streamButton.classList.toggle('button--primary', stream === 'primary');
    this.part('.cover__survival').hidden = !isTournament;
    // The revenue of the previous book is cleared here and returns once fresh statistics are in.
    this.showRevenue('');
  }

  showRevenue(text: string) {
    this.fill('.cover__revenue', text);
  }

  /** The bookmark pops, and then the share button draws the eye. Ending the scope calls all of it off. */
  celebrateFavorite(scope: Scope) {
    // Keyframes are spaced evenly, so 1, 1.25, 1 over 500 ms peaks at 250 ms.
    const scale = (selector: string, sizes: number[], duration: number) => {
      const keyframes = sizes.map(size => ({ scale: size }));
      const animation = this.part(`${selector} .icon`).animate(keyframes, {
        duration,
        easing: 'ease-in-out',
      });
      // Cancelling drops the animated scale at once if the scope ends midway.
      scope.add(() => animation.cancel());
    };
    const { classList } = this.part('.showcase-story-shares');
    scale('.showcase-story-favorites', [1, 1.25, 1], 500);
    // The share button already stands out, so it is not shrunk and grown again.
    if (classList.contains('spotlight')) return;
    // It shrinks from 1000 to 1350 ms, changes its look at the moment its size is 0, and has grown
    // back by 1600 ms.
    scope.after(1000, () => scale('.showcase-story-shares', [1, 0], 350));
    scope.after(1350, () => {
      classList.add('spotlight');
      scale('.showcase-story-shares', [0, 1], 250);
    });
  }

  endSpotlight() {
    this.part('.showcase-story-shares').classList.remove('spotlight');
  }

  /**
   * Empty text hides the element, so it leaves no gap; the element is returned for further
   * changes.
   */
  private fill(selector: string, text: string) {
    const element = this.part(selector);
    element.textContent = text;
    element.hidden = !text;
    return element;
  }
}
