/*
 * Runs the manager against an in-memory store and a small fake server, and checks what ends up on
 * both sides. A test seeds the stored record and the server's avatar through device, usually logs
 * in with initialize, and then compares. The manager doesn't wait for its own uploads, so a test
 * that expects a sent avatar polls with vi.waitFor.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { StoredAvatar } from '../../../contracts/game-server/profiles';
import { memoryStorage } from '../../storage/backing-storage';
import { LocalStore } from '../../storage/local-store';
import { PlayerAvatarManager } from './player-avatar-manager';

const KEY = 'playerAvatarConfig';
const MADE_UP = 'Norvan90622eee64';
/**
 * The player's model carries this look too, so a default record built from it equals stored(OWN).
 */
const OWN = { type: 'female', hairstyle: 'bob_red', price: '3' };

/** A device with a player called Mina, and a server that keeps what it is sent. */
function device(avatar?: Partial<StoredAvatar>, entries: Record<string, unknown> = {}, name = 'Mina') {
  const texts = Object.entries(entries).map(([key, value]) => [key, JSON.stringify(value)]);
  const backing = memoryStorage(Object.fromEntries(texts));
  const store = new LocalStore(backing);
  const onServer = { avatar };
  const server = {
    getUserAvatarV2: vi.fn(async () => ({
      avatars: onServer.avatar ? [onServer.avatar as StoredAvatar] : [],
    })),
    updateUserAvatarV2: vi.fn(async (sent: StoredAvatar) => {
      // The copy keeps the fake server from sharing the properties object with the record that the
      // manager has cached.
      onServer.avatar = structuredClone(sent);
    }),
  };
  const notify = vi.fn();
  const player = () => ({ name, properties: OWN });
  const manager = new PlayerAvatarManager({ store, server, player, notify, guestId: () => 'guest' });
  return { manager, server, onServer, store, backing, notify };
}

const avatar = (properties: StoredAvatar['properties'], name = 'Mina'): StoredAvatar => ({
  name,
  main: 1,
  style: 'norvan',
  properties,
});
const stored = (properties: object, image = '') => ({
  avatarName: 'Mina',
  avatars: [
    { style: 'norvan', properties },
    { style: 'custom', properties: { type: 'custom', image } },
  ],
});

beforeEach(() => {
  vi.spyOn(console, 'warn').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
});

test('a first start stores the default avatar and sends it', async () => {
  const { manager, onServer, store } = device();
  // The name comes from a default that isn't stored, so reading it must leave the store empty.
  expect([manager.getAvatarName(), store.get(KEY)]).toEqual(['Mina', null]);
  await manager.initialize();
  expect(store.getJSON(KEY)).toEqual(stored(OWN));
  await vi.waitFor(() => expect(onServer.avatar).toEqual(avatar(OWN)));
});

test('the name that an earlier version kept is taken over', async () => {
  const { manager } = device(undefined, { storyAvatar: [{}, { name: 'Rook' }] });
  await manager.initialize();
  expect(manager.getAvatarName()).toBe('Rook');
});

test.each([
  ['Rook', 'Mina', 'Rook'],
  [MADE_UP, 'Mina', 'Mina'],
  [MADE_UP, MADE_UP, 'Alex'],
  ['', '', 'Alex'],
])('the avatar “%s” of the player “%s” is called %s', (avatarName, name, shown) => {
  // In the second row the made-up name is skipped and the profile's Mina is taken; in the last two
  // neither name counts, which leaves the default.
  const { manager } = device(undefined, { [KEY]: { ...stored(OWN), avatarName } }, name);
  expect(manager.getAvatarName()).toBe(shown);
});

test('an avatar that agrees with the server is neither written nor sent', async () => {
  // The server's 3 and the device's '3' are equal as texts and both looks have three fields, so
  // isUpToDate holds.
  const { manager, server, store } = device(avatar({ ...OWN, price: 3 }), { [KEY]: stored(OWN) });
  const before = store.get(KEY);
  await manager.initialize();
  expect(store.get(KEY)).toBe(before);
  expect(server.updateUserAvatarV2).not.toHaveBeenCalled();
});

test('the server’s avatar wins, and the picture that only this device has stays', async () => {
  const { manager } = device(avatar({ type: 'male' }, 'Rook'), { [KEY]: stored(OWN, 'data:picture') });
  await manager.initialize();
  // The server's look replaces the built one whole: the hairstyle and the price are gone, not
  // mixed in.
  expect(manager.getAvatarsToRender().map(({ properties }) => properties)).toEqual([
    { type: 'male' },
    { type: 'custom', image: 'data:picture' },
  ]);
  expect(manager.getAvatarName()).toBe('Rook');
});

test('a server that has only a name takes no look away', async () => {
  // Three fields against none count as a difference, so the merge runs, but without a type from
  // the server it keeps the built look.
  const { manager } = device({ ...avatar({}, 'Rook'), properties: undefined }, { [KEY]: stored(OWN) });
  await manager.initialize();
  expect(manager.getNorvanStyleAvatarProperties()).toEqual(OWN);
  expect(manager.getAvatarName()).toBe('Rook');
});

