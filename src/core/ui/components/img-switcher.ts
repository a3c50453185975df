/*
 * Wraps an image in a shadow root and drives it by the element's src attribute. The property only
 * reads and writes that attribute, so markup and scripts take the same path through
 * attributeChangedCallback.
 */
import { html, setMarkup } from '../../markup';
import { defineElement, HostElement } from '../host-element';
import style from './img-switcher.css?inline';

/** Shows one picture, `<nrv-imgswitcher src>`: the next one fades in once it is there, never half-loaded. */
export class ImgSwitcher extends HostElement {
  static readonly observedAttributes = ['src'];
  private readonly picture: HTMLImageElement;

  constructor() {
    super();
    const root = this.attachShadow({ mode: 'open' });
    setMarkup(root, html`<style></style><img alt="">`);
    root.querySelector('style')!.textContent = style;
    this.picture = root.querySelector('img')!;
    this.picture.addEventListener('load', () => this.picture.classList.add('loaded'));
  }

  get src(): string | null {
    return this.getAttribute('src');
  }

  set src(address: string | null) {
    // setAttribute would turn null into the text "null".
    if (address === null) this.removeAttribute('src');
    else this.setAttribute('src', address);
  }

  attributeChangedCallback(_name: string, previous: string | null, address: string | null) {
    if (address === previous) return;
    // The class goes before the new address is set, and the load event brings it back. A picture
    // that fails to load therefore stays without it.
    this.picture.classList.remove('loaded');
    if (address) this.picture.src = address;
    else this.picture.removeAttribute('src');
  }
}

defineElement('nrv-imgswitcher', ImgSwitcher);
