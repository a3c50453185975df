/*
 * Checks in a browser that the click ending a long press reaches nothing that the press has put in
 * place of the held button. The mock `pick` counts the clicks that get through to the new button:
 * none for the first, one for the second.
 */
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { El } from '../../../core/elements';
import { mountRoot } from '../../mount';
import { useLongPress } from './use-long-press';

const pick = vi.fn();

/** A character that gives way to its expressions. */
function Picker() {
  const [isOpen, setOpen] = useState(false);
  const longPress = useLongPress(() => setOpen(true));
  return isOpen ? (
    <button type="button" key="face" onClick={pick}>
      Smile
    </button>
  ) : (
    <button type="button" key="character" {...longPress}>
      Ann
    </button>
  );
}

test('the end of a long press chooses nothing of what it has opened, and the next tap does', async () => {
  mountRoot(document.body.appendChild(El('div')), <Picker />);
  const character = page.getByRole('button', { name: 'Ann' });
  await expect.element(character).toBeVisible();
  // No pointerup follows, so the hold time runs out.
  character.element().dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  const face = page.getByRole('button', { name: 'Smile' });
  await expect.element(face).toBeVisible();
  // A bare click with no pointerdown before it, as when the held finger lifts.
  (face.element() as HTMLElement).click();
  expect(pick).not.toHaveBeenCalled();
  await face.click();
  expect(pick).toHaveBeenCalledOnce();
});
