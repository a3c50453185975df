/*
 * Builds small HTML pages and wraps them in a reply with status 200.
 */
import { Reply } from './framework';

/**
 * Null and undefined become an empty string. An ampersand, code 38, becomes &#38;.
 */
export const escaped = (value: unknown) =>
  String(value ?? '').replace(/[&<>"']/g, character => `&#${character.charCodeAt(0)};`);

export const HTML = 'text/html; charset=utf-8';

/** A plain page of the stand-in; `body` is markup. */
export const webPage = (title: string, body: string) => `<!doctype html><html lang="en"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><title>${escaped(title)}</title><link rel="icon" href="data:,">
<style>body{max-width:36rem;margin:4rem auto;padding:0 1.5rem;font:18px/1.6 system-ui;color:#17132b}
input,button{padding:.5rem .8rem;font:inherit}article{padding:.6rem 0;border-top:1px solid #ddd}code{font-size:1.6em}</style>
<h1>${escaped(title)}</h1>${body}</html>`;

/**
 * Just the title is escaped on the way; a caller who puts values into the body has to escape them
 * first.
 */
export const pageReply = (title: string, body: string) =>
  new Reply(200, webPage(title, body), { 'content-type': HTML });
