import './avatar-view.css';
import { El } from '../../core/elements';
import { Latest } from '../../core/latest';
import { createCanvas, fillCanvas } from '../../core/pictures/canvas';
import type { AvatarModel } from '../model/avatar-model';
import { getAvatarSystem } from '../system/load-avatar-system';

export type AvatarViewEffect = 'edgelight' | '';

/** Shows a model's character; it is kept and drawn anew as the model changes. */
export class AvatarView {
  static readonly AVATAR_W = 843;
  static readonly AVATAR_H = 1200;
  private static shared: AvatarView | undefined;

  readonly el: HTMLElement;
  private readonly comp: HTMLElement;
  private readonly context: CanvasRenderingContext2D;
  private readonly latest = new Latest();
  private effect: AvatarViewEffect = '';

  /** The one view of the reader's own avatar; each screen that shows it takes the element over. */
  static get playerShared(): AvatarView {
    AvatarView.shared ??= new AvatarView();
    return AvatarView.shared;
  }

  /** Draws a model's whole character into a context, with its top left corner at the origin. */
  static async drawFullBodyAvatar(context: CanvasRenderingContext2D, model: AvatarModel): Promise<void> {
    context.drawImage(await getAvatarSystem().composeAvatar(model.toJSON()), 0, 0);
  }

  constructor() {
    const canvas = createCanvas(0, 0);
    canvas.className = 'AvatarView_img';
    this.context = canvas.getContext('2d')!;
    this.comp = El('div', 'AvatarView_comp', canvas);
    this.el = El('div', 'AvatarView', this.comp);
  }

  /** Of several drawings only the newest shows. */
  async draw(model: AvatarModel): Promise<void> {
    const run = this.latest.start();
    const look = await getAvatarSystem().composeAvatar(model.toJSON());
    if (run.isStale) return;
    const { context, effect } = this;
    // Setting the size empties the canvas.
    context.canvas.width = look.width;
    context.canvas.height = look.height;
    context.drawImage(look, 0, 0);
    if (effect === 'edgelight') {
      context.globalCompositeOperation = 'source-atop';
      context.fillStyle = 'rgb(0 0 0 / 75%)';
      fillCanvas(context);
    }
  }

  /** Empties the view for its next character, and gives its memory back. */
  clear() {
    this.el.style.transform = '';
    this.el.style.opacity = '';
    this.comp.style.width = '';
    this.context.canvas.width = 0;
  }

  flipHorizontal(isFlipped: boolean) {
    this.el.style.transform = isFlipped ? 'scaleX(-1)' : '';
  }

  /** Holds from the next drawing on. */
  setEffect(effect: AvatarViewEffect) {
    this.effect = effect;
  }
}
