/*
 * Checks the whole user against fake partners: how the record is made, completed and merged, and
 * how names, pushes and profile pictures behave when the server refuses, fails or answers late.
 * Each test fills the store first, since the user reads it while being built, and then drives the
 * public methods. Several tests change the fakes midway, or from inside a running call, to bring
 * about a particular order of events.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ServerError } from '../../net/server-error';
import { fakePartners } from '../testing/fake-partners';
import { User } from './user';

/**
 * Used to reject calls as if the server had given no answer.
 */
const OFFLINE = new ServerError(0, { errorCode: 'no_answer' });

const start = (entries?: Record<string, unknown>) => {
  const partners = fakePartners(entries);
  return { partners, user: new User(partners) };
};

beforeEach(() => {
  vi.spyOn(console, 'warn').mockReturnValue();
  vi.spyOn(console, 'log').mockReturnValue();
});
// Runs after a failed test too, so fake timers and silenced consoles don't leak into the next one.
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('a first start makes a record from the device, whose credential is never stored', () => {
  const { partners, user } = start();
  expect(user.userData).toMatchObject({ id: 'player-1', serverId: 'secret-1', name: '', version: '3' });
  // A device without a stored record is a first session, not a reset: the reset needs a stored
  // record that lacks its version.
  expect([user.isFirstAppSession, user.shouldResetUser()]).toEqual([true, false]);
  // The record has been stored by now, because a missing colour is drawn and saved during loading.
  expect(partners.store.get('user')).not.toContain('secret-1');
  expect(partners.store.getJSON('user')).toMatchObject({ id: 'player-1', color: expect.stringMatching('#') });
});

test('a record of an earlier version is completed; one without a version asks for a reset once', () => {
  const stored = { id: 'old', name: 'Mina', color: 'red', tutorials: { avatar: true }, progress: {} };
  const { partners, user } = start({ user: { ...stored, version: '3' } });
  expect(user.userData).toMatchObject({ id: 'old', tutorials: { avatar: true, home: false } });
  expect(user.userData).not.toHaveProperty('progress');
  // The stored record had no history. The filled-in one is written back at once, without waiting
  // for the next change.
  expect(partners.store.getJSON('user')).toMatchObject({ history: { decisions: 0 } });
  expect(user.shouldResetUser()).toBe(false);

  const { user: ancient } = start({ user: stored });
  // Asking clears the answer, so the second call gives false.
  expect([ancient.shouldResetUser(), ancient.shouldResetUser()]).toEqual([true, false]);
});

test('larger counters and finished tutorials hold, from whichever side', () => {
  const { partners, user } = start();
  Object.assign(user.userData.history, { decisions: 12, stories: 3, timeSpent: 50 });
  user.userData.tutorials.profile = true;
  user.patchHistory(null);
  user.patchHistory({
    ...user.userData,
    history: { decisions: 10, stories: 5, timeSpent: 100, tutorialStep: 9, profileStep: 9 },
    tutorials: { avatar: true, profile: false },
  });
  // Each of the three shared counters takes the larger side: 12 over 10, 5 over 3, 100 over 50.
  // The two step counters stay at 0 although the server sends 9, because they are not merged.
  expect(user.userData.history).toEqual({
    decisions: 12,
    stories: 5,
    timeSpent: 100,
    tutorialStep: 0,
    profileStep: 0,
  });
  expect(user.userData.tutorials).toMatchObject({ avatar: true, profile: true });
  // Set because the server knows the avatar tutorial as finished while this device does not.
  expect(partners.store.get('guest')).toBe('true');
});

test('only a new name brings a new colour and picture', async () => {
  const { partners, user } = start();
  user.setName('');
  expect(partners.server.updateUser).not.toHaveBeenCalled();
  user.setProfileInfo({ name: '', pronouns: 'they' });
  expect(partners.server.updateUser).toHaveBeenCalledWith(expect.objectContaining({ pronouns: 'they' }));
  // The pronouns were sent, but an empty name must not cause a new picture.
  expect(partners.drawInitials).not.toHaveBeenCalled();
  user.setName('Mina');
  // The picture arrives some time after setName returns, hence the wait.
  await vi.waitFor(() => expect(user.profilePicUrl).toBe('initials.png'));
  expect(partners.drawInitials).toHaveBeenCalledWith('Mina', user.userData.color);
  partners.pictures.findAndSetImage.mockResolvedValue('mine.png');
  user.setName('Noor');
  await vi.waitFor(() => expect(user.profilePicUrl).toBe('mine.png'));
});

test('what was changed last in another window stays, on the server too', () => {
  const { partners, user: older } = start({ user: { version: '3', name: 'Mina', color: 'red' } });
  // Both users share one store and begin with the same record, like two windows of the app.
  const newer = new User(partners);
  newer.setName('Noor');
  newer.setTutorialComplete('profile', true);
  newer.incrementDecisionsMade();
  newer.incrementDecisionsMade();
  // This window still counts 0 decisions and raises that to 1. Saving compares it with the stored
  // 2 and keeps the larger, so the result is 2 and not 3.
  older.incrementDecisionsMade();
  older.setTutorialComplete('store', true);
  // The older window never changed the name, so it takes Noor from the store instead of writing
  // Mina back.
  expect(partners.store.getJSON('user')).toMatchObject({
    name: 'Noor',
    tutorials: { profile: true, store: true },
    history: { decisions: 2 },
  });
  newer.saveStoryProgress({ storyId: 'book-3', episodeId: 'ep-3', currentPath: {} });
  older.saveStoryProgress({ storyId: 'book-2', episodeId: 'ep-2', currentPath: {} });
  // Neither episode has a known book here, so both stand at the top level. The second save keeps
  // ep-3 because it reloads the stored progress first.
  expect(partners.store.getJSON('storyProgress')).toMatchObject({ 'ep-3': {}, 'ep-2': {} });
  newer.setName('Nora');
  older.pushPlayerUpdate();
  // The older window must pick up the stored name before it sends anything.
  expect(partners.server.updateUser).toHaveBeenLastCalledWith(expect.objectContaining({ username: 'Nora' }));
});

