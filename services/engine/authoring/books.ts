/*
 * Serves an author's books: copying a template into a draft, editing its title, tags, cover and
 * places, and going live. Most handlers find the draft through the lookups of own-draft, change it
 * in place and answer with a view of it. A draft holds exactly one episode, which is why the list
 * of chapters has one entry. The lists for the editor belong to no draft and ask just for a
 * signed-in account.
 */
import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import {
  LARGEST_COVER,
  TITLE,
  TITLE_MESSAGE,
  withPlainPunctuation,
} from '../../../contracts/engine/creation';
import type { EngineApi } from '../../../contracts/engine/engine-api';
import { tagGroups } from '../../../library/tags';
import { signedInAccount, toEngineUser } from '../../accounts';
import { bookOf } from '../../catalogue';
import { keepPicture, pictureTypeOf } from '../../pictures';
import { checked, id, parse, text } from '../../plumbing/checks';
import { type Call, type Handlers, Refusal } from '../../plumbing/framework';
import { Upload } from '../../plumbing/multipart';
import { hasAccepted, TEMPLATE_TERMS } from './documents';
import { type Cover, type Draft, draftsOf, takeId, UPLOADS } from './drafts';
import { goLive } from './go-live';
import { draftOfBook, draftOfEpisode, draftOfPreview, ownDraft, refusal } from './own-draft';
import { problemsOf } from './problems';
import { toScript } from './to-script';
import { backgroundsAt, charactersOf, toBook, toEpisode, toLocation } from './views';
import { ANSWER_TYPES, BACKGROUNDS, EXPRESSIONS, LIMITS, MODIFIER_TYPES, nameOf } from './vocabulary';

/** Far above the numbers of the library's books and episodes. */
const FIRST_BOOK = 50_001;
const FIRST_EPISODE = 500_001;

/**
 * The order matters: the length is measured after the punctuation is replaced. An ellipsis sign
 * becomes three dots, so a title that fits with the sign can be two characters too long without
 * it.
 */
const title = ({ max }: { max: number }) =>
  z.string().trim().overwrite(withPlainPunctuation).max(max).regex(TITLE, TITLE_MESSAGE);

/**
 * Throws at the first rule that the tags break and returns nothing if they pass, so callers have
 * to run it before they store them.
 */
function checkTags(tags: string[]) {
  // Counts the group's tags that occur in the list, each once however often it was sent. A group
  // that the library doesn't have counts as 0.
  const countIn = (group: string) =>
    tagGroups[group]?.tags.filter(tag => tags.includes(tag.title)).length ?? 0;
  // Finds unknown and repeated tags with one sum: if the same tag is sent twice, it counts once
  // against a length of 2 and is refused. This needs each title to be in one group only, or a
  // valid tag would count twice.
  const known = Object.keys(tagGroups).reduce((sum, group) => sum + countIn(group), 0);
  if (known !== tags.length) throw refusal(400, 'A tag is unknown or repeated.');
  const missing = ['ArtStyle', 'Protagonist', 'LoveInterest', 'Genre'].find(group => countIn(group) === 0);
  if (missing) throw refusal(400, `A tag of the group ${missing} is missing.`);
  if (countIn('Genre') > 5) throw refusal(400, 'Please select 5 or less genres');
}

/**
 * Makes a draft from the first episode of a template. All refusals come before the first nextId,
 * so a refused request uses up no number and stores nothing.
 */
function copyTemplate(call: Call<{ prompt_uuid: string }>): Draft {
  const { state } = call;
  const account = signedInAccount(call);
  const { record, episodes, characters, exclusiveTo } = bookOf(state, call.body.prompt_uuid.toLowerCase());
  const [first] = episodes;
  if (!record.isPrompt || !first) throw refusal(400, 'This book is no template.');
  // A template without such a list is open to everyone. With one, its own author may still copy
  // it.
  if (exclusiveTo && ![record.author.id, ...exclusiveTo].includes(account.authorId))
    throw refusal(403, 'This template is for chosen writers.');
  // The refusal names the document, so that the client can show it, have it accepted through the
  // accept route and ask again.
  if (record.promptRequireLegal && !hasAccepted(account, TEMPLATE_TERMS)) {
    const { uuid, alias } = TEMPLATE_TERMS;
    throw new Refusal(403, { message: 'Accept the terms first.', documents: [{ uuid, alias }] });
  }
  const { image, imageAlt, portraitAlt, homeIcon } = record;
  // The tags and the cover are copied, not shared, so that a change to the draft can't reach the
  // template's record in the library.
  const draft: Draft = {
    id: state.nextId('book', FIRST_BOOK),
    uuid: randomUUID(),
    ownerId: account.uuid,
    templateId: record.id,
    title: record.title,
    tags: [...record.tags],
    cover: structuredClone({ image, imageAlt, portraitAlt, homeIcon }),
    episodeId: state.nextId('episode', FIRST_EPISODE),
    episodeUuid: randomUUID(),
    internalUuid: randomUUID(),
    episodeTitle: first.entry.title,
    summary: first.entry.description,
    script: toScript(first.content, characters),
  };
  return draftsOf(state).set(draft.id, draft);
}

/** One uploaded picture serves all sizes. */
function coverAt(path: string): Cover {
  const sizes = { thumbnail: path, small: path, medium: path, large: path };
  return { image: path, homeIcon: path, imageAlt: { ...sizes, '512x512': path }, portraitAlt: sizes };
}

/**
 * The newest book comes first, since ids count upwards. The table has an index on owner and id for
 * this query.
 */
const ownDrafts = (call: Call) =>
  draftsOf(call.state).find({ ownerId: signedInAccount(call).uuid }, { orderBy: 'id desc' });

