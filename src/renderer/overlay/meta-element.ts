import type { TrustedMarkup } from '../../core/markup';
import { setMarkup } from '../../core/markup';

const templates = new WeakMap<TrustedMarkup, HTMLTemplateElement>();

/** A fresh copy of the markup's elements. */
export function contentOf(markup: TrustedMarkup): Node {
  let template = templates.get(markup);
  if (!template) {
    template = document.createElement('template');
    setMarkup(template, markup);
    templates.set(markup, template);
  }
  return document.importNode(template.content, true);
}

/**
 * Base of everything that lies over the canvas: a shadow root with a template and the sheets of a style.
 * Markup and sheets are parsed once and shared by all elements of a kind.
 */
export class MetaElement extends HTMLElement {
  protected readonly root = this.attachShadow({ mode: 'open' });

  constructor(template?: TrustedMarkup, styles: CSSStyleSheet[] = []) {
    super();
    this.styles = styles;
    if (template) this.root.append(contentOf(template));
  }

  set styles(sheets: CSSStyleSheet[]) {
    this.root.adoptedStyleSheets = sheets;
  }

  /** The first part of that class. */
  find<Part extends HTMLElement = HTMLElement>(name: string): Part {
    return this.root.querySelector(`.${name}`) as Part;
  }
}
