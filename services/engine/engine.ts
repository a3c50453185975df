/*
 * Joins the handler families of the story engine into one service under "/engine". Most families
 * are ready-made objects that find the state through each call. The accounts and the threads are
 * built here instead, because they need something of this service: the mailed codes with their
 * state and rehearsal, and a way to look up a book's episodes. The threads get a function and not
 * a list, so a book can be looked up when it is asked for, including one published after the
 * start.
 */
import type { CatalogueQueriesApi } from '../../contracts/engine/catalogue';
import type { EngineApi } from '../../contracts/engine/engine-api';
import { findBook } from '../catalogue';
import { flagConfiguration } from '../configuration/configuration';
import { MailedCodes } from '../mailed-codes';
import type { Service } from '../plumbing/framework';
import { serve } from '../plumbing/framework';
import type { State } from '../plumbing/state';
import type { ServiceTools } from '../tools';
import { engineAccounts } from './accounts';
import { books, editorLists } from './authoring/books';
import { branches } from './authoring/branches';
import { documents } from './authoring/documents';
import { characterLayers, characterViews } from './character-views';
import { drafts } from './drafts';
import { engineEvents } from './events';
import { profilePicture } from './profile-picture';
import { searches } from './searches';
import { templates } from './templates';
import { threads } from './threads';

/** A book's episodes in their order; variants of one episode count once. */
const episodesOf = (state: State, bookId: string) => {
  // An unknown book gives an empty list, since a Set made from undefined is empty.
  const book = findBook(state, bookId);
  // A Set keeps the order of first appearance, so the ids a, a, b give a, b.
  return [...new Set(book?.episodes.map(({ entry }) => entry.id))];
};

/** The story engine. A feature adds its family of handlers. */
export const engine = ({ state, rehearsal }: ServiceTools): Service =>
  serve<EngineApi & CatalogueQueriesApi>('/engine')(
    engineAccounts(new MailedCodes(state, rehearsal)),
    engineEvents,
    threads(bookId => episodesOf(state, bookId)),
    searches,
    flagConfiguration,
    templates,
    drafts,
    books,
    branches,
    editorLists,
    documents,
    profilePicture,
    characterViews,
    characterLayers,
  );
