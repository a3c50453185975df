/*
 * Plays a story whose files come from another authoring tool, and checks texts, keys and scrolling
 * in the reader. `openForeignBook` puts an episode and its characters in the place of the servers'
 * own answers before it opens the book, so the app gets them through its usual requests. One test
 * hands in an episode with branches of its own.
 */
import { expect, test } from 'vitest';
import { sampleLibrary } from '../services/sample-library';
import type { PhoneOptions } from './driver/phone';
import { PATIENCE, until, within } from './driver/until';
import episode from './foreign-episode.json';
import { openPhone } from './journey';

const TITLE = 'Saffron After Midnight';
/**
 * Fields may be null or absent, and `gone` has no character at all; the book has to open all the
 * same.
 */
const CHARACTERS = {
  me: { name: 'Nora', isPlayer: true, type: 'woman', properties: null, forcedProperties: null },
  aunt: { name: 'Aunt Ada', type: 'woman', gender: null, properties: { type: 'female', hairstyle: null } },
  ghost: { name: null, type: 'man' },
  gone: null,
};

/** A phone on which the book's first episode is one that another authoring tool has written. */
async function openForeignBook(options: PhoneOptions, body: object = episode) {
  const phone = await openPhone(options);
  const { record, episodes } = sampleLibrary().find(({ record }) => record.title === TITLE)!;
  const { id, version } = episodes[0]!.entry;
  // The answers never run out, so the files are the same when the app asks for them again after
  // `restart`.
  const always = { status: 200, times: Number.POSITIVE_INFINITY };
  phone.standIn.answerNext(`/uuid-${id}-${version}.json`, { ...always, body });
  phone.standIn.answerNext(`/getCharacters/${record.id}`, { ...always, body: CHARACTERS });
  await phone.reader.open(TITLE);
  return phone;
}

// Without a name the character's own, "Nora", is shown. The second name looks like markup and a
// placeholder, and has to appear letter for letter.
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
  // The save must have arrived before the restart, or the story might go on from an earlier place.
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
    // A key goes to whatever has the focus, so it is pressed only once the story's button has it.
    await page.locator('.story .click-area-wrapper button:focus').waitFor({ state: 'attached' });
    await page.keyboard.press(key);
    await expect.poll(async () => (await reader.look()).text).toContain(text);
  };
  await press('Space', 'Hi');
  await reader.readToText('It is me.');
  await reader.tapOn();
  await press('Enter', 'שלום');
});

test('texts and answers of 500 wide letters can be read to their end on the smallest phone', async () => {
  const text = 'W'.repeat(500);
  const line = (type: string, goto?: object) => ({ type, text, character: { alias: 'aunt' }, goto });
  const answers = [text, 'Short'].map(text => ({ type: 'free', text, goto: { branch: 'end' } }));
  // `intro` and `doors` replace those of the file, while the answers still lead to its `end`
  // branch.
  const branches = {
    ...episode.branches,
    intro: { id: 1, steps: [line('Narrator'), line('Dialogue'), line('Texting', { branch: 'doors' })] },
    doors: { id: 2, steps: [{ ...line('Choice'), answers }] },
  };
  const viewport = { width: 320, height: 568 };
  const phone = await openForeignBook({ context: { viewport } }, { ...episode, branches });
  const { page, reader } = phone;
  // With 900 pixels of text in a box of 300, a `scrollTop` of 599.4 counts as the end, since one
  // pixel is allowed for fractions. Text that has not scrolled at all doesn't count.
  const isAtEnd = (box: Element) =>
    box.scrollTop > 0 && box.scrollTop + box.clientHeight + 1 >= box.scrollHeight;

  for (const kind of ['text', 'dialogue', 'texting', 'choice']) {
    const words = page.locator(`.story :not([inert]) > .type-${kind} .dialogue-body > span`);
    const { y, height } = (await words.boundingBox())!;
    expect([y > 60, y + height < viewport.height]).toEqual([true, true]);
    await until(`the end of the ${kind} text`, async () => {
      await phone.swipe([160, y + height - 10], [160, y + 10]);
      return words.evaluate(isAtEnd);
    });
    if (kind === 'choice') break;
    // A finger that only stops the scrolling is no tap.
    await until(`the story to go on from the ${kind} text`, async () => {
      await phone.tap([160, y + height / 2]);
      // Each tap has 6,000 ms to take the text away; after that `until` taps again.
      return within(PATIENCE / 10, async () => (await words.count()) === 0);
    });
  }
  const answer = page.locator('.story :not([inert]) > nrv-choice .choice-btn').first();
  // No height is hidden, so the button shows all 500 letters without scrolling.
  expect(await answer.evaluate(face => face.scrollHeight - face.clientHeight)).toBe(0);
  await phone.tap('Short');
  await expect.poll(async () => (await reader.look()).text).toContain('Goodbye');
});
