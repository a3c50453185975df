import type { AvatarModel } from '../model/avatar-model';

/** What the avatar takes off so that the open category can be seen. */
const CLOTHING: Record<string, string> = {
  underwearstyle: 'underwear',
  swimwearstyle: 'swimwear',
  topinnerstyle: 'nooutertop',
  outfitstyle: 'nooutertop',
  bottomstyle: 'nooutertop',
};
const UNDER_AN_OUTFIT = ['topinnerstyle', 'bottomstyle'];

/** Trying on the items of one category. An item that isn't owned is a preview, which can be undone. */
export class Fitting {
  /** What was worn before the preview, the outfit that a top or bottom replaces included. */
  private beforePreview: Record<string, unknown> | undefined;

  constructor(
    private readonly model: AvatarModel,
    readonly category: string,
  ) {
    model.set('clothing', CLOTHING[category] ?? 'normal');
  }

  get worn() {
    return this.model.get(this.category);
  }

  /** Null takes the category's item off. */
  wear(id: string | null, isOwned = true) {
    const { model, category } = this;
    this.undoPreview();
    if (!isOwned)
      this.beforePreview = { outfitstyle: model.get('outfitstyle') ?? null, [category]: this.worn ?? null };
    model.set(category, id);
    if (id && UNDER_AN_OUTFIT.includes(category)) model.set('outfitstyle', null);
  }

  /** The previewed item has been bought. */
  keep() {
    this.beforePreview = undefined;
  }

  /** Tells whether there was a preview to undo. */
  undoPreview(): boolean {
    if (!this.beforePreview) return false;
    this.model.set(this.beforePreview);
    this.beforePreview = undefined;
    return true;
  }

  end() {
    this.undoPreview();
    this.model.set('clothing', 'normal');
  }
}
