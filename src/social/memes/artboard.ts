/*
 * Lays a meme out as stacked elements: the background on the root, then the avatars, the overlay
 * and the captions. Placing a meme first clears the one before, then adds the layers, and marks
 * the root as ready when the avatars have settled and a frame has begun. A scope gathers the
 * clean-up of the layers; clearing ends it, which also tells a placement that is still waiting
 * that it is outdated. Since typing changes the given record, pass a copy if the source must stay
 * as it is.
 */
import type { MemeAvatar, MemeCaption } from '../../../contracts/game-server/profiles';
import { app } from '../../app/registry';
import { AvatarModel } from '../../avatar/model/avatar-model';
import { AvatarView } from '../../avatar/views/avatar-view';
import { El } from '../../core/elements';
import { setBackgroundImageURL } from '../../core/pictures/images';
import { Scope } from '../../core/scope';
import { toPercentage } from '../../core/text/formats';
import { SnapshotTextbox } from '../../core/ui/components/snapshot-textbox';
import { tellTryAgain } from '../notices';
import { CAPTION_FONT } from './break-caption';
import { backgroundOf, overlayOf } from './meme-templates';
import { linesOf } from './snapshot-renderer';
import type { SnapshotTemplate } from './snapshot-templates';

/** A meme as elements, layer for layer what the renderer draws. Edited captions are written into the record. */
export class Artboard {
  readonly el = El('div', 'snapshot-artboard');
  private scope = new Scope();

  async place(meme: SnapshotTemplate, isEditable: boolean) {
    this.clear();
    const { el, scope } = this;
    // The order of these steps is the stacking order. The drawings are started here but awaited
    // only after the other layers have been added, so slow avatars hold back neither overlay nor
    // captions.
    const drawings = meme.objects.flatMap(object => (object.type === 'text' ? [] : this.addAvatar(object)));
    const overlay = El('div', 'snapshot-overlay');
    setBackgroundImageURL(el, backgroundOf(meme));
    setBackgroundImageURL(overlay, overlayOf(meme));
    el.append(overlay);
    for (const object of meme.objects) if (object.type === 'text') this.addCaption(object, isEditable);
    // The scope is the one taken at the start, so a failure after a clear stays silent. After a
    // failure that is reported, the artboard still becomes ready, with whatever was drawn.
    await Promise.all(drawings).catch(error => scope.isEnded || tellTryAgain(error));
    await new Promise(requestAnimationFrame);
    if (!scope.isEnded) el.classList.add('is-ready');
  }

  clear() {
    this.scope.end();
    this.scope = new Scope();
    this.el.classList.remove('is-ready');
    this.el.replaceChildren();
  }

  /** Draws a model of its own, so that neither pose nor expression reaches the player's avatar. */
  private addAvatar({ type, x, y, scale, flipX, expression, props, angle = 0 }: MemeAvatar) {
    // The player's view is shared and its element can have only one parent, so appending it below
    // takes it out of its former place. Other characters use a pooled view, or a new one when the
    // pool has none to give.
    const view =
      type === 'avatar_player'
        ? AvatarView.playerShared
        : (app.Managers.avatarPool.getNextCanvas() ?? new AvatarView());
    const box = El('div', 'snapshot-avatar', view.el);
    Object.assign(box.style, {
      left: toPercentage(x),
      top: toPercentage(y),
      height: toPercentage(scale),
      rotate: `${angle}rad`,
    });
    this.el.append(box);
    // A reused view may still hold an earlier drawing, so it is emptied before the new one starts.
    view.clear();
    view.flipHorizontal(flipX);
    this.scope.add(() => view.clear());
    return view.draw(new AvatarModel({ ...props, expression }));
  }

  private addCaption(caption: MemeCaption, isEditable: boolean) {
    const { shadowOffsetX = 0, shadowOffsetY = 0, shadowBlur = 0, shadowColor } = caption;
    const box = new SnapshotTextbox();
    box.breakLines = text => linesOf(caption, text);
    box.text = caption.content;
    box.top = caption.y;
    box.left = caption.left;
    box.right = caption.right;
    box.color = caption.color;
    box.fontSize = caption.fontSize ?? 1;
    box.fontWeight = caption.fontWeight;
    box.maxLength = caption.maxLength ?? box.maxLength;
    // Without a shadow colour the whole value is undefined, whatever the offsets are.
    box.textShadow = shadowColor && `${shadowOffsetX}rem ${shadowOffsetY}rem ${shadowBlur}rem ${shadowColor}`;
    box.disabled = !isEditable;
    box.el.inert = !isEditable;
    box.el.style.fontFamily = CAPTION_FONT;
    box.appendTo(this.el);
    box.textDidChange = text => {
      caption.content = text;
    };
    this.scope.add(() => box.remove());
  }
}
