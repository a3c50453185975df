/*
 * Builds the view that invites the player to stream: one button that starts a stream with no story
 * named, and a list of popular books that each have a button of their own. The view is returned at
 * once with a spinner in it. The tiles follow when first the ids and then the books have loaded,
 * and the spinner goes whether that worked or not.
 */
import { app } from '../../app/registry';
import { coverAddress } from '../../catalog/books/cover-address';
import { log } from '../../core/log';
import { createElement, html } from '../../core/markup';
import { getStoryImagePath } from '../../core/pictures/covers';
import { partsOf } from '../../core/ui/parts';
import { popularBooks } from '../story-select/popular-books';
import type { LiveFeedPlace } from './live-feed-place';

type CreateStream = LiveFeedPlace['createStream'];

async function offeredTiles(createStream: CreateStream) {
  const ids = await popularBooks();
  // A book that fails to load turns into null and costs just its own tile. Without this catch, one
  // failure would reject the whole Promise.all and leave the list empty.
  const books = await Promise.all(ids.map(id => app.storyManager.getStoryById(id).catch(() => null)));
  return books.flatMap(book => {
    if (!book) return [];
    const tile = createElement(html`
      <li>
        <img src="${coverAddress(getStoryImagePath(book))}" alt="" />
        <button>Stream</button>
        <b dir="auto">${book.title}</b>
        <small dir="auto">${book.author?.fullname ?? ''}</small>
      </li>`);
    tile.querySelector('button')!.onclick = () => createStream({ storyId: book.id, storyTitle: book.title });
    return tile;
  });
}

/** The invitation to stream, for when nobody does. */
export function createMissingItemsView(createStream: CreateStream) {
  const view = createElement(html`
    <div class="no-streams">
      <button class="no-streams-any">Stream any Game!</button>
      <p class="no-streams-or">OR</p>
      <h2>Choose one of these popular streaming games</h2>
      <p>When you stream, premium choices are free and you can earn hearts which can be converted to real money!</p>
      <span class="spinner"></span>
      <ul class="no-streams-games"></ul>
    </div>`);
  const part = partsOf(view);
  // Wrapped, so that the click event isn't passed on as the story to stream.
  part('no-streams-any').onclick = () => createStream();
  offeredTiles(createStream)
    .then(tiles => part('no-streams-games').append(...tiles))
    .catch(error => log.error('[LiveStreams] No stories to offer.', error))
    .finally(() => part('spinner').remove());
  return view;
}