test('a name that cannot be checked counts as taken', async () => {
  const { partners, user } = start();
  expect(await user.checkUsername('Anonymous42')).toEqual({ userExists: true });
  // The first name is turned down without asking the server; the second one does reach it.
  expect(partners.server.checkUsername).not.toHaveBeenCalled();
  partners.server.checkUsername.mockRejectedValue(new ServerError(400, { errorCode: 'invalid_user' }));
  expect(await user.checkUsername('anonymous4x')).toEqual({ userExists: true, error: -1 });
  expect(partners.login).toHaveBeenCalledOnce();
});

test('a default name is looked for a few times, not for ever', async () => {
  const { partners, user } = start({ did: 'a1b2c3-d4' });
  // The clock is fixed because the expected name contains 00123, its last five digits.
  vi.useFakeTimers({ now: 1_700_000_000_123 });
  await user.generateDefaultName();
  expect(user.userData).toMatchObject({ name: expect.stringMatching(/^Norvan00123.{5}$/), pronouns: 'none' });
  expect(partners.nameAvatar).toHaveBeenCalledWith(user.userData.name);

  // Clearing drops the calls of the successful run, so the count of 5 below covers the failing one
  // alone.
  partners.server.checkUsername.mockClear().mockRejectedValue(OFFLINE);
  // The expectation is attached before the timers run; otherwise the promise would reject with
  // nobody handling it.
  const failed = expect(user.generateDefaultName()).rejects.toThrow('No free name');
  await vi.runAllTimersAsync();
  await failed;
  expect(partners.server.checkUsername).toHaveBeenCalledTimes(5);
});

test('a push waits until the phone has the newest data', async () => {
  const { partners, user } = start();
  const { updateUser, updateUserAsync } = partners.server;
  partners.isInStep.mockReturnValue(false);
  user.pushPlayerUpdate();
  await user.pushPlayerUpdateAsync();
  // The calls of both methods go into one list, so an empty list proves that neither was used.
  expect([updateUser, updateUserAsync].flatMap(({ mock }) => mock.calls)).toEqual([]);
  expect(user.hasUpdateWaiting()).toBe(true);
  partners.isInStep.mockReturnValue(true);
  user.pushPlayerUpdate();
  // Two pushes were held back, yet one update goes out, and nothing is left waiting.
  expect(updateUser).toHaveBeenCalledOnce();
  expect(user.hasUpdateWaiting()).toBe(false);
});

// The cases in order: a picture is found; none is found, so initials are drawn; the search fails,
// so the last picture stays and nothing is drawn; initials are drawn but can't be stored on the
// server, so the last picture stays.
test.each([
  { uploaded: async () => 'mine.png', shown: 'mine.png', drawn: 0 },
  { uploaded: async () => '', shown: 'initials.png', drawn: 1 },
  { uploaded: () => Promise.reject(OFFLINE), shown: 'last.png', drawn: 0 },
  { uploaded: async () => '', isLineLost: true, shown: 'last.png', drawn: 1 },
])('the picture at the start is $shown', async ({ uploaded, isLineLost, shown, drawn }) => {
  const { partners, user } = start({ user: { version: '3', name: 'Mina', avatarURL: 'last.png' } });
  const listener = vi.fn();
  user.on('profilePicUpdate', listener);
  partners.pictures.findAndSetImage.mockImplementation(uploaded);
  if (isLineLost) partners.server.updateProfileImageData.mockRejectedValue(OFFLINE);
  await user.loadUserProfilePic(true);
  expect([user.profilePicUrl, user.userData.avatarURL]).toEqual([shown, shown]);
  expect(partners.drawInitials).toHaveBeenCalledTimes(drawn);
  // Listeners hear once in every case, even where the picture is still the old one.
  expect(listener).toHaveBeenCalledOnce();
});

test('a player who is pulled while initials are drawn gets their own', async () => {
  const { partners, user } = start({ user: { version: '3', name: 'Mina' } });
  // Swaps the stored player and rebuilds the user while the first drawing is still running. The
  // override holds for one call, so the next drawing uses the normal fake.
  partners.drawInitials.mockImplementationOnce(async () => {
    partners.store.setJSON('user', { version: '3', name: 'Noor' });
    user.build();
    return 'initials of Mina';
  });
  await user.generateProfilePic();
  // Mina's finished initials are thrown away and never uploaded under the new player.
  expect(partners.server.updateProfileImageData.mock.calls).toEqual([['initials of Noor']]);
});

test('initials that arrive late leave a picture chosen meanwhile', async () => {
  const { partners, user } = start({ user: { version: '3', name: 'Mina' } });
  // The player's choice lands while the upload is still unanswered, so the answer's address is
  // already out of date when it arrives.
  partners.server.updateProfileImageData.mockImplementation(async () => {
    await user.setCustomProfileImageUrl('chosen.png');
    return { avatarUrl: 'initials.png' };
  });
  await user.generateProfilePic();
  expect(user.profilePicUrl).toBe('chosen.png');
});
