import '../src/core/theme.css';
import './index.css';
import { html, setMarkup } from '../src/core/markup';
import { Scope } from '../src/core/scope';
import { platform } from '../src/platform/platform';
import { startSimulatedPhone } from '../src/platform/simulated-phone';
import type { DevelopmentPage } from './development-page';

const loaders = import.meta.glob<{ page: DevelopmentPage }>('./pages/*.ts');
const nameOf = (path: string) => path.replace(/^.*\/|\.ts$/g, '');

const nav = document.querySelector('#pages') as HTMLElement;
const host = document.querySelector('#app-view') as HTMLElement;
let scope = new Scope();

async function showIndex() {
  const pages = await Promise.all(
    Object.entries(loaders).map(async ([path, load]) => ({ name: nameOf(path), page: (await load()).page })),
  );
  const groups = [...new Set(pages.map(({ page }) => page.group))].sort();
  setMarkup(
    nav,
    html`<h1>Norvan, piece by piece</h1>
      ${groups.map(
        group => html`<h2>${group}</h2>
          ${pages
            .filter(({ page }) => page.group === group)
            .map(({ name, page }) => html`<a href="#${name}">${page.title}</a>`)}`,
      )}`,
  );
}

/** Opens the page that the address names; a page is loaded alone, so that it can be measured. */
async function follow() {
  scope.end();
  scope = new Scope();
  host.replaceChildren();
  const load = loaders[`./pages/${location.hash.slice(1).split('/')[0]}.ts`];
  document.body.classList.toggle('index', !load);
  if (!load) return showIndex();
  const { page } = await load();
  document.title = `${page.title} · Norvan`;
  await page.open(host, scope);
}

Object.assign(platform, await startSimulatedPhone());
window.addEventListener('hashchange', () => void follow());
await follow();
