import { expect, test } from 'vitest';
import { sampleLibrary } from '../services/sample-library';
import type { PhoneOptions } from './driver/phone';
import episode from './foreign-episode.json';
import { openPhone } from './journey';

const TITLE = 'Saffron After Midnight';
const CHARACTERS = {
  me: { name: 'Nora', isPlayer: true, type: 'woman', properties: null, forcedProperties: null },
  aunt: { name: 'Aunt Ada', type: 'woman', gender: null, properties: { type: 'female', hairstyle: null } },
  ghost: { name: null, type: 'man' },
  gone: null,
};

/** A phone on which the book's first episode is one that another authoring tool has written. */
async function openForeignBook(options: PhoneOptions) {
  const phone = await openPhone(options);
  const { record, episodes } = sampleLibrary().find(({ record }) => record.title === TITLE)!;
  const { id, version } = episodes[0]!.entry;
  const always = { status: 200, times: Number.POSITIVE_INFINITY };
  phone.standIn.answerNext(`/uuid-${id}-${version}.json`, { ...always, body: episode });
  phone.standIn.answerNext(`/getCharacters/${record.id}`, { ...always, body: CHARACTERS });
  await phone.reader.open(TITLE);
  return phone;
}

test.each([
  ['', 'Nora'],
  ['<b>{player.they}', '<b>{player.they}'],
])('a reader named "%s" reads it to the end, with a restart in the middle', async (name, shown) => {
  const phone = await openForeignBook({ name });
  const { page, reader, standIn } = phone;
  for (const [speaker, text] of [
    ['', '1984'],
    ['Aunt Ada', `Hi ${shown}.`],
    [shown, 'It is me.'],
    ['Aunt Ada', 'שלום, מה שלומך?'],
  ] as const) {
    expect(await reader.readToText(text)).toMatchObject({ speaker, text });
  }
  await page.locator('.story :not([inert]) > nrv-dialogue .dialogue-body:dir(rtl)').waitFor();

  await reader.readToChoice();
  await expect.poll(() => standIn.lastBody('/save')).toMatchObject({ branchName: 'doors' });
  await phone.restart();
  await reader.open(TITLE);
  await phone.tap('The fifth');
  if (!name) await reader.giveName('Mo');
  await expect.poll(() => reader.look()).toMatchObject({ text: `Goodbye, ${name || 'Mo'}.` });
});

test('a story that was opened with the mouse goes on with Space and Enter, also after a click', async () => {
  const { page, reader } = await openForeignBook({ wide: true });
  const press = async (key: string, text: string) => {
    await page.locator('.story .click-area-wrapper button:focus').waitFor({ state: 'attached' });
    await page.keyboard.press(key);
    await expect.poll(async () => (await reader.look()).text).toContain(text);
  };
  await press('Space', 'Hi');
  await reader.readToText('It is me.');
  await reader.tapOn();
  await press('Enter', 'שלום');
});
