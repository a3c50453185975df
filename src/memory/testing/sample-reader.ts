import { vi } from 'vitest';
import { sampleLibrary } from '../../../services/sample-library';
import { EngineService } from '../../net/engine-service';
import { HttpClient } from '../../net/http-client';
import { memoryStorage } from '../../storage/backing-storage';
import { LocalStore } from '../../storage/local-store';
import { ChoiceMemoryManager } from '../choice-memory-manager';
import type { EpisodeMetadata, MemoryPartners, ReadingPlayer } from '../memory-partners';

/** A sample book with three episodes, and the names of a counted and of a hidden memory in it. */
export function sampleBook() {
  const [{ record, blueprint, characters, episodes: revisions } = sampleLibrary()[0]!] = sampleLibrary();
  const contents = new Map(revisions.map(({ entry, content }) => [entry.id, content]));
  const chapters: EpisodeMetadata[] = [...contents.keys()].map((id, index) => {
    const version = revisions.findLast(({ entry }) => entry.id === id)!.entry.version;
    return { id, bookId: record.id, number: index + 1, chapter: index + 1, version };
  });
  for (const chapter of chapters) chapter.book = { chapters };
  const counted = Object.keys(blueprint).find(name => blueprint[name]?.type === 'number')!;
  return { id: record.id, chapters, contents, characters, counted };
}

/** A reader of that book, whose app talks to the given stand-in. Each `open` is another start of the app. */
export async function sampleReader(address: string, secret = 'mina') {
  const book = sampleBook();
  const engine = new EngineService({
    http: new HttpClient(),
    engineApiUrl: `${address}/engine`,
    player: () => ({ id: secret, serverId: secret, apiEnvironment: 'local' }),
    onAccountId() {},
    store: { get: () => null, set() {} },
    isPhone: false,
  });
  await engine.login();
  const progress = new Map<string, Parameters<ReadingPlayer['saveStoryProgress']>[0]>();
  const completed = new Set<string>();
  const partners = {
    engine,
    store: new LocalStore(memoryStorage()),
    server: {
      engineImage: `${address}/images`,
      choiceMemory_getPlaythrough: vi.fn(async () => ({})),
      choiceMemory_getLastFinishedPlaythroughOfPreviousEpisode: vi.fn(async () => ({})),
    },
    catalogue: {
      getStoryInfo: id => book.chapters.find(chapter => chapter.id === id),
      getStoryData: id => book.contents.get(id),
      getStoryCharacters: () => book.characters,
      getEpisodeList: async () => ({ episodes: book.chapters }),
      isEpisodeComplete: id => completed.has(id),
    },
    player: () => ({
      getUserData: () => ({ name: 'Mina', pronouns: 'she' }),
      hasStoryProgress: () => progress.size > 0,
      getStoryProgress: id => progress.get(id) ?? null,
      saveStoryProgress: record => void progress.set(record.episodeId, record),
    }),
    flags: { get: vi.fn(async () => undefined) },
    getConfiguration: () => null,
    analytics: { logEvent: vi.fn() },
    leaveWithNotice: vi.fn(),
    followReader: vi.fn(),
  } satisfies MemoryPartners;
  return { book, partners, progress, open: () => new ChoiceMemoryManager(partners) };
}
