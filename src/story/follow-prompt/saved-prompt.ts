import { norvanStorage } from '../../storage/norvan-storage';

export const STORAGE_SETTINGS = {
  SAVED_MODAL_DATA: 'followPromptAfterStream',
  DISMISSED_CREATORS: 'followPromptDismissals',
} as const;

export interface FollowCreatorRecord {
  creatorFullName: string;
  creatorProfileImage: string;
  creatorId: number | null;
}

/** The prompt that waits for the reader's first visit to the feed after a live session. */
export interface SavedFollowPromptRecord {
  creatorData?: FollowCreatorRecord;
  /** Milliseconds; null until the reader leaves. */
  playTime: number | null;
  isHost?: boolean;
  /** The reader left before the end. */
  isQuit: boolean | null;
}

export const getStorageSavedCreatorData = () =>
  norvanStorage.readJSON<SavedFollowPromptRecord>(STORAGE_SETTINGS.SAVED_MODAL_DATA);

export const savePrompt = (record: SavedFollowPromptRecord | null) =>
  norvanStorage.setJSON(STORAGE_SETTINGS.SAVED_MODAL_DATA, record);
