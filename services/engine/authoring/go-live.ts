/*
 * Publishes a draft as a book in the catalogue. The account and the script are checked first, and
 * either check can throw, so a refused draft never reaches the steps that store anything. The book
 * is then put together from the draft, the template it was begun from and the revisions it
 * replaces, and is stored under the draft's uuid. Only after that are the account's author flag,
 * name and agreement updated and, on a first release, the followers told.
 */
import type { BookAuthor } from '../../../contracts/story-content';
import type { LibraryEpisode } from '../../../library/compiler/load-library';
import type { Account } from '../../accounts';
import { asAuthor } from '../../author-names';
import { bookOf, type CatalogueBook, publishedBooksOf, revisionsOf } from '../../catalogue';
import { followsOf } from '../../game-server/preferences';
import { fileActivity } from '../../messages/activity';
import type { State } from '../../plumbing/state';
import { AGREEMENT, accept } from './documents';
import type { Draft } from './drafts';
import { refusal } from './own-draft';
import { problemsOf } from './problems';
import { toEpisodeFile } from './to-episode-file';

/**
 * The script becomes the content, while the character, the ranks and the rest of `info` come from
 * the template's first episode. The cast assumes that the template has one: an empty list makes
 * the destructuring throw. `info` is spread before the new ids, so the draft's own ids and version
 * win over the template's.
 */
function freezeEpisode(
  draft: Draft,
  template: CatalogueBook,
  author: BookAuthor,
  version: number,
): LibraryEpisode {
  const { episodeUuid: id, uuid: story } = draft;
  const [{ entry, info, ranks }] = template.episodes as [LibraryEpisode];
  const content = toEpisodeFile(draft.script, {
    uuid: id,
    revision: version,
    templateId: draft.templateId,
    author: { id: author.id, name: author.name },
  });
  return {
    storyId: draft.episodeId,
    entry: {
      id,
      story,
      chapter: 1,
      version,
      title: draft.episodeTitle,
      description: draft.summary,
      backgroundImage: content.scenes[content.setting.scene]?.alias,
      character: entry.character,
    },
    info: { ...info, story, id, version },
    content,
    ranks,
  };
}

/**
 * Files one activity for each follow of this author. `newEpisodes` is 1 because a draft holds a
 * single episode.
 */
function tellFollowers(state: State, { authorId, mainPlayerId }: Account, bookId: string) {
  for (const { playerId } of followsOf(state).find({ creatorId: authorId }))
    fileActivity(
      state,
      playerId,
      { type: 'creator_subscription_book_release', bookId, newEpisodes: 1 },
      mainPlayerId,
    );
}

/** Freezes the draft as the book's next revision, which readers find from now on. */
export function goLive(state: State, draft: Draft, account: Account) {
  if (!account.email || !account.isVerified) throw refusal(403, 'Verify your email before you publish.');
  // The problems are joined by line breaks, so the writer gets the whole list in one answer.
  const problems = problemsOf(draft.script);
  if (problems.length > 0) throw refusal(400, problems.join('\n'));

  const template = bookOf(state, draft.templateId);
  const former = publishedBooksOf(state).get(draft.uuid);
  const replaced = former ? revisionsOf(former) : [];
  // The number follows from the list of replaced revisions: an empty list gives 1, a list of two
  // gives 3. The same number goes into the record, the entry and the episode file, which must
  // agree.
  const revision = replaced.length + 1;
  const author = asAuthor(state, account);
  // A book that is published again keeps the creation time of its former episode; the clock is
  // read only when there is none.
  const createdAt = former?.record.episodes[0]?.createdAt ?? state.timestamp();
  const info = { title: draft.title, ...draft.cover, tags: draft.tags, author, coAuthors: [] };
  const book: CatalogueBook = {
    bookNumber: draft.id,
    record: {
      ...info,
      id: draft.uuid,
      description: draft.summary,
      originalBookCover: template.record.imageAlt,
      data: {},
      episodes: [{ uuid: draft.episodeUuid, revision, chapter: 1, createdAt, title: draft.episodeTitle }],
      completed: true,
      liveSessionStreaming: true,
      isPrompt: false,
      canGetContestEntries: true,
      tournament: { isTournament: false },
    },
    royalty: 0,
    spinOffOf: draft.templateId,
    info,
    characters: Object.fromEntries(draft.script.characters.map(({ alias, record }) => [alias, record])),
    blueprint: template.blueprint,
    episodes: [freezeEpisode(draft, template, author, revision)],
    replaced,
  };
  // A copy, since stored records are frozen and this one shares parts with the library.
  publishedBooksOf(state).set(draft.uuid, structuredClone(book));
  account.isCreator = true;
  // Whoever registered wrote any name they liked.
  account.username = author.name;
  accept(account, AGREEMENT);
  // A new revision is no new episode.
  if (!former) tellFollowers(state, account, draft.uuid);
}
