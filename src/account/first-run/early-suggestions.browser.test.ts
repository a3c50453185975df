/*
 * Drives the early request for suggestions through a login event and counts how often the stubbed
 * server is asked. setUp comes first in each test: it fills the shared app registry, sets the
 * address and registers the listener that the raised event then sets off.
 */
import { expect, test, vi } from 'vitest';
import { app } from '../../app/registry';
import { raise } from '../../core/raise';
import { askForSuggestions, suggestionsFor } from './early-suggestions';

const COVER = 'data:image/gif;base64,R0lGODlhAQABAAAAACw=';

function setUp({ isPastFirstRun = false, link = {}, address = '' } = {}) {
  const getSuggestedContent = vi.fn(async () => [{ id: 1, image: COVER }]);
  // A fresh id for each setup keeps an answer remembered for an earlier test's player from
  // counting here.
  Object.assign(app, {
    branchRedirectData: link,
    user: { userData: { id: crypto.randomUUID() }, isTutorialComplete: () => isPastFirstRun },
  });
  // The flags fail on purpose: they are asked for after the suggestions, so their failure must not
  // spoil those.
  Object.assign(app.Managers, {
    serverGateway: { getSuggestedContent },
    statsigManager: { get: () => Promise.reject(new Error('No flags today')) },
  });
  history.replaceState(null, '', `#${address}`);
  askForSuggestions();
  return getSuggestedContent;
}

test('a newcomer’s suggestions are asked for with the login, once, and for nobody else', async () => {
  const ask = setUp();
  expect(ask).not.toHaveBeenCalled();
  raise('norvan_connected');
  await vi.waitFor(() => expect(ask).toHaveBeenCalledOnce());
  raise('norvan_connected');
  expect(await suggestionsFor(app.user.userData.id)).toMatchObject([{ image: COVER }]);
  expect(ask).toHaveBeenCalledOnce();
  await suggestionsFor('somebody else');
  expect(ask).toHaveBeenCalledTimes(2);
});

test.each([
  ['a shared book', { link: { story: 'book' } }],
  ['an address with a book', { address: 'showcase/book' }],
  ['a login that tells of an earlier first run', { isPastFirstRun: true }],
])('%s leads past the suggestions', async (_, state) => {
  const ask = setUp(state);
  raise('norvan_connected');
  // The listener works asynchronously, so the absence of a request shows only after a short wait.
  await new Promise(resolve => setTimeout(resolve, 20));
  expect(ask).not.toHaveBeenCalled();
});
