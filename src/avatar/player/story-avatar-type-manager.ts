/*
 * Keeps one map from book to avatar style under a single storage key. Reads and writes both call
 * initialize first, with an empty map as the fallback, so callers need no setup step. A book
 * without an entry gives undefined, which getPlayerAvatarProps treats as no choice made.
 */
import type { BookId } from '../../../contracts/story-content';
import type { LocalStore } from '../../storage/local-store';
import type { AvatarStyle } from './avatar-styles';
import { LocalStorageDataManager } from './local-storage-data-manager';

declare module '../../app/registry' {
  interface App {
    storyAvatarManager: StoryAvatarTypeManager;
  }
}

type StylesByBook = Record<BookId, AvatarStyle>;

/** Remembers on this device how each book shows the reader's character. */
export class StoryAvatarTypeManager extends LocalStorageDataManager<StylesByBook> {
  constructor(storage: LocalStore) {
    super('storyAvatarTypeByStoryUuid', storage);
  }

  override initialize(fallback: StylesByBook = {}) {
    super.initialize(fallback);
  }

  getAvatarStyleForStoryUuid(bookId: BookId): AvatarStyle | undefined {
    this.initialize();
    return this.get()?.[bookId];
  }

  hasAvatarStyleForStoryUuid(bookId: BookId) {
    return this.getAvatarStyleForStoryUuid(bookId) !== undefined;
  }

  setAvatarStyleForStoryUuid(bookId: BookId, style: AvatarStyle) {
    this.initialize();
    // The whole map is stored again, so the spread is what preserves the other books' styles.
    this.set({ ...this.get(), [bookId]: style });
  }
}
