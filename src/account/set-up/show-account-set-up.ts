import { tellNetworkFailure } from '../../app/tell-network-failure';
import { viewManager } from '../../core/ui/pages/view-manager';
import type { AccountSetUpState } from './account-set-up';

/** Opens the account set-up page, whose code loads with its first use. */
export async function showAccountSetUp(state: AccountSetUpState) {
  const code = await import('./account-set-up').catch(() => void tellNetworkFailure());
  const page = code?.AccountSetUp.sharedInstance;
  if (page && !page.isOpen) await viewManager.push(page, state);
}
