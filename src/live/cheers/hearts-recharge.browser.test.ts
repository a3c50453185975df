/*
 * Buys a pack of two items through the recharge panel and checks that the closing dialog names
 * both amounts, not just the first.
 */
import { expect, it, onTestFinished } from 'vitest';
import { app } from '../../app/registry';
import { Scope } from '../../core/scope';
import { modalManager } from '../../core/ui/dialogs/modal-manager';
import { MultiplayerHeartsRechargePanel } from './multiplayer-hearts-recharge-panel';

it('a bought pack tells each of its items', async () => {
  const items = [
    { productType: 'hearts', amount: 50 },
    { productType: 'coins', amount: 70 },
  ];
  const store = {
    getItemsForType: () => [{ id: 'pack', items, price: '$1' }],
    purchaseItem: async () => true,
  };
  // The sheet asks for the balance as text as soon as it opens.
  Object.assign(app, { hearts: { textAs: () => '0' } });
  Object.assign(app.Managers, { store });
  const scope = new Scope();
  onTestFinished(() => scope.end());
  new MultiplayerHeartsRechargePanel(scope, document.body, () => undefined).open();
  document.querySelector<HTMLElement>('.mp-hearts-pack')!.click();
  // The purchase resolves after the click has returned, so the dialog has to be waited for.
  await expect
    .poll(() => document.querySelector('.modalcontent-purchase-complete')?.textContent)
    .toMatch(/\+50\s*\+70/);
  modalManager.close();
});
