/*
 * Publishes sample books by calling the story engine's own routes instead of writing to the state.
 * For each spin-off, publish accepts the template's terms, makes a book from the template,
 * replaces some of its lines, adds a cover and takes the chapter live. The order matters because
 * each answer supplies ids for the next call: the book leads to its chapter, the chapter to its
 * branches and a branch to its steps.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { TEMPLATE_TERMS } from '../engine/authoring/documents';
import { DAY } from '../plumbing/durations';
import { Upload } from '../plumbing/multipart';
import { LIBRARY_FOLDER, sampleLibrary } from '../sample-library';
import type { Community, Subject } from './community';
import { guestCreator, host } from './people';

/** `lines` take the place of the template's lines that begin with these words. */
const SPIN_OFFS = [
  {
    writer: host,
    ago: 9 * DAY,
    title: 'Please Hold',
    cover: 'hold',
    summary: 'Five minutes with Earth, and the station’s computer has opinions about how you spend them.',
    tags: ['scifi', 'comedy', 'friendship', 'engineer', 'painted'],
    lines: {
      'Once a month':
        'Your call is important to Earth. You are number one in a queue of one, and have been since March.',
      'she has been': 'she has been outside for nineteen minutes. i have been playing her hold music.',
      'the draw for': 'please rate this call from one to five stars. we have plenty outside.',
      'he does not': 'this call was recorded for training purposes. i have learned so much.',
    },
  },
  {
    writer: guestCreator,
    ago: 3 * DAY,
    title: 'The Long Way Round',
    cover: 'round',
    summary: 'She passes your door every night. Yours is the last cabin.',
    tags: ['romance', 'slowburn', 'you', 'lanterns'],
    lines: {
      'Once a month':
        'For two hundred nights the same footsteps have stopped at your door. Tonight they knock.',
      'You haven': 'The only person you want to talk to is standing in your doorway.',
      'In the morning': 'That night the footsteps stop at your door again. You have left it open.',
    },
  },
];

function publish(community: Community, spinOff: (typeof SPIN_OFFS)[number]) {
  const { writer, ago, title, summary, tags, lines } = spinOff;
  const { engine } = community.as(writer, ago);
  // Found by its title, so renaming the book in the library would leave the request below without
  // a prompt_uuid.
  const template = sampleLibrary().find(({ record }) => record.title === 'One Call Home');
  engine('/v1/user/accept', { uuids: [TEMPLATE_TERMS.uuid] });
  const book = String(engine('/v1/books', { prompt_uuid: template?.record.id }).book.id);
  // Just the first chapter is rewritten and published. Its id is what the story routes call the
  // episode.
  const [chapter] = engine('GET /v1/books/:book/chapters', undefined, { params: { book } }).chapters;
  const params = { book, episode: String(chapter?.id) };
  for (const { id } of engine('GET /v1/stories/:episode/branches', undefined, { params }).branches) {
    const inBranch = { ...params, branch: String(id) };
    const { branch } = engine('GET /v1/stories/:episode/branches/:branch', undefined, { params: inBranch });
    for (const step of branch.steps) {
      // The first entry whose key begins the step's text wins, so the keys should be long enough
      // to fit a single line of the template. A key that fits no step changes nothing and raises
      // no error; steps without text are passed over.
      const text = Object.entries(lines).find(([start]) => step.text?.startsWith(start))?.[1];
      const place = { params: { ...inBranch, step: String(step.id) } };
      // The step goes back whole, with its text exchanged, so that its other fields are sent along
      // unchanged.
      if (text) engine('PUT /v1/stories/:episode/branches/:branch/steps/:step', { ...step, text }, place);
    }
  }
  // A missing picture throws here, before the book has gone live.
  const cover = readFileSync(
    join(LIBRARY_FOLDER, 'scenery', 'covers', `${spinOff.cover}-portrait-medium.jpg`),
  );
  engine(
    '/v1/books/:book/images/cover',
    {},
    { params, uncheckedBody: { image: new Upload('cover.jpg', cover) } },
  );
  engine('PUT /v1/books/:book', { title, tags }, { params });
  engine('PUT /v1/stories/:episode', { title, summary }, { params });
  // Comes last, so that the lines, cover, titles, tags and summary are all in place when the
  // chapter is published.
  engine('/v1/books/:book/chapters/:episode/golive', {}, { params });
}

/** Two creators have rewritten the short template and published it. */
export const spinOffs: Subject = {
  name: 'spin-offs',
  fill(community) {
    for (const spinOff of SPIN_OFFS) publish(community, spinOff);
  },
};
