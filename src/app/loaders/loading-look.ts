import { createElement, html, sanitize, setMarkup } from '../../core/markup';

/** How the asset host wants the loading screen to look while the app starts. */
export interface LoadingLook {
  title?: string;
  subtitle?: string;
  background?: string;
  images?: string[];
  style?: string;
  template?: string;
}

export const BUILT_IN_LOOK: LoadingLook = {
  title: '',
  subtitle: 'Please wait while we load the game',
  background: '',
  images: [],
  style: '',
  template: '',
};

export async function fetchLook(folder: string): Promise<LoadingLook> {
  try {
    const response = await fetch(`${folder}config.json`);
    if (!response.ok) throw new Error(response.statusText);
    const { startapp } = (await response.json()) as { startapp: LoadingLook };
    return startapp;
  } catch (error) {
    console.log('[LoadingScreenUtils] fetchConfig error', error);
    return BUILT_IN_LOOK;
  }
}

export function preloadImage(address: string): Promise<void> {
  if (!address) return Promise.resolve();
  return new Promise((resolve, reject) => {
    const image = new Image();
    image.onload = () => resolve();
    image.onerror = event =>
      reject(new Error(`Failed to load image: ${address} - ${event instanceof Event ? event.type : event}`));
    image.src = address;
  });
}

/** References of a text from the look's folder, made absolute so that they hold inside the page. */
export const withAbsoluteReferences = (text: string, folder: string) =>
  text.replace(/(src=|url\()(["']?)([^"'\s>)]+)(["']?)/g, (_, start, open, reference: string, close) => {
    const address = reference.startsWith('http') ? reference : folder + reference;
    return `${start}${open}${address}${close}`;
  });

async function fetchText(folder: string, name?: string): Promise<string> {
  if (!name) return '';
  const address = folder + name;
  const response = await fetch(address, { cache: 'no-store' });
  if (!response.ok) {
    throw new Error(`Prefetching failed: Failed to fetch ${address}: ${response.statusText}`);
  }
  return withAbsoluteReferences(await response.text(), folder);
}

/** Makes a style sheet reach the loading screen only. It is parsed first, so that no stray brace ends the scope. */
function confined(style: string): string {
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(style);
  // In Firefox before 146 nested rules do the same, without the look's animations.
  const scope = 'CSSScopeRule' in window ? '@scope (#loading-manager)' : '#loading-manager';
  return `${scope} { ${[...sheet.cssRules].map(rule => rule.cssText).join('\n')} }`;
}

/** Puts the look's own style sheet and layer into the loading screen. */
export async function applyDesign(container: Element, look: LoadingLook, folder: string) {
  const [style, template] = await Promise.all([
    fetchText(folder, look.style),
    fetchText(folder, look.template),
  ]);
  if (style) {
    const sheet = document.createElement('style');
    sheet.textContent = confined(style);
    container.prepend(sheet);
  }
  const layer = createElement(html`<div id="loading-manager__loaded-container"></div>`);
  setMarkup(layer, sanitize('layer', template));
  const first = layer.firstElementChild;
  if (!first) {
    console.log('[LoadingScreenUtils] setHtmlTemplate error', 'empty template');
    return;
  }
  layer.replaceChildren(first);
  container.prepend(layer);
}
