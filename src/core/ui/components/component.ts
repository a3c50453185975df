/** The base of what is built as plain elements: it knows when its element enters and leaves a parent. */
export abstract class Component {
  abstract readonly el: HTMLElement;

  get parent(): HTMLElement | null {
    return this.el.parentElement;
  }

  /** The element has been put into the parent: the place to add listeners. */
  protected didConnect(_parent: Element) {}

  /** The element is about to leave the parent: the place to end what `didConnect` started. */
  protected willDisconnect(_parent: Element) {}

  appendTo(parent: Element) {
    this.detach();
    parent.append(this.el);
    this.didConnect(parent);
  }

  insertBefore(sibling: Element) {
    const parent = sibling.parentElement;
    if (!parent) throw new Error('Not attached');
    this.detach();
    sibling.before(this.el);
    this.didConnect(parent);
  }

  replaceWith(other: Component | Element) {
    if (other === this) return;
    const { parent } = this;
    if (!parent) throw new Error('Not attached');
    if (other instanceof Component) other.detach();
    this.willDisconnect(parent);
    this.el.replaceWith(other instanceof Component ? other.el : other);
    if (other instanceof Component) other.didConnect(parent);
  }

  remove() {
    if (!this.parent) return;
    this.detach();
    this.el.remove();
  }

  on(...listener: Parameters<HTMLElement['addEventListener']>) {
    this.el.addEventListener(...listener);
  }

  off(...listener: Parameters<HTMLElement['removeEventListener']>) {
    this.el.removeEventListener(...listener);
  }

  private detach() {
    if (this.parent) this.willDisconnect(this.parent);
  }
}
