/*
 * Runs the development index, which shows pieces of the app one at a time by the address's hash.
 * Once the simulated phone has been copied into the shared platform object, the first page opens,
 * and each later hash change opens another. Opening a page ends the scope of the one before,
 * empties the host and imports the module that the hash names. A hash that matches no module gives
 * the list of pages instead.
 */
import '../src/core/theme.css';
import '../src/core/ui/controls.css';
import './index.css';
import { createElement, html, setMarkup } from '../src/core/markup';
import { Scope } from '../src/core/scope';
import { icon } from '../src/core/ui/icons';
import { platform } from '../src/platform/platform';
import { startSimulatedPhone } from '../src/platform/simulated/simulated-phone';
import type { DevelopmentPage } from './development-page';

const loaders = import.meta.glob<{ page: DevelopmentPage }>('./pages/*.ts');
/**
 * "./pages/cards.ts" becomes "cards", the form that links and the hash use.
 */
const nameOf = (path: string) => path.replace(/^.*\/|\.ts$/g, '');

const nav = document.querySelector('#pages') as HTMLElement;
const host = document.querySelector('#app-view') as HTMLElement;
const wideWindow = matchMedia('(min-width: 1100px)');
let scope = new Scope();

/** A page that is being written may fail to load; the others show all the same. */
async function loadPages() {
  const pages = await Promise.allSettled(
    Object.entries(loaders).map(async ([path, load]) => ({ name: nameOf(path), page: (await load()).page })),
  );
  // A rejected import gives an empty array, which flatMap drops.
  return pages.flatMap(result => (result.status === 'fulfilled' ? result.value : []));
}

async function showIndex(current = '') {
  const pages = await loadPages();
  const groups = [...new Set(pages.map(({ page }) => page.group))].sort();
  const row = ({ name, page }: (typeof pages)[number]) => html`
    <a href="#${name}" ${name === current && html`aria-current="page"`}>
      <b>${page.title}</b>${page.intro && html`<span>${page.intro}</span>`}${icon('forward')}
    </a>`;
  setMarkup(
    nav,
    html`
      <h1>Norvan, piece by piece</h1>
      <p>Every part of the app by itself, with its states.</p>
      <div class="pages-groups">
        ${groups.map(
          group =>
            html`<section><h2>${group}</h2><div>${pages.filter(({ page }) => page.group === group).map(row)}</div></section>`,
        )}
      </div>`,
  );
}

/** The place that a page fills: under a bar with the way back, or the whole screen. */
function frame({ title, intro }: DevelopmentPage): HTMLElement {
  if (!intro) return host;
  const piece = createElement(html`
    <article class="piece">
      <header><a class="icon-button" href="#" aria-label="All pieces">${icon('back')}</a><h1>${title}</h1></header>
      <div class="piece-content"><p class="piece-intro">${intro}</p></div>
    </article>`);
  host.append(piece);
  return piece.querySelector<HTMLElement>('.piece-content')!;
}

/** Opens the page that the address names; a page is loaded alone, so that it can be measured. */
async function follow() {
  scope.end();
  const own = new Scope();
  // The shared variable moves on with the next hash change, so this run keeps its own scope in a
  // constant.
  scope = own;
  host.replaceChildren();
  // Only the part before a slash picks the page: "#cards/2" opens "cards".
  const name = location.hash.slice(1).split('/')[0] ?? '';
  const load = loaders[`./pages/${name}.ts`];
  document.body.classList.toggle('index', !load);
  if (!load) return showIndex();
  // Listing imports every page, so a narrow window skips it.
  if (wideWindow.matches) void showIndex(name);
  const { page } = await load();
  // Another hash change during the import has ended this scope; going on would draw the old page
  // into the new one's host.
  if (own.isEnded) return;
  document.title = `${page.title} · Norvan`;
  await page.open(frame(page), own);
}

// Must finish before the first page opens, since pages may use the platform at once.
Object.assign(platform, await startSimulatedPhone());
window.addEventListener('hashchange', () => void follow());
await follow();
