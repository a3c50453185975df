import { LIBRARY_FOLDER } from '../../services/sample-library';
import type { Phone } from './phone';
import { until } from './until';

/** The episode editor on a phone. */
export function editorOf(phone: Phone) {
  const { page } = phone;
  const text = page.getByRole('textbox', { name: /^(Text|Question)$/ });
  const button = (name: string) => page.getByRole('button', { name, exact: true }).last();
  const press = (name: string) => phone.tap(button(name));
  return {
    text,
    press,
    async confirm() {
      await press('Confirm');
      await button('Confirm').waitFor({ state: 'detached' });
    },
    /** Steps ahead to the text with these words. */
    async next(words: string) {
      const steps = page.getByRole('navigation', { name: 'Steps' });
      await until(`the step "${words}"`, async () => {
        await steps
          .getByRole('button', { name: 'Previous', disabled: false })
          .or(steps.getByRole('button', { name: 'Next', disabled: false }))
          .first()
          .waitFor();
        if ((await page.locator('textarea').allTextContents()).join().includes(words)) return true;
        await steps.getByRole('button', { name: 'Next' }).click();
        return false;
      });
    },
  };
}

/** From the landing screen into the editor, with a new copy of the short template. */
export async function copyTemplate(phone: Phone) {
  const { text, press } = editorOf(phone);
  await phone.reader.open('One Call Home');
  await phone.tap(phone.page.locator('.story-edit-button'));
  await press('Use it');
  // The terms are asked for once an account.
  await phone.button('Accept').or(text).waitFor();
  if (!(await text.isVisible())) await press('Accept');
  await text.waitFor();
}

/** In the publish form: uploads a picture, and takes it as the cropper frames it. */
export async function chooseCover(phone: Phone) {
  await phone.page
    .locator('input[name=cover]')
    .setInputFiles(`${LIBRARY_FOLDER}/scenery/backgrounds/dark_dome.jpg`);
  await editorOf(phone).press('Confirm');
}

/** Fills the form that a first release asks for, up to the mailed code. */
export async function registerAsAuthor(phone: Phone, firstName: string, lastName: string) {
  const { page } = phone;
  await page.getByLabel('First Name').fill(firstName);
  await page.getByLabel('Last Name').fill(lastName);
  await page.getByLabel('Email', { exact: true }).fill(`${firstName.toLowerCase()}@example.org`);
  await editorOf(phone).press('Verify');
  await page.getByLabel('Verification Code').waitFor();
}
