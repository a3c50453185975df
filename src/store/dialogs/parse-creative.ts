import { createElement, html, sanitize } from '../../core/markup';

/** The first element of a server's designed markup, without anything that could run. */
export const parseCreative = (markup: unknown) =>
  createElement(html`<div>${sanitize('creative', String(markup ?? ''))}</div>`)
    .firstElementChild as HTMLElement | null;