test.each([{ main: 0 as const }, { style: 'custom' }])('an entry with %j is no own avatar', async entry => {
  const { manager, onServer } = device({ ...avatar({ type: 'male' }), ...entry }, { [KEY]: stored(OWN) });
  await manager.initialize();
  // askServer drops such an entry, so the server counts as having no avatar and the device's own
  // is uploaded over it.
  await vi.waitFor(() => expect(onServer.avatar).toEqual(avatar(OWN)));
});

test('a server that can’t be asked changes nothing', async () => {
  const { manager, server, store } = device();
  // The answer is awaited before a default is written, so a failure leaves the store empty.
  server.getUserAvatarV2.mockRejectedValue(new Error('500'));
  await expect(manager.initialize()).rejects.toThrow('500');
  expect(store.get(KEY)).toBeNull();
  expect(server.updateUserAvatarV2).not.toHaveBeenCalled();
});

test('a change whose upload failed is sent at the next login', async () => {
  const { manager, server, onServer } = device(avatar(OWN), { [KEY]: stored(OWN) });
  await manager.initialize();
  server.updateUserAvatarV2.mockRejectedValueOnce(new Error('offline'));
  manager.setNorvanStyleAvatarProperties({ type: 'male' });
  await vi.waitFor(() => expect(console.warn).toHaveBeenCalled());
  expect(onServer.avatar).toEqual(avatar(OWN));
  await manager.initialize();
  // The server still says female here. The avatar mark in unsent makes the merge keep male, and
  // unsent also starts the new upload.
  expect(manager.getNorvanStyleAvatarProperties()).toEqual({ type: 'male' });
  await vi.waitFor(() => expect(onServer.avatar).toEqual(avatar({ type: 'male' })));
});

test.each([
  ['guest', avatar({ type: 'male' }, 'Wren')],
  ['other', avatar(OWN, 'Rook')],
])(
  'a guest’s unsent change waits for the choice of a player, and counts if it is the %s',
  async (id, result) => {
    const { manager, server, onServer } = device(avatar(OWN, 'Rook'), { [KEY]: stored(OWN) });
    // No login has been compared yet, so both changes are stored and marked with the guest's id,
    // but not sent.
    manager.setAvatarName('Wren');
    manager.setNorvanStyleAvatarProperties({ type: 'male' });
    // A sign-in that was cut off: this start is the account's, and so is each login until the choice.
    for (const isSamePlayer of [false, false, true]) {
      // The first pass moves the changes into setAside and lets the server's Rook win. The second
      // finds no unsent mark and must not clear what was set aside; the third, for the same
      // player, must not bring it back.
      await manager.initialize(isSamePlayer);
      expect([manager.getAvatarName(), manager.getNorvanStyleAvatarProperties()]).toEqual(['Rook', OWN]);
    }
    expect(server.updateUserAvatarV2).not.toHaveBeenCalled();
    await manager.initialize(id !== 'guest');
    // For the guest the changes return and are uploaded. For the other player they are dropped,
    // and the server keeps what it had.
    manager.choosePlayer(id);
    expect([manager.getAvatarName(), manager.getNorvanStyleAvatarProperties()]).toEqual([
      result.name,
      result.properties,
    ]);
    await vi.waitFor(() => expect(onServer.avatar).toEqual(result));
  },
);

test('a change that arrives before an older answer is kept', async () => {
  const { manager, server, onServer } = device(avatar(OWN), { [KEY]: stored(OWN) });
  await manager.initialize();
  let answer = (_: { avatars: StoredAvatar[] }) => {};
  server.getUserAvatarV2.mockReturnValueOnce(new Promise(resolve => (answer = resolve)));
  const login = manager.initialize();
  manager.setAvatarName('Rook');
  await vi.waitFor(() => expect(onServer.avatar?.name).toBe('Rook'));
  // This answer still says Mina, and the finished upload has cleared the unsent mark, so merging
  // it would undo the change. askServer notices that uploads was replaced during its wait and asks
  // again.
  answer({ avatars: [avatar(OWN)] });
  await login;
  expect(manager.getAvatarName()).toBe('Rook');
});

test('a name given to a new install leaves the server’s avatar as it is', async () => {
  const { manager, server, onServer } = device(avatar({ type: 'male' }));
  server.getUserAvatarV2.mockRejectedValueOnce(new Error('500'));
  await expect(manager.initialize()).rejects.toThrow();
  // This stores the default look with a name mark but no avatar mark, so the next login takes male
  // from the server and keeps the name.
  manager.setAvatarName('Norvan123');
  await manager.initialize();
  await vi.waitFor(() => expect(onServer.avatar).toEqual(avatar({ type: 'male' }, 'Norvan123')));
  expect(manager.getNorvanStyleAvatarProperties()).toEqual({ type: 'male' });
  expect(manager.getAvatarName()).toBe('Norvan123');
});

test('a picture for which the device has no room is reported, and the old one stays', () => {
  const { manager, backing, notify } = device(undefined, { [KEY]: stored(OWN, 'old') });
  // The seeded record matters: with nothing stored before, replace accepts a write without asking
  // lasts.
  Object.assign(backing, { lasts: (key: string) => !backing.getItem(key)?.includes('far too large') });
  manager.setCustomAvatarImageURL('data:far too large');
  expect(notify).toHaveBeenCalledWith(expect.stringContaining('no room'));
  expect(manager.getCustomStyleAvatarProperties().image).toBe('old');
});
