/*
 * Exercises the local catalogue over real requests to services that run in memory with the sample
 * library. Each test opens a catalogue of its own, sets failing or silent answers through the
 * rehearsal where it needs them, and then looks at the results and at the recorded requests. The
 * services are shared by the whole suite, so the rehearsal is reset after each test; otherwise
 * prepared answers and request counts would leak into the next one.
 */
import { afterAll, afterEach, beforeAll, expect, it, onTestFinished, vi } from 'vitest';
import { type RunningServices, startServices } from '../../services/plumbing/start';
import { sampleLibrary } from '../../services/sample-library';
import { StoryLookup } from '../net/story-lookup';
import { localCatalogue } from './local-catalogue';

const [marrow, saffron] = sampleLibrary() as [
  ReturnType<typeof sampleLibrary>[0],
  ReturnType<typeof sampleLibrary>[0],
];
const [first] = marrow.episodes.map(({ entry }) => entry.id) as [string];
/**
 * Entries of the second book that take part in an A/B test; the tests on variants and revisions
 * build on them.
 */
const tested = saffron.episodes.filter(({ entry }) => entry.abTest).map(({ entry }) => entry);

let servers: RunningServices;
beforeAll(async () => {
  servers = await startServices({ state: 'memory' });
});
afterEach(() => servers.rehearsal.reset());
afterAll(() => servers.stop());

/**
 * A new catalogue starts with nothing in memory, while the services behind it stay the same.
 */
const open = (situation?: Parameters<typeof localCatalogue>[1]) => localCatalogue(servers.address, situation);
const paths = () => servers.rehearsal.requests.map(({ path }) => path);

it('knows an episode with its whole book by any of its ids', async () => {
  // After a second an unknown number would have the table read again.
  vi.setSystemTime(Date.now());
  onTestFinished(() => void vi.useRealTimers());
  // A mock, so that the reads of the table can be counted at the end.
  const table = vi.fn(async () => [
    { id: 7101, uid: first, bookUid: marrow.record.id, fullName: marrow.record.title, chapter: 1 },
  ]);
  const { episodes, storyManager } = open({ lookup: new StoryLookup(table) });
  const [byNumber, byText] = await Promise.all([
    episodes.getStoryInfo(7101),
    episodes.getStoryInfo(first.toUpperCase()),
  ]);
  // Identity and not mere equality: a number and an upper-case uid asked for at once must lead to
  // one shared record.
  expect(byNumber).toBe(byText);
  expect(byNumber).toMatchObject({ id: first, bookId: marrow.record.id, chapter: 1, number: 1 });
  expect(byNumber?.homeIcon).toBe(`${servers.address}/images${marrow.record.image}`);
  expect(byNumber?.book.chapters.map(({ title }) => title)).toHaveLength(3);
  // Two look-ups at once cost three requests together, so the loading is shared.
  expect(paths()).toHaveLength(3);
  expect(await episodes.getChapterTitleFromId(first)).toEqual([marrow.record.title, 1]);
  expect(await episodes.getStoryInfo(99)).toBeUndefined();
  expect(await episodes.findEpisodeNumber(first.toUpperCase())).toBe(7101);
  expect(await storyManager.getIntegerId(first)).toBe(7101);
  // @ts-expect-error A book's id doesn't name an episode.
  expect(episodes.getFromStoriesById(marrow.record.id)).toBeUndefined();
  // One read serves all the look-ups above, even the unknown number 99.
  expect(table).toHaveBeenCalledTimes(1);
});

it.each([{ status: 500 }, { status: 410 }, { status: 200, body: {} }, { stall: 60_000, times: 1 }])(
  'leaves a book out of the feed whose record is answered with %j, unless none comes',
  async answer => {
    vi.spyOn(console, 'warn').mockReturnValue();
    const ids = sampleLibrary().map(({ record }) => record.id);
    const { storyManager } = open();
    // Builds a new array for each catalogue, so that changes to one list don't show in the other.
    const list = () => ids.map(book_uuid => ({ book_uuid }));
    storyManager._bookUuidList = list();
    // The answer is spread last, so the stalled case's times: 1 replaces the 9.
    servers.rehearsal.expect({ path: `/single/${ids[1]}`, times: 9, ...answer });
    const page = await storyManager.getShowcaseStoriesList();
    // The page's size isn't fixed here, so the page is compared with as many ids as it holds, the
    // second book left out.
    expect(page!.map(({ id }) => id)).toEqual(ids.filter((_, place) => place !== 1).slice(0, page!.length));
    // An empty page would pass the comparison above.
    expect(page!.length).toBeGreaterThan(1);
    // A book that was merely silent returns to the list for a later page; that takes a while,
    // hence the long wait.
    if (answer.stall)
      await vi.waitFor(() => expect(storyManager._bookUuidList).toContainEqual({ book_uuid: ids[1] }), 9000);
    if (answer.status !== 500) return;
    // With all books failing, the feed must reject with the status and not pass for an empty one.
    for (const id of ids) servers.rehearsal.expect({ path: `/single/${id}`, times: 9, ...answer });
    const offline = open().storyManager;
    offline._bookUuidList = list();
    await expect(offline.getShowcaseStoriesList()).rejects.toThrow('500');
  },
);

