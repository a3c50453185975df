/*
 * Fills a sliding panel with the room's emojis and sends the one that the player taps.
 * populateEmojis() loads the list and rebuilds the grid, and a tap goes through the multiplayer
 * manager, which decides whether it counts. The panel doesn't close itself on a tap of its button
 * or a swipe; it reports these through `onClose`. A load still running when the scope ends is
 * cancelled.
 */
import type { RoomEmoji } from '../../../contracts/live/records';
import { app } from '../../app/registry';
import { El } from '../../core/elements';
import { Latest } from '../../core/latest';
import { html } from '../../core/markup';
import type { Scope } from '../../core/scope';
import { swipeInit } from '../../core/touch/swipes';
import { partsOf } from '../../core/ui/parts';
import { multiplayerManager } from '../multiplayer-manager';
import { emojiPicture } from '../room/emoji-picture';
import { panelCloseButton, SlidingPanel } from './sliding-panel';
import './emoji-panel.css';

const template = () => html`
  <section class="emoji-container" aria-label="Emojis">
    ${panelCloseButton('emoji-container-close-button')}
    <div class="emojis"></div>
  </section>`;

/**
 * Prefers the image, falls back to the emoji as text, and returns undefined when there is neither,
 * so that createButton() can skip the entry.
 */
function pictureOf({ name, url, emoji, properties_button }: RoomEmoji) {
  const src = emojiPicture({ name, url });
  if (!src) return emoji ? El('span', 'text-emoji', emoji) : undefined;
  const image = El('img', { src, alt: '', draggable: false });
  Object.assign(image.style, properties_button);
  return image;
}

/** The palette from which a player sends emojis to the room. */
export class EmojiPanel extends SlidingPanel {
  private readonly grid = partsOf(this.el)('emojis');
  private readonly loading = new Latest();

  /** `onClose` hears that the player wants the panel closed, and how; the back button counts as its button. */
  constructor(scope: Scope, onClose: (by: 'button' | 'swipe') => unknown) {
    super(scope, template(), () => onClose('button'));
    scope.listen(partsOf(this.el)('sliding-panel-close'), 'click', () => onClose('button'));
    swipeInit(scope, this.el, { swipedown: () => onClose('swipe') });
    scope.add(() => this.loading.cancel());
  }

  /** Needs the room's number. */
  async populateEmojis() {
    const run = this.loading.start();
    const emojis = await multiplayerManager.load();
    // A newer call or the end of the scope makes this run stale; without the check, a slow old
    // answer could overwrite the newer grid.
    if (run.isStale) return;
    // Emojis marked `admin` are offered just to a user with an admin key.
    const offered = emojis.filter(({ admin }) => !admin || app.user.adminKey);
    this.grid.replaceChildren(...offered.flatMap(emoji => this.createButton(emoji)));
  }

  private createButton(emoji: RoomEmoji) {
    const picture = pictureOf(emoji);
    // An empty array vanishes in the caller's flatMap, so an emoji without a picture leaves no
    // blank button.
    if (!picture) return [];
    const { name } = emoji;
    const onclick = () => this.send(name);
    return [
      El('button', { type: 'button', className: 'emojis-item', name, ariaLabel: name, onclick }, picture),
    ];
  }

  private send(name: string) {
    // A refused tap leaves the grid as it is; an accepted one marks the whole grid, not just the
    // tapped button, for `emojiDelay`.
    if (!multiplayerManager.tapEmoji(name)) return;
    this.grid.classList.add('noTouch');
    this.scope.after(multiplayerManager.emojiDelay, () => this.grid.classList.remove('noTouch'));
  }
}
