import DOMPurify from 'dompurify';

/** Markup that may reach the page: only `html` and `sanitize` make it. */
export class TrustedMarkup {
  /** @internal */
  constructor(readonly text: string) {}

  toString() {
    return this.text;
  }
}

type Interpolated = TrustedMarkup | string | number | false | null | undefined | readonly Interpolated[];

const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

export const escapeText = (text: string) => text.replace(/[&<>"']/g, character => ENTITIES[character] ?? '');

function toMarkup(value: Interpolated): string {
  if (value === null || value === undefined || value === false) return '';
  if (value instanceof TrustedMarkup) return value.text;
  if (Array.isArray(value)) return value.map(toMarkup).join('');
  return escapeText(String(value));
}

/** Markup with its interpolated values escaped, unless they are trusted markup themselves. */
export function html(parts: TemplateStringsArray, ...values: Interpolated[]): TrustedMarkup {
  let text = parts[0] ?? '';
  values.forEach((value, index) => {
    text += toMarkup(value) + (parts[index + 1] ?? '');
  });
  return new TrustedMarkup(text);
}

/** `<c=#f00>word</c>`, the writers' form of a coloured word, as an element that a browser knows. */
const colourTags = (text: string) =>
  text.replace(/<c\s*=\s*["']?([\w#]*)["']?\s*>/gi, '<font color="$1">').replace(/<\/c\s*>/gi, '</font>');

const PROFILES = {
  /** What a writer may use in a story: colour, italic, bold, underline, line break. */
  story: {
    prepare: colourTags,
    options: { ALLOWED_TAGS: ['font', 'i', 'b', 'strong', 'u', 'br'], ALLOWED_ATTR: ['color'] },
  },
  /** Text alone: tags go, what stands between them stays. */
  plain: { prepare: (text: string) => text, options: { ALLOWED_TAGS: [], ALLOWED_ATTR: [] } },
  /** Texts of the product with inline formatting. */
  formatted: {
    prepare: (text: string) => text,
    options: {
      ALLOWED_TAGS: ['span', 'i', 'em', 'b', 'strong', 'u', 'br', 'p', 'small', 'ul', 'ol', 'li'],
      ALLOWED_ATTR: ['class'],
    },
  },
  /** Formatted texts that may lead to web pages. */
  links: {
    prepare: (text: string) => text,
    options: {
      ALLOWED_TAGS: ['a', 'span', 'div', 'i', 'em', 'b', 'strong', 'u', 'br', 'p', 'small'],
      ALLOWED_ATTR: ['class', 'href'],
      ALLOWED_URI_REGEXP: /^https?:/i,
    },
  },
  /** A legal text with headings, lists and links. */
  document: {
    prepare: (text: string) => text,
    options: {
      ALLOWED_TAGS: 'h1 h2 h3 h4 h5 h6 p br ul ol li i em b strong u a'.split(' '),
      ALLOWED_ATTR: ['href'],
    },
  },
  /** A short text with small pictures in it. */
  label: {
    prepare: (text: string) => text,
    options: { ALLOWED_TAGS: ['img'], ALLOWED_ATTR: ['src', 'alt'] },
  },
  /** Formatted texts that may also show pictures. */
  pictures: {
    prepare: (text: string) => text,
    options: {
      ALLOWED_TAGS: [
        'span',
        'div',
        'i',
        'em',
        'b',
        'strong',
        'u',
        'br',
        'p',
        'small',
        'img',
        'h1',
        'h2',
        'h3',
      ],
      ALLOWED_ATTR: ['class', 'src', 'alt', 'width', 'height'],
    },
  },
  /** A designed slide: pictures, buttons and inline styles, but no style sheet, form or link. */
  creative: {
    prepare: (text: string) => text,
    options: {
      ALLOWED_TAGS: 'div span p h1 h2 h3 i em b strong u s small br ul ol li img button'.split(' '),
      ALLOWED_ATTR: ['class', 'style', 'src', 'alt', 'width', 'height', 'type'],
    },
  },
  /** A whole designed layer that the asset host supplies; it runs nothing. */
  layer: {
    prepare: (text: string) => text,
    options: { ADD_TAGS: ['style'], FORBID_TAGS: ['script', 'iframe', 'object', 'embed', 'form'] },
  },
} as const;

export type SanitizeProfile = keyof typeof PROFILES;

/** Outside text reduced to the formatting that its place allows. */
export function sanitize(profile: SanitizeProfile, text: string): TrustedMarkup {
  const { prepare, options } = PROFILES[profile];
  const clean = DOMPurify.sanitize(prepare(text), { ...options, RETURN_TRUSTED_TYPE: false } as object);
  return new TrustedMarkup(String(clean));
}

interface Policy {
  createHTML(text: string): string;
  createScriptURL(address: string): string;
}

declare global {
  interface Window {
    trustedTypes?: { createPolicy(name: string, rules: Policy): Policy };
  }
}

const rules: Policy = {
  createHTML: text => text,
  createScriptURL(address) {
    if (new URL(address, location.href).origin !== location.origin) throw new Error('A foreign script');
    return address;
  },
};
const policy = globalThis.window?.trustedTypes?.createPolicy('norvan', rules) ?? rules;

/** Runs one of the app's own scripts beside the page. */
export const startWorker = (address: string) =>
  new Worker(policy.createScriptURL(address), { type: 'module' });

/** Replaces an element's content. */
export function setMarkup(element: Element | ShadowRoot, markup: TrustedMarkup) {
  element.innerHTML = policy.createHTML(markup.text);
}

/** The one element that the markup describes. */
export function createElement<Type extends HTMLElement = HTMLElement>(markup: TrustedMarkup): Type {
  const template = document.createElement('template');
  template.innerHTML = policy.createHTML(markup.text.trim());
  const element = template.content.firstElementChild;
  if (!element) throw new Error('The markup holds no element.');
  return element as Type;
}
