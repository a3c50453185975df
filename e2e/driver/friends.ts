import { answerDialog } from './account';
import type { Phone } from './phone';
import { see, shown, tapTab } from './screen';

/** From the landing screen to the own list of friends. */
export async function openFriends(phone: Phone) {
  await phone.tap('Your profile');
  await phone.tap(shown(phone, '.social_button'));
  await see(phone, 'Find new friends to play together!');
}

/** Searches from the list of friends, and gives the button that asks the one who is found. */
export async function findPlayer(phone: Phone, name: string) {
  await phone.tap('Search for players');
  await answerDialog(phone, name);
  return phone.page.locator('.friends-results [data-id=add]');
}

/** From the landing screen: accepts that player's request, of the `waiting` ones that the badge counts. */
export async function acceptFriend(phone: Phone, name: string, waiting: number) {
  await phone.tap('Your profile');
  await phone.tap(shown(phone, `.social_button[data-badge="${waiting}"]`));
  await tapTab(phone, /REQUESTS/);
  const accept = phone.page
    .locator('.person-row', { hasText: name })
    .locator('[data-id=accept] >> visible=true');
  await phone.tap(accept);
  await accept.waitFor({ state: 'detached' });
}
