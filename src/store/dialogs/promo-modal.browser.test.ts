/*
 * Opens the promotion over a flyout in a real browser and then pushes a page, asking each time
 * which element lies at the middle of the window.
 */
import { expect, it } from 'vitest';
import '../../core/theme.css';
import { app } from '../../app/registry';
import { El } from '../../core/elements';
import { Flyout } from '../../core/ui/menus/flyout';
import { viewManager } from '../../core/ui/pages/view-manager';
import { PromoModal } from './promo-modal';

it('covers the panel from which the reader joins, but not the store that it leads to', async () => {
  // These are the values that the promotion's content reads. Without a configured imageUrl it uses
  // the picture from the assets.
  Object.assign(app, { clientConfig: { getValue: () => undefined }, hearts: { text: '3' } });
  const panel = El('div');
  document.body.append(panel);
  const flyout = new Flyout(panel);
  flyout.displayFlyout(
    class {
      readonly el = El('p');
      build() {}
    },
    {},
  );
  await expect.poll(() => flyout.isDisplayed).toBe(true);
  const promotion = new PromoModal();
  void promotion.open();
  const isInFront = () =>
    promotion.$container.contains(document.elementFromPoint(innerWidth / 2, innerHeight / 2));
  expect(isInFront()).toBe(true);
  void viewManager.push(El('div'));
  await expect.poll(isInFront).toBe(false);
});
