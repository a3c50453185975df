/*
 * Defines the custom element that shows one pack as a button with its amount, picture, prices and
 * an optional tag. Assigning a property sets the attribute of that name, and
 * attributeChangedCallback then updates the matching part of the shadow content.
 */
import { CLOUDFRONT_IMAGE_URL } from '../../config/environments';
import { html } from '../../core/markup';
import { setBackgroundImageURL } from '../../core/pictures/images';
import { defineElement, HostElement } from '../../core/ui/host-element';
import { reflectAttributes, shadowContent } from './shadow-content';

const ATTRIBUTES = ['hearts', 'image', 'label', 'price', 'strikeoutprice', 'isPremium', 'appearance'];

/** The card of one pack. */
export class IAPItem extends HostElement {
  /**
   * HTML elements store attribute names in lower case, so isPremium has to be observed as
   * 'ispremium'.
   */
  static readonly observedAttributes = ATTRIBUTES.map(name => name.toLowerCase());

  private readonly find = shadowContent(
    this,
    html`
      <button type="button" class="pack">
        <span class="tag" hidden></span>
        <span class="amount" hidden></span><span class="unseen">hearts</span>
        <span class="picture"></span>
        <s class="strikeout"></s>
        <span class="price">$0.00</span>
      </button>`,
  );

  attributeChangedCallback(name: string, before: string | null, value: string | null) {
    if (value === before) return;
    if (name === 'hearts') {
      this.find('amount').textContent = value;
      // A missing, zero or non-numeric amount hides the number.
      this.find('amount').hidden = !Number(value);
    } else if (name === 'image') setBackgroundImageURL(this.find('picture'), value);
    else if (name === 'price') this.find('price').textContent = value ?? '$0.00';
    else if (name === 'strikeoutprice') this.find('strikeout').textContent = value;
    else if (name === 'label') this.showTag(value);
  }

  /**
   * Reads isPremium at the moment the label changes; a later change of isPremium alone doesn't
   * redraw the tag, so it has to be set before the label.
   */
  private showTag(label: string | null) {
    const tag = this.find('tag');
    const picture = this.getAttribute('isPremium') === 'true' ? 'bonus_tag_premium' : 'bonus_tag';
    tag.textContent = label;
    tag.hidden = !label;
    setBackgroundImageURL(tag, `${CLOUDFRONT_IMAGE_URL}/icons/iap/${picture}.png`);
  }
}

reflectAttributes(IAPItem.prototype, ATTRIBUTES);
defineElement('norvan-iapitem', IAPItem);
