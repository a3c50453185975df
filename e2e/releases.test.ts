/*
 * Checks how the built app copes when pieces of its code fail to load or are replaced while it is
 * open. The release tests serve a private copy of the build, rename the code files in it under the
 * running app, and then tap something that needs a piece not loaded yet. A reload is therefore
 * expected, and what counts is where the reader stands after it.
 */
import { cpSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { NETWORK_FAILURE } from '../src/config/texts';
import { copyTemplate, editorOf } from './driver/editor';
import { findCover } from './driver/landing';
import { openPhone } from './journey';

const TITLE = 'Saffron After Midnight';

function copyOfBuild() {
  const folder = mkdtempSync(join(tmpdir(), 'releases-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  cpSync('dist', folder, { recursive: true });
  return folder;
}

/** Puts the same app there under new names, and the old files are gone. */
function release(folder: string, version: string) {
  const code = join(folder, 'code');
  const names = readdirSync(code).filter(name => /\.(js|css)$/.test(name));
  // With version "a", a mention of "story-x1.js" becomes "story-x1a.js" if that file is in the
  // folder; other names stay as they are. A second release adds its letter to the names of the
  // first.
  const renamed = (text: string) =>
    text.replace(/[\w.-]+(?=\.(js|css)\b)/g, (name, end) =>
      names.includes(`${name}.${end}`) ? `${name}${version}` : name,
    );
  for (const name of names) {
    const text = readFileSync(join(code, name), 'utf8');
    rmSync(join(code, name));
    writeFileSync(join(code, renamed(name)), renamed(text));
  }
  // The page has to name the new files as well, or a reload would ask for the removed ones.
  const page = join(folder, 'index.html');
  writeFileSync(page, renamed(readFileSync(page, 'utf8')));
}

test('a piece of code that was lost on its way is had at once or with the next tap', async () => {
  const phone = await openPhone({ open: false });
  const { page, reader } = phone;
  // One request fails and the next goes through, so a single tap on Chat has to be enough and no
  // notice may show.
  await page.route('**/code/chat-system-*.js', route => route.abort(), { times: 1 });
  const isPieceOfBook = /code\/(episode-selection-view|story)-/;
  await page.route(isPieceOfBook, route => route.abort());
  await phone.goto();
  await phone.waitForLanding();
  const notice = page.getByText(NETWORK_FAILURE);
  await phone.tap('Chat');
  await page.getByText('You have no channels').waitFor();
  expect(await notice.count()).toBe(0);

  await phone.tap('Play');
  await phone.tap((await findCover(page, TITLE)).locator('.cover__play'));
  await notice.waitFor();
  await page.unroute(isPieceOfBook);
  await reader.open(TITLE);
});

test('an open app outlives a release, and asks before it leaves a story for it', async () => {
  const folder = copyOfBuild();
  const phone = await openPhone({ services: { page: folder } });
  const { page, reader } = phone;
  release(folder, 'a');
  // The wait for the load starts before the tap, which may bring the reload at once.
  await Promise.all([page.waitForEvent('load'), phone.tap('Chat')]);
  await page.getByText('You have no channels').waitFor();

  await phone.tap('Play');
  await reader.open(TITLE);
  await reader.answer('Take the chalk');
  const place = await reader.look();
  release(folder, 'b');
  // Declining has to keep the story open at the same words, whichever button needed the missing
  // code.
  for (const name of ['Share', 'More']) {
    await phone.tap(name);
    await phone.closeDialog('Not now');
  }
  expect(await reader.look()).toEqual(place);
  await phone.tap('More');
  await Promise.all([page.waitForEvent('load'), phone.closeDialog('Update')]);
  await reader.waitForStory();
  expect(await reader.look()).toEqual(place);
  await phone.tap('More');
  await page.getByText('Report').first().waitFor();
});

test('a release on the way to the publish form leads there', async () => {
  const folder = copyOfBuild();
  const phone = await openPhone({ services: { page: folder } });
  await copyTemplate(phone);
  release(folder, 'a');
  await editorOf(phone).press('Publish');
  await phone.page.getByLabel('Story Title').waitFor();
});