it('asks once more for a silent book that the reader has asked for', async () => {
  const ids = sampleLibrary().map(({ record }) => record.id);
  const { storyManager } = open();
  storyManager._bookUuidList = ids.map(book_uuid => ({ book_uuid }));
  servers.rehearsal.expect({ path: `/single/${ids[0]}`, stall: 60_000 });
  // The second argument makes the difference: the feed above, called without it, left a silent
  // book out.
  const page = await storyManager.getShowcaseStoriesList(0, true);
  expect(page![0]!.id).toBe(ids[0]);
});

it('records nothing of an episode whose book fails to load, and asks again', async () => {
  const { episodes } = open();
  vi.spyOn(console, 'warn').mockReturnValue();
  servers.rehearsal.expect({ path: `/getEpisodeList/${marrow.record.id}`, status: 500 });
  expect(await episodes.getStoryInfo(first)).toBeUndefined();
  // This look-up reads memory alone, so it shows that no half-loaded episode was recorded.
  expect(episodes.getFromStoriesById(first)).toBeUndefined();
  // The failure isn't remembered either; the second request gets through.
  expect(await episodes.getStoryInfo(first)).toBeDefined();
});

it('plays the variant of the player alone and the control variant in a room', async () => {
  const isPlayingLive = vi.fn(() => false);
  const { storyManager, episodes } = open({ tests: [tested[1]!.abTest!], isPlayingLive });
  // The list comes from the book's record, so it is null until getStoryById has loaded that.
  expect(await storyManager.getEpisodeList(saffron.record.id)).toBeNull();
  await storyManager.getStoryById(saffron.record.id);
  const lists = await storyManager.getEpisodeList(saffron.record.id);
  // The player's variant swaps in version 2 of the second episode, while the control list keeps
  // version 1 throughout.
  expect(lists?.episodes.map(({ version }) => version)).toEqual([1, 2, 1]);
  expect(lists?.episodesControl.map(({ version }) => version)).toEqual([1, 1, 1]);
  const version = () => episodes.getFromStoriesById(tested[0]!.id)?.version;
  expect(version()).toBe(2);
  // The variant is chosen at each look-up, so entering a room changes the answer without a new
  // load.
  isPlayingLive.mockReturnValue(true);
  expect(version()).toBe(1);
});

it('keeps one revision of one episode in memory', async () => {
  const { episodeFiles } = open();
  const [id] = tested.map(entry => entry.id) as [string];
  const rain = await episodeFiles.getStoryData(id, 2);
  expect(await episodeFiles.getStoryData(id, 2)).toBe(rain);
  expect(rain.setting.revision).toBe(2);
  const branch = rain.choice_indices[0]!;
  const prompt = await episodeFiles.getPromptForChoice(id, branch);
  const current = await episodeFiles.getStoryData(id);
  // The prompt comes from the current revision, although revision 2 was the one in memory.
  expect(prompt).toBe(current.branches[branch]?.steps[0]?.text ?? '');
  expect(current.setting.revision).toBe(1);
  // Naming revision 1 finds the copy that was loaded without a revision, because that is the
  // current one.
  expect(await episodeFiles.getStoryData(id, 1)).toBe(current);
  // Clears the recorded requests, so the count at the end covers just the two loads below.
  servers.rehearsal.reset();
  // Loading the current revision pushed revision 2 out of memory, so it comes back as a new
  // object.
  expect(await episodeFiles.getStoryData(id, 2)).not.toBe(rain);
  // The text '2' doesn't match the number 2 in memory, which makes the second request for the
  // file.
  await episodeFiles.getStoryData(id, '2');
  expect(paths().filter(path => path.endsWith('-2.json'))).toHaveLength(2);
});

