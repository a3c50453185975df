/*
 * Runs the text fields in a real browser without a renderer: the store is filled by hand with a
 * text at its limit and with bounds, and the fields are then typed into.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { BranchDetails } from '../../../../contracts/engine/creation';
import { mountRoot } from '../../../package/mount';
import { EditorStore } from '../store/editor-store';
import { createEditStoreContextProvider } from '../store/store-context';
import { TextsEditor } from './texts-editor';

test('a pasted text that is too long is refused with a word, a letter too many without', async () => {
  const store = new EditorStore();
  const bubbleText = 'x'.repeat(120);
  store.set({
    branchDetailsData: { steps: [{ stepTypeId: 1, text: bubbleText }] } as BranchDetails,
    toRenderData: { ...store.toRenderData, stepNum: 1, bubbleText },
  });
  // The size must not be zero, or `TextsEditor` would leave the field out.
  const textBubbleBounds = { x: 0, y: 0, width: 300, height: 200 };
  store.layout.set({ bounds: { textBubbleBounds, choiceButtonsBounds: false } });
  const Provider = createEditStoreContextProvider(store);
  mountRoot(
    document.body.appendChild(document.createElement('div')),
    <Provider>
      <TextsEditor />
    </Provider>,
  );
  const field = page.getByRole('textbox', { name: 'Text' });
  const toast = page.getByText('It would have 123 characters. 120 fit here.');
  await field.click();
  // Makes 121 characters: over the limit of 120, but only one more than before, so it is refused
  // without a toast.
  await userEvent.keyboard('y');
  expect(document.querySelector('.toast')).toBeNull();
  // Makes 123, three more than before, which brings the toast.
  await field.fill(`${bubbleText}yyy`);
  await expect.element(toast).toBeVisible();
  expect(store.toRenderData.bubbleText).toBe(bubbleText);
});
