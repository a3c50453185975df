import { createHash } from 'node:crypto';
import { ADMINISTRATOR, MODERATOR } from '../accounts';
import { sampleLibrary } from '../sample-library';

/** An invented player. The ids are the same in every database. */
export interface Person {
  name: string;
  playerId: string;
  /** The account's uuid, which the app calls `norvanId`. */
  accountId: string;
  /** What followers follow. */
  authorId: number;
  email: string | null;
  isCreator: boolean;
  pronouns: 'she' | 'he' | 'they';
}

const [SHE, HE, THEY] = ['she', 'he', 'they'] as const;

const uuidOf = (text: string) =>
  createHash('md5')
    .update(text)
    .digest('hex')
    .replace(/(.{8})(.{4}).(.{3}).(.{3})/, '$1-$2-4$3-8$4-');

function person(
  authorId: number,
  name: string,
  pronouns: Person['pronouns'],
  more: Partial<Person> = {},
): Person {
  const ids = { playerId: uuidOf(`player ${authorId}`), accountId: uuidOf(`account ${authorId}`), authorId };
  return { ...ids, name, pronouns, email: null, isCreator: false, ...more };
}

const creator = (mailbox: string) => ({ email: `${mailbox}@norvan.example`, isCreator: true });

const AUTHORS_PRONOUNS: Record<number, Person['pronouns']> = { 2101: SHE, 2102: HE };

/** The library's authors, in the order of their books. */
export const authors: Person[] = [
  ...new Map(
    sampleLibrary()
      .flatMap(({ record }) => [record.author, ...record.coAuthors])
      .map(author => [author.id, author]),
  ).values(),
].map(({ id, name, username }) =>
  person(id, name, AUTHORS_PRONOUNS[id] ?? THEY, creator(username ?? `author${id}`)),
);

export function authorOf(bookId: string): Person {
  const book = sampleLibrary().find(({ record }) => record.id === bookId);
  return authors.find(({ authorId }) => authorId === book?.record.author.id) as Person;
}

/** A creator who hosts the sample rooms. */
export const host = person(3001, 'Marlowe Reads', SHE, creator('host'));
/** A creator who keeps no room, for a newcomer to sign in as. */
export const guestCreator = person(3002, 'Juniper Ashby', THEY, creator('creator'));
export const administrator = person(3003, 'Noor at Norvan', SHE, { email: ADMINISTRATOR, isCreator: true });
export const moderator = person(3004, 'Felix Keeps Watch', HE, { email: MODERATOR });

/** The dozen readers whom one meets everywhere, the most devoted first. */
export const regulars = {
  amara: person(3101, 'amara.in.orbit', SHE, { email: 'reader@norvan.example' }),
  jonas: person(3102, 'jonas_reads', HE),
  priya: person(3103, 'PlotTwistPriya', SHE),
  wren: person(3104, 'TeamWren', THEY),
  mateo: person(3105, 'Mateo V.', HE),
  hana: person(3106, 'hana.after.dark', SHE),
  odette: person(3107, 'Odette', SHE),
  kofi: person(3108, 'Kofi', HE),
  sunny: person(3109, 'slowburn_sunny', SHE),
  ilya: person(3110, 'Ilya', HE),
  marisol: person(3111, 'Marisol', SHE),
  ash: person(3112, 'OneMoreChapter', THEY),
};

const FIRST_NAMES = [
  [
    SHE,
    'Maya Lena Zuri Clara Mariam Yuki Talia Rosa Imani Freya Leila Marta Nina Sana Elodie Carmen Ada Bea Mei Tess',
  ],
  [HE, 'Omar Luca Marco Theo Idris Ravi Emil Jun Dario Malik Anton Nico Tomas Eli Hugo Samir Arlo Kenji'],
  [THEY, 'Robin Sage Kit Remy Noa Marin Indigo Quinn'],
] as const;
const HABITS = 'reads bookish ink moth dreams pages tea fable lantern nights plots'.split(' ');

/** Three people share a first name, and each writes it in another way. */
function handles(name: string, index: number) {
  const habit = (step: number) => HABITS[(index + step) % HABITS.length];
  const plain = index % 3 ? name : `${name} ${'BDKLMRST'[index % 8]}.`;
  const lower = name.toLowerCase();
  return [
    plain,
    `${lower}${index % 2 ? '_' : '.'}${habit(0)}`,
    index % 2 ? `${name}${11 + index * 4}` : `${habit(5)}${name}`,
  ];
}

/** The other 138 readers, mixed so that any slice of them looks like a crowd. */
export const crowd: Person[] = FIRST_NAMES.flatMap(([pronouns, names]) =>
  names.split(' ').flatMap((name, index) => handles(name, index).map(handle => ({ handle, pronouns }))),
)
  .map(({ handle, pronouns }, index) => person(3201 + index, handle, pronouns))
  .sort((one, other) => one.playerId.localeCompare(other.playerId));

export const readers: Person[] = [...Object.values(regulars), ...crowd];
export const creators: Person[] = [...authors, host, guestCreator, administrator];
export const everybody: Person[] = [...creators, moderator, ...readers];

const byPlayerId = new Map(everybody.map(one => [one.playerId, one]));

export const samplePerson = (playerId: string) => byPlayerId.get(playerId);