it('takes the engine’s copy when the file is lost, and old characters from their revision', async () => {
  const { episodeFiles } = open();
  const { id, version } = marrow.episodes[0]!.entry;
  // The missing file sends the loader to the engine's getEpisodeContent.
  servers.rehearsal.expect({ path: `/uuid-${id}-${version}.json`, status: 404 });
  // An empty answer for the book's characters makes the loader take the file saved with this
  // revision.
  servers.rehearsal.expect({ path: `/getCharacters/${marrow.record.id}`, body: {}, status: 200 });
  const { characters } = await episodeFiles.getStoryData(id, version);
  expect(characters.odile?.name).toBe('Odile');
  expect(paths()).toContain(`/images/v1/getEpisodeContent/${id}-${version}`);
  expect(paths()).toContain(`/episodes/uuid-${id}-${version}-characters.json`);
});

it('forgets the episode in memory when another one fails to load', async () => {
  const { episodeFiles } = open();
  await episodeFiles.getStoryData(first);
  const second = marrow.episodes[1]!.entry.id;
  // Both the file and the engine's copy must fail, or the second source would rescue the load.
  for (const path of [`/uuid-${second}.json`, `/getEpisodeContent/${second}`]) {
    servers.rehearsal.expect({ path, fail: true });
  }
  await expect(episodeFiles.getStoryData(second)).rejects.toThrow();
  // The first episode isn't kept as the active one after the failure.
  expect(episodeFiles.activeStoryId).toBeUndefined();
  // Characters have a source of their own and load even when the episode doesn't.
  expect((await episodeFiles.getStoryCharacters(second)).wren).toBeDefined();
});

it('finds books by title, episode, tag and author, and refuses failures', async () => {
  const { storyManager } = open();
  const { id, tags, author } = marrow.record;
  expect(await storyManager.searchByStoryTitle('Ferry to', 0, 500)).toEqual({ uuids: [id] });
  expect(await storyManager.searchByEpisodeTitle('what the lamp', 0, 500)).toEqual({
    uuids: [{ storyUuid: id, episodeUuid: marrow.episodes[1]!.entry.id }],
  });
  expect(await storyManager.getStoriesIdsBySearchAndTags('ferry', tags.slice(0, 2), 20)).toMatchObject({
    results: [id],
    totalCount: 1,
  });
  const hers = sampleLibrary()
    .filter(book => book.record.author.id === author.id)
    .map(book => book.record.id);
  // With a single book the author search would prove little.
  expect(hers.length).toBeGreaterThan(1);
  // Sorting changes hers in place, and the next comparison relies on that order.
  expect((await storyManager.getStoryIdsByAuthorId(author.id)).sort()).toEqual(hers.sort());
  expect((await storyManager.getAuthorStoryIds(id.toUpperCase())).sort()).toEqual(hers);
  // The third request is the search with tags; its numbers and flags arrive as text, and the tags
  // as a list.
  expect(servers.rehearsal.requests[2]?.query).toEqual({
    tags: tags.slice(0, 2),
    search: 'ferry',
    limit: '20',
    filterNsfw: 'false',
  });
  // The body looks like a good answer, so the status alone must cause the rejection.
  servers.rehearsal.expect({ path: '/getStoryIdsByTags', status: 500, body: ['x'] });
  await expect(storyManager.getStoryIdsByTags('fog')).rejects.toMatchObject({ status: 500 });
});

it('lists templates in their default order, and searches them without one', async () => {
  const userData = { id: 'reader', authorId: 0 };
  // The player is a function, so the author id changed below is seen by the same catalogue.
  const { storyManager } = open({ player: () => ({ userData, showUserNsfwContent: async () => false }) });
  const { results } = await storyManager.getPromptForUser('', 0, 10);
  expect(results.map(({ title }) => title)).toEqual(['One Call Home']);
  userData.authorId = 12;
  // The signs & and = must be encoded, or the query would fall apart into search=a and b=c.
  await storyManager.getPromptForUser('a&b=c', 0, 10);
  // An author id of 0 sends no user, and the default order goes out just when there is no search
  // text.
  expect(servers.rehearsal.requests.map(({ query }) => query)).toEqual([
    {
      offset: '0',
      limit: '10',
      filterNsfw: 'true',
      order: 'promptActiveContest:desc,promptPriority:desc,createdAt:desc',
    },
    { offset: '0', limit: '10', filterNsfw: 'true', user: '12', search: 'a&b=c' },
  ]);
});
