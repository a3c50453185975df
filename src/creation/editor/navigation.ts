/*
 * Decides when the editor may go to the previous or next step and turns clicks into moves of the
 * store, or into the publish dialog at the story's end.
 */
import type { EditorStore } from './store/editor-store';

export const ControlDirection = { PREV: 'prev', NEXT: 'next' } as const;

/** A choice is left through its answers. */
export function handleControlButtonClick(store: EditorStore, direction: 'prev' | 'next') {
  if (direction === ControlDirection.PREV) store.goBackWithStory();
  else if (store.toRenderData.answers.length === 0) store.goAheadWithStory();
}

/** A change is confirmed or cancelled before the editor moves. */
export const canMove = (store: EditorStore) => !store.isLoading && !store.isCurrentBranchChanged;

/**
 * The newest entry is the place on screen, so going back takes at least two.
 */
export const isPrevButtonActive = (store: EditorStore) => canMove(store) && store.navHistoryStack.length > 1;

/**
 * At the end of the story "Next" stays active for a writer, because it leads to publishing; a
 * reader has nowhere to go from there.
 */
export const isNextButtonActive = (store: EditorStore, isReadOnly: boolean) =>
  canMove(store) && store.toRenderData.answers.length === 0 && !(isReadOnly && store.isEndingOfStory);

export function globalHandleClickNext(store: EditorStore, passToPublish: () => void) {
  if (store.isLoading) return;
  if (store.isEndingOfStory) passToPublish();
  else handleControlButtonClick(store, ControlDirection.NEXT);
}

export function globalHandleClickPrev(store: EditorStore) {
  if (isPrevButtonActive(store)) handleControlButtonClick(store, ControlDirection.PREV);
}
