/*
 * Mounts the button bar in a real browser with a store that has two steps, and taps "Yes" twice
 * while the question is still drawn. The step deletion is mocked, so the test counts calls and
 * needs no engine.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { BranchDetails } from '../../../../contracts/engine/creation';
import { mountRoot } from '../../../package/mount';
import { deleteStep } from '../step-operations';
import { EditorStore } from '../store/editor-store';
import { createEditStoreContextProvider } from '../store/store-context';
import { BottomBarView, type ControlProps } from './control-props';
import { LeftControlButtonBar } from './left-control-button-bar';

// Resolves at once, which lets the deletion finish between the two taps.
vi.mock('../step-operations', () => ({ deleteStep: vi.fn(async () => undefined) }));

test('a second tap on "Yes" deletes no second step', async () => {
  const store = new EditorStore();
  const steps = [{ stepTypeId: 1 }, { stepTypeId: 1 }];
  store.set({
    isLoading: false,
    branchDetailsData: { steps } as BranchDetails,
    toRenderData: { ...store.toRenderData, stepNum: 1 },
  });
  const Provider = createEditStoreContextProvider(store);
  mountRoot(
    document.body.appendChild(document.createElement('div')),
    <Provider>
      <LeftControlButtonBar {...({} as ControlProps)} view={BottomBarView.none} onChangeView={vi.fn()} />
    </Provider>,
  );
  await page.getByRole('button', { name: 'Delete step' }).click();
  // The element is kept and clicked directly: a locator would look the button up again and wait,
  // and the second tap would miss the moment being tested.
  const yes = page.getByRole('button', { name: 'Yes' }).element() as HTMLElement;
  yes.click();
  // The deletion ends within these, and the question is still drawn.
  for (let turn = 0; turn < 5; turn++) await Promise.resolve();
  yes.click();
  expect(deleteStep).toHaveBeenCalledTimes(1);
});
