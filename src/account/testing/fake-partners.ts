import { vi } from 'vitest';
import { memoryStorage } from '../../storage/backing-storage';
import { LocalStore } from '../../storage/local-store';
import type { AvatarModel, UserPartners } from '../player/player-partners';

class FakeAvatar implements AvatarModel {
  private properties: Record<string, unknown> = { type: 'female' };
  set(properties: Record<string, unknown>) {
    // Merges into what is there: setting only a hair colour keeps `type: 'female'`.
    Object.assign(this.properties, properties);
  }
  toJSON() {
    // Hands out the live object and no copy, so a later `set` also shows in a result that was
    // taken earlier.
    return this.properties;
  }
}

/** A device with the given entries, and a server that answers each request with nothing in particular. */
export function fakePartners(entries: Record<string, unknown> = {}) {
  // Values are written as JSON text, so the string `a` is stored with its quotes as `"a"`.
  const texts = Object.entries(entries).map(([key, value]) => [key, JSON.stringify(value)]);
  const server = {
    checkUsername: vi.fn(async () => ({ userExists: false })),
    getDailyGoals: vi.fn(async () => ({})),
    getFavoriteStories: vi.fn(async () => ({ stories: ['book-1'] })),
    getSubscriptionsForUser: vi.fn(async () => ({ creatorSubscriptions: [8] })),
    getUserHashtags: vi.fn(async (): Promise<unknown> => ({ hashtags: { hashtags: ['romance'] } })),
    reportNorvanId: vi.fn(async () => {}),
    updateAvatarConfig: vi.fn(async () => {}),
    updateCustomProfileImageInfo: vi.fn(async () => ({ profilePicUrl: 'cropped.png' })),
    updateCustomProfileImageUrl: vi.fn(async () => {}),
    updateProfileImageData: vi.fn(async () => ({ avatarUrl: 'initials.png' })),
    updateUser: vi.fn(async () => {}),
    updateUserAsync: vi.fn(async () => {}),
    updateUserNsfwSettings: vi.fn(async () => {}),
  };
  const partners = {
    store: new LocalStore(memoryStorage(Object.fromEntries(texts))),
    device: { sharedId: 'PLAYER-1', nativeUniqueId: 'SECRET-1' },
    server,
    analytics: { logEvent: vi.fn(), logBranchEvent: vi.fn(), logFacebookAppEvent: vi.fn() },
    flags: { get: vi.fn(async (_name: string): Promise<unknown> => undefined) },
    pictures: { findAndSetImage: vi.fn(async () => '') },
    drawInitials: vi.fn(async (name: string) => `initials of ${name}`),
    createAvatar: () => new FakeAvatar(),
    findAuthorId: vi.fn(async (): Promise<number | undefined> => 67),
    // `ep-1` belongs to `book-1`. An id that already starts with `book`, like any other unknown
    // id, gives undefined.
    findBookId: (id: string) => (id.startsWith('book') ? undefined : { 'ep-1': 'book-1' }[id]),
    isPlayingLive: vi.fn(() => false),
    // Counted back from the moment of each call, so the app seems to have been in front for 30.5
    // seconds whenever it is asked.
    activeSince: () => Date.now() - 30_500,
    login: vi.fn(),
    isInStep: vi.fn(() => true),
    showName: vi.fn(),
    nameAvatar: vi.fn(),
    notify: vi.fn(),
    takeDailyGoals: vi.fn(),
    playerXp: () => 5,
  };
  // The intersection keeps the mock types, so a test can change an answer or read the calls and
  // still pass the object as `UserPartners`.
  return partners as typeof partners & UserPartners;
}