/**
 * Wraps handlers whose answer doesn't depend on who asks. signedInAccount is called for its check
 * alone and its result is dropped.
 */
const signedIn =
  <Answer>(answer: (call: Call) => Answer) =>
  (call: Call) => {
    signedInAccount(call);
    return answer(call);
  };

/** What the editor and the publish form offer. */
export const editorLists = {
  'GET /v1/answers/types': signedIn(() => ({ types: ANSWER_TYPES })),
  'GET /v1/answers/modifiers/types': signedIn(() => ({ types: MODIFIER_TYPES })),
  'GET /v1/characters/expressions': signedIn(() => ({ expressions: EXPRESSIONS })),
  'GET /v1/settings': signedIn(() => ({ settings: { limits: LIMITS } })),
  'GET /v1/backgrounds': signedIn(({ address }) => ({ images: backgroundsAt(address) })),
  'GET /v1/backgrounds/:id': signedIn(({ address, params }) => {
    // The id arrives as text. One that is no number becomes NaN, which equals nothing, and ends in
    // the 404 below.
    const image = backgroundsAt(address).find(({ id }) => id === Number(params.id));
    if (!image) throw refusal(404, 'There is no such background.');
    return { image };
  }),
  'GET /v1/user/info': call => ({ user: toEngineUser(signedInAccount(call)) }),
} satisfies Handlers<EngineApi>;

/** An author's books, from the copy of a template to going live. */
export const books = {
  '/v1/books': checked({ prompt_uuid: id }, call => ({ book: toBook(copyTemplate(call), call.address) })),
  'GET /v1/books': call => ({ books: ownDrafts(call).map(draft => toBook(draft, call.address)) }),
  'GET /v1/books/:book': call => ({ book: toBook(draftOfBook(call), call.address) }),
  'GET /v1/books/:book/chapters': call => ({ chapters: [toEpisode(draftOfBook(call), call.address)] }),
  'GET /v1/books/:book/characters': call => ({
    characters: charactersOf(draftOfBook(call).script, call.address),
  }),
  'GET /v1/books/:book/locations': call => ({
    locations: draftOfBook(call).script.locations.map(toLocation),
  }),
  'GET /v1/preview/:episode': call => ({ story: toEpisode(draftOfPreview(call), call.address) }),
  'GET /v1/activestories/:episode': call => ({
    story: { internal_uuid: ownDraft(call, { episodeUuid: call.params.episode ?? '' }).internalUuid },
  }),

  '/v1/books/:book/locations': checked({ title: text(), backgroundId: z.int() }, call => {
    const { script } = draftOfBook(call);
    const alias = nameOf(BACKGROUNDS, call.body.backgroundId);
    if (!alias) throw refusal(400, 'There is no such background.');
    // A request whose answer was lost comes again.
    let location = script.locations.find(one => one.alias === alias);
    // A script has one location for each background added here, so a second request with another
    // title gets the first location back with its old title.
    if (!location) {
      // The id also goes into the scene's name, as in "place-41" for id 41. That keeps the names
      // of added places apart, because the counter gives no id twice.
      const id = takeId(script);
      location = { id, title: call.body.title, scene: `place-${id}`, alias };
      script.locations.push(location);
    }
    return { success: true, location: toLocation(location) };
  }),

  'PUT /v1/books/:book': checked(
    { title: title(LIMITS.book_title_max), tags: z.array(text()).max(50) },
    call => {
      const draft = draftOfBook(call);
      // Comes before the assignment, so that refused tags leave the title as it was too.
      checkTags(call.body.tags);
      return { book: toBook(Object.assign(draft, call.body), call.address) };
    },
  ),

  'PUT /v1/stories/:episode': checked(
    { title: title(LIMITS.story_title_max), summary: text(LIMITS.story_summary_max.max) },
    call => {
      // The fields are named one by one because the draft's own title is that of the book, and
      // assigning the body as it is would overwrite it.
      Object.assign(draftOfEpisode(call), { episodeTitle: call.body.title, summary: call.body.summary });
      return { success: true };
    },
  ),

  '/v1/books/:book/images/cover': call => {
    // Comes first, so that the upload is looked at only once the draft is found.
    const draft = draftOfBook(call);
    const { bytes } = parse(z.object({ image: z.instanceof(Upload) }), call.uncheckedBody).image;
    if (bytes.length > LARGEST_COVER) throw refusal(400, 'Covers must be less than 1MB in size');
    // The type is read from the bytes and not from a file name. Bytes of no known type give an
    // empty string here, which is not in the list.
    if (!['image/jpeg', 'image/png', 'image/gif'].includes(pictureTypeOf(bytes) ?? ''))
      throw refusal(400, 'Covers must be .jpg, .png or .gif only');
    // Just the last part of what keepPicture returns is used: "a/b/c" gives "c", stored as
    // "/uploads/c".
    const picture = keepPicture(call.state, draft.uuid, bytes, LARGEST_COVER).split('/').at(-1);
    draft.cover = coverAt(UPLOADS + picture);
    return { url: `${call.address}/images${draft.cover.image}` };
  },

  'GET /v1/stories/:episode/validate': call => ({
    data: problemsOf(draftOfEpisode(call).script).map(msg => ({ msg })),
  }),

  '/v1/books/:book/chapters/:episode/golive': call => {
    const draft = draftOfBook(call);
    // The address names both book and episode. The draft is found by the book, so the episode has
    // to be compared separately.
    if (draft.episodeId !== Number(call.params.episode)) throw refusal(404, 'There is no such episode.');
    goLive(call.state, draft, signedInAccount(call));
    return { success: true };
  },
} satisfies Handlers<EngineApi>;
