/*
 * Browses the local catalogue, either as a searchable list of books or as the outline of one
 * episode; the address decides which. In the list, a search gives book ids, each id is loaded with
 * its episodes and characters, and the markup is drawn before avatars go into the places it holds
 * for them. Clicks are handled on the containers, so redrawing the list needs no new listeners.
 */
import '../../src/core/ui/controls.css';
import './library/library.css';
import type { LibraryReport } from '../../services/library-report';
import { loadAvatarSystem } from '../../src/avatar/system/load-avatar-system';
import { AvatarCanvasElement } from '../../src/avatar/views/avatar-canvas-element';
import { localCatalogue } from '../../src/catalog/local-catalogue';
import { Latest } from '../../src/core/latest';
import { createElement, html, setMarkup } from '../../src/core/markup';
import { getStoryThumbnailPath } from '../../src/core/pictures/covers';
import { fetchJson } from '../../src/core/web/fetch-json';
import type { DevelopmentPage } from '../development-page';
import { bookSection, libraryPage } from './library/library.template';
import { episodeOutline } from './library/outline.template';

const { storyManager, episodes, episodeFiles } = localCatalogue(location.origin);

/** Books whose title, or an episode's title, holds the text, and which have the tag. */
async function findBooks(text: string, tag: string) {
  const [byTag, byTitle, byEpisode] = await Promise.all([
    storyManager.getStoriesIdsBySearchAndTags('', tag ? [tag] : []),
    storyManager.searchByStoryTitle(text, 0, 500),
    storyManager.searchByEpisodeTitle(text, 0, 500),
  ]);
  // A set, because a book can match by its own title and by several of its episodes.
  const found = new Set([...byTitle.uuids, ...byEpisode.uuids.map(({ storyUuid }) => storyUuid)]);
  // Keeps the order of the tag search. If that gives a, b, c and the titles give c, b, c, the
  // result is b, c.
  return byTag.results.filter(id => found.has(id));
}

async function loadBook(id: string) {
  const [book, published, characters] = await Promise.all([
    storyManager.getStoryById(id),
    storyManager.getPublishedEpisodes(id),
    storyManager.getCharacters(id),
  ]);
  // The book is taken to exist, as the ids come from the catalogue's own searches.
  const coverAddress = storyManager.imageHost + getStoryThumbnailPath(book!);
  return { book: book!, coverAddress, episodes: published, characters };
}

async function openLibrary(host: HTMLElement) {
  const [groups, report] = await Promise.all([
    storyManager.getGroupedBookTags(),
    fetchJson<LibraryReport>('/library/report'),
    loadAvatarSystem(),
  ]);
  // Without tag groups the form still works, with "All tags" as its one choice.
  const page = createElement(libraryPage(Object.values(groups ?? {}).flatMap(({ tags }) => tags)));
  host.append(page);
  const form = page.querySelector('form')!;
  const list = page.querySelector<HTMLElement>('.library__books')!;
  const latest = new Latest();

  async function show(search: Promise<string[]>) {
    // Started before anything is awaited, so runs are numbered in the order of the searches and
    // not of their answers. If the books for "la" arrive after "lamp" was typed, they are dropped
    // below.
    const run = latest.start();
    const books = await Promise.all((await search).map(loadBook));
    if (run.isStale) return;
    setMarkup(
      list,
      books.length ? html`${books.map(book => bookSection(book, report))}` : html`<p>No book.</p>`,
    );
    for (const [index, { characters }] of books.entries()) {
      // Pairs books with sections by position, so bookSection must give exactly one root element.
      // Looking inside that section matters too, since two books may use the same character alias.
      for (const place of list.children[index]!.querySelectorAll<HTMLElement>('[data-character]')) {
        const { properties } = characters[place.dataset.character!]!;
        if (properties) AvatarCanvasElement.drawAvatarIntoElement(properties, place);
      }
    }
  }

  const search = () => {
    const values = new FormData(form);
    return show(findBooks(String(values.get('search')), String(values.get('tag'))));
  };
  // Input events bubble, so this one listener hears both the text field and the tag menu.
  form.addEventListener('input', () => void search());
  // Enter would otherwise submit the form and reload the page.
  form.addEventListener('submit', event => event.preventDefault());
  list.addEventListener('click', event => {
    const { author } = (event.target as HTMLElement).dataset;
    // Shares show with the search, so a slow search can't overwrite the author's books. The form
    // keeps its values, and the next input searches by them again.
    if (author) void show(storyManager.getStoryIdsByAuthorId(author));
  });
  await search();
}

async function openEpisode(host: HTMLElement, id: string, revision: string) {
  const [episode, content] = await Promise.all([
    episodes.getStoryInfo(id),
    episodeFiles.getStoryData(id, revision),
  ]);
  const outline = createElement(episodeOutline(episode?.title ?? id, content));
  outline.addEventListener('click', event => {
    const { branch } = (event.target as HTMLElement).dataset;
    if (!branch) return;
    // Following the link would replace the address that names this episode and revision.
    event.preventDefault();
    // Branch names are free text, so they are escaped before they go into a selector.
    outline.querySelector(`[data-name="${CSS.escape(branch)}"]`)?.scrollIntoView({ behavior: 'smooth' });
  });
  host.append(outline);
}

/** Every book, episode, character and picture of the library, and what the checker says. */
export const page: DevelopmentPage = {
  title: 'Library',
  group: 'Catalogue',
  open(host) {
    // "#library/abc/7" gives episode abc and revision 7. If either is missing, the list of books
    // opens.
    const [, episode, revision] = location.hash.split('/');
    return episode && revision ? openEpisode(host, episode, revision) : openLibrary(host);
  },
};
