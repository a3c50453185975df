import { setMarkup, type TrustedMarkup } from '../markup';

/**
 * The base of the screens that the root view opens by name. A screen is made with `create`, so that `didLoad`
 * finds all fields of the subclass in place:
 *
 *     const lobby = Lobby.create(options);
 */
export abstract class Screen {
  readonly el = document.createElement('div');
  readonly isScreenComponent = true;
  private loaded = false;

  static create<Type extends Screen, Options extends unknown[]>(
    this: new (
      ...options: Options
    ) => Type,
    ...options: Options
  ): Type {
    const screen = new this(...options);
    screen.load();
    return screen;
  }

  /** Class names of the element. */
  get className(): string {
    return '';
  }

  get showsHeader(): boolean {
    return true;
  }

  get showsFooter(): boolean {
    return true;
  }

  get hasLoaded(): boolean {
    return this.loaded;
  }

  /** What the element holds before `didLoad`. */
  protected get template(): TrustedMarkup | undefined {
    return undefined;
  }

  /** Build the content here; the template is in place. */
  protected didLoad() {}

  /** The screen has just been put on the page. */
  didOpen(..._options: unknown[]): void {}

  /** The screen has just been taken off the page. */
  didClose(): void {}

  /** Fills the element; only the first call does something. */
  load() {
    if (this.loaded) return;
    this.loaded = true;
    this.el.className = this.className;
    if (this.template) setMarkup(this.el, this.template);
    this.didLoad();
  }

  /** Takes the element off the page. */
  remove() {
    this.el.remove();
  }
}
