import { setTimeout as pause } from 'node:timers/promises';
import type { Phone } from './phone';
import type { StandIn } from './stand-in';

export const PASSWORD = 'Lantern-42';

export const lastMail = ({ services }: StandIn) =>
  services.rehearsal.outbox.findLast(({ kind }) => kind === 'mail') as unknown as {
    code: string;
    link: string;
  };

/** From the landing screen to the open side menu. */
export async function openSideMenu(phone: Phone) {
  await phone.tap('Your profile');
  await phone.tap(phone.page.locator('.screen.profile .profile-more'));
  await phone.tap('Account');
  await phone.page.locator('.sidemenu.is-open').waitFor();
}

export const accountForm = (phone: Phone) =>
  phone.page.locator('nrv-viewmanagerpage:not([removed]) .account-form');

export async function signInWithProvider(phone: Phone, email: string) {
  const opened = phone.context.waitForEvent('page');
  await phone.tap('Sign in with Google');
  const provider = await opened;
  await provider.getByLabel('Email').fill(email);
  await provider.keyboard.press('Enter').catch(() => undefined);
}

const submitted = new WeakMap<Phone, number>();
/** A form's button rests for so long after each answer. */
const REST = 520;

/** Fills the fields of the account form by their names, and submits it with Enter. */
export async function submitForm(phone: Phone, title: string, fields: Record<string, string>) {
  const form = accountForm(phone);
  await form.getByRole('heading', { name: title, exact: true }).waitFor();
  for (const [name, value] of Object.entries(fields)) await form.locator(`[name="${name}"]`).fill(value);
  const rest = REST - (performance.now() - (submitted.get(phone) ?? Number.NEGATIVE_INFINITY));
  if (rest > 0) await pause(rest);
  await phone.page.keyboard.press('Enter');
  submitted.set(phone, performance.now());
}

/** Types into the open text dialog until it takes the answer: it ignores one while it appears. */
export async function answerDialog(phone: Phone, text: string) {
  await phone.page.locator('.modal-container:not([inert]) .text-input-modal-position input').fill(text);
  await phone.closeDialog('OK');
}

/** The parameters of the analytics events of this name that the servers have got. */
export const loggedEvents = (standIn: StandIn, name: string) =>
  standIn.services.rehearsal.requests
    .filter(({ path }) => path.startsWith('/analytics'))
    .map(({ query }) => JSON.stringify(query))
    .filter(event => event.includes(`"${name}"`));
