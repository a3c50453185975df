import { createHash, createHmac, randomBytes, randomUUID, timingSafeEqual } from 'node:crypto';
import type { EngineUser } from '../contracts/engine/accounts';
import { type Call, Refusal } from './plumbing/framework';
import { type State, table } from './plumbing/state';

/** A person, known by an e-mail address or only by a device. */
export interface Account {
  uuid: string;
  authorId: number;
  username: string;
  email: string | null;
  isVerified: boolean;
  /** Writes books; readers have no creator's page. */
  isCreator?: boolean;
  /** The picture of the public profile; the app draws initials for whoever has none. */
  imageUrl?: string;
  /** Salt and digest. */
  password?: string;
  /** Tokens of an earlier series, from before a new password, are void. */
  tokenSeries?: number;
  /** Whose page signs the owner in, in place of a password. */
  provider?: string;
  /** The main player was chosen, and no other player has joined since. */
  isMainChosen?: boolean;
  /** The player whose data all devices of the account share. */
  mainPlayerId?: string;
  /** The player who signed in last. */
  activePlayerId?: string;
  adminKey?: string;
  /** First and last name, as given with an address in the publish form. */
  registeredName?: string;
  /** The uuids of legal documents. */
  acceptedDocuments?: string[];
}

/** An install of the app. Its secret is kept as a digest only. */
export interface Device {
  accountId: string;
  /** Known from its first login to the game server on. */
  playerId?: string;
  /** The player whose data it has read last; until then it has its own player's. */
  dataOf?: string;
  /** Another device of the account has written to the shared data since. */
  isBehind?: boolean;
  /** The id that the app on it goes by, where its first player stayed with an account that it has left. */
  ownId?: string;
  /** A sample person's, who acts on whatever a newcomer does with the account. */
  isSample?: true;
}

const FIRST_AUTHOR_ID = 100_001;
/** Whoever proves this address may do what administrators may. */
export const ADMINISTRATOR = 'admin@norvan.example';
/** Whoever proves this one moderates the chats. */
export const MODERATOR = 'moderator@norvan.example';

export const digest = (secret: string) => createHash('sha256').update(secret).digest('base64url');

export const accountsOf = table<Account>('accounts', {
  indexes: [['email'], ['authorId'], ['mainPlayerId'], ['username'], ['isCreator']],
});
export const devicesOf = table<Device>('devices', { indexes: [['accountId'], ['playerId']] });
const keysOf = table<string>('keys');

export function createAccount(state: State, email: string | null = null): Account {
  const uuid = randomUUID();
  const authorId = state.nextId('author', FIRST_AUTHOR_ID);
  return accountsOf(state).set(uuid, { uuid, authorId, username: '', email, isVerified: false });
}

export const knownDevice = (state: State, secret: unknown) =>
  typeof secret === 'string' ? devicesOf(state).get(digest(secret)) : undefined;

/** The device behind a secret; a new one comes with an account of its own. */
export function deviceOf(state: State, secret: unknown): Device {
  if (typeof secret !== 'string' || secret === '') throw new Refusal(401, { message: 'No device' });
  return (
    knownDevice(state, secret) ??
    devicesOf(state).set(digest(secret), { accountId: createAccount(state).uuid })
  );
}

export const accountOf = (state: State, device: Device) => accountsOf(state).get(device.accountId) as Account;

export const accountWithEmail = (state: State, email: string) =>
  accountsOf(state).first({ email: email.trim().toLowerCase() });

export const accountWithAuthorId = (state: State, authorId: number) => accountsOf(state).first({ authorId });

/** Readers have an author id too, but no creator's page. */
export const creatorIdOf = ({ isCreator, authorId }: Account) => (isCreator ? authorId : null);

/** All devices of an account that have a player. */
export const playersOfAccount = (state: State, accountId: string) =>
  devicesOf(state)
    .find({ accountId })
    .flatMap(({ playerId }) => playerId ?? []);

/** Whether the device still shows another player than its account's main one. */
export const mustPull = ({ dataOf, playerId }: Device, { mainPlayerId }: Account) =>
  mainPlayerId !== undefined && mainPlayerId !== (dataOf ?? playerId);

/** What other devices of the account have read is old now. */
export function outdateOthers(state: State, account: Account, writer: Device) {
  for (const device of devicesOf(state).find({ accountId: account.uuid })) {
    if (device !== writer) device.isBehind = true;
  }
}

/** Signs with a key that this database alone has. */
export function signatureOf(state: State, text: string) {
  const key = keysOf(state).get('engine') ?? keysOf(state).set('engine', randomBytes(32).toString('hex'));
  return createHmac('sha256', key).update(text).digest('base64url');
}

export const signatureOfAccount = (state: State, { uuid, tokenSeries }: Account, purpose = '') =>
  signatureOf(state, `${purpose}${uuid}${tokenSeries ?? ''}`);

export const engineToken = (state: State, account: Account) =>
  `${account.uuid}.${signatureOfAccount(state, account)}`;

/** The account whose engine token a request carries. */
export function signedInAccount({ state, headers }: Call<unknown>): Account {
  const [uuid = '', signature = ''] = (headers.authorization ?? '').split('.');
  const account = accountsOf(state).get(uuid);
  const expected = Buffer.from(account ? signatureOfAccount(state, account) : '');
  const given = Buffer.from(signature);
  if (!account || given.length !== expected.length || !timingSafeEqual(given, expected)) {
    throw new Refusal(401, { message: 'Sign in first' });
  }
  return account;
}

export const toEngineUser = ({ authorId, uuid, email, isVerified, username }: Account): EngineUser => ({
  id: authorId,
  uuid,
  email,
  email_verified: isVerified,
  username,
});
