import type { BookId, EpisodeId, EpisodeListEntry, EpisodeNumber } from '../../contracts/story-content';
import { reportError } from '../app/report-error';
import { isUUID } from '../core/data/is-uuid';
import { log } from '../core/log';
import { shareRunning } from '../core/timing/share-running';
import type { ServerGateway } from '../net/server-gateway';
import type { StoryLookup } from '../net/story-lookup';
import { sortEpisodesByChapters } from './books/book-episodes';
import {
  type BookMetadata,
  bookOfStoryInfo,
  type EpisodeMetadata,
  episodeToStoryInfoObject,
} from './episode-metadata';
import type { CatalogueRequests } from './requests/catalogue-requests';
import { cleanAvatarConfig } from './requests/clean-avatar-config';

/** An episode's id, or the number by which older records know it. */
export type AnyEpisodeId = EpisodeId | EpisodeNumber;

/** One variant of each chapter: for this player, and in the same places for everybody in a live room. */
export interface ChosenEpisodes {
  episodes: EpisodeListEntry[];
  episodesControl: EpisodeListEntry[];
}

export interface EpisodesPartners {
  requests: Pick<CatalogueRequests, 'getEpisodeInfo' | 'getPublishedEpisodes' | 'getStoryInfo' | 'imageHost'>;
  lookup: Pick<StoryLookup, 'episodeStoryMapping' | 'find' | 'refresh' | 'storyIdToEpisodeId'>;
  server: Pick<ServerGateway, 'getDataForStory'>;
  /** Picks the variants of the player's A/B tests and the control variants. */
  chooseEpisodes(episodes: EpisodeListEntry[]): Promise<{
    finalEpisodesList: EpisodeListEntry[];
    episodesWithControlGroup: EpisodeListEntry[];
  }>;
  /** Whether a live room is playing its story: it plays the control variants. */
  isPlayingLive(): boolean;
  /** When the player completed the episode, in milliseconds; 0 for never. */
  completionTime(episodeId: EpisodeId): number;
}

function readCharacter({ character }: EpisodeListEntry) {
  if (!character) return;
  if (character.properties) cleanAvatarConfig(character.properties);
  if (character.name?.toLowerCase() === '<playername>') character.isPlayer = true;
}

/** Every episode that the app has heard of, by its id. Look-ups are cheap, and nothing is forgotten. */
export class Episodes {
  private readonly books = new Map<BookId, BookMetadata>();
  private readonly storiesById = new Map<EpisodeId, EpisodeMetadata>();
  private readonly storiesControlGroupById = new Map<EpisodeId, EpisodeMetadata>();
  private readonly hydrateOnce = shareRunning((episodeId: EpisodeId) =>
    this.hydrate(episodeId).catch(error =>
      log.warn(`[CATALOGUE] The episode ${episodeId} can't be had now.`, error),
    ),
  );

  constructor(private readonly partners: EpisodesPartners) {}

  /** The books whose episodes are known. */
  get story_info(): BookMetadata[] {
    return [...this.books.values()];
  }

  /** What is known of an episode now. Its id is in lower case. */
  getFromStoriesById(episodeId: EpisodeId, isNoTesting = false): EpisodeMetadata | undefined {
    const isControl = isNoTesting || this.partners.isPlayingLive();
    return (isControl ? this.storiesControlGroupById : this.storiesById).get(episodeId);
  }

  setInStoriesById(episodeId: EpisodeId, metadata: EpisodeMetadata, control = metadata) {
    this.storiesById.set(episodeId, metadata);
    this.storiesControlGroupById.set(episodeId, control);
  }

  /** Sets a field on the player's and on the control copy. */
  updateStoriesByIdParameter<Field extends keyof EpisodeMetadata>(
    episodeId: EpisodeId,
    field: Field,
    value: EpisodeMetadata[Field],
  ) {
    for (const copies of [this.storiesById, this.storiesControlGroupById]) {
      const copy = copies.get(episodeId);
      if (copy) copy[field] = value;
    }
  }

  /** The episode by its new or old id, with its whole book when it is unknown. Nothing when it can't be had. */
  async getStoryInfo(id: AnyEpisodeId, isNoTesting = false): Promise<EpisodeMetadata | undefined> {
    const episodeId = await this.findEpisodeId(id);
    if (!episodeId) return undefined;
    if (!this.storiesById.has(episodeId)) await this.hydrateOnce(episodeId);
    this.completeHomeIcon(episodeId);
    return this.getFromStoriesById(episodeId, isNoTesting);
  }

  /** The book's title and the episode's place in it, from 1; 0 when its book doesn't list it. */
  async getChapterTitleFromId(id: AnyEpisodeId): Promise<[title: string | undefined, chapter: number]> {
    const episode = await this.getStoryInfo(id);
    if (episode) {
      const { bookTitle, chapters } = episode.book;
      return [bookTitle, chapters.findIndex(chapter => chapter.id === episode.id) + 1];
    }
    const entry = await this.partners.lookup.find(id);
    return [entry?.fullName, entry?.chapter ?? 0];
  }

  isEpisodeComplete(episodeId: EpisodeId) {
    return this.partners.completionTime(episodeId) > 0;
  }

  /** One variant a chapter, in the order of chapters. */
  async choose(published: EpisodeListEntry[]): Promise<ChosenEpisodes> {
    published.forEach(readCharacter);
    const { finalEpisodesList, episodesWithControlGroup } = await this.partners.chooseEpisodes(published);
    const episodes = [...finalEpisodesList].sort(sortEpisodesByChapters);
    const controls = new Map(episodesWithControlGroup.map(entry => [entry.chapter, entry]));
    return { episodes, episodesControl: episodes.map(entry => controls.get(entry.chapter) ?? entry) };
  }

  /** Enters a book with all its episodes; what was known of them gives way. */
  register(bookId: BookId, book: BookMetadata, { episodes, episodesControl }: ChosenEpisodes) {
    const describe = (entry: EpisodeListEntry, index: number) =>
      episodeToStoryInfoObject(entry, book, index + 1);
    book.chapters = episodes.map(describe);
    book.chaptersControlGroup = episodesControl.map(describe);
    book.chapters.forEach((chapter, index) => {
      this.setInStoriesById(chapter.id.toLowerCase(), chapter, book.chaptersControlGroup[index]);
    });
    this.books.set(bookId.toLowerCase(), book);
  }

  /** The new form of an id. */
  async findEpisodeId(id: AnyEpisodeId): Promise<EpisodeId | undefined> {
    if (isUUID(id)) return id.toLowerCase();
    // It may have been released while the app ran.
    if (!this.getEpisodeId(id)) await this.partners.lookup.refresh();
    return this.getEpisodeId(id);
  }

  /** The id of an episode by its number, as far as it is known now. */
  getEpisodeId(episodeNumber: EpisodeNumber | string): EpisodeId | undefined {
    return this.partners.lookup.storyIdToEpisodeId.get(String(episodeNumber).toLowerCase());
  }

  /** The number by which comments and live rooms know an episode, from its id or from that number as text. */
  async findEpisodeNumber(id: AnyEpisodeId): Promise<EpisodeNumber | undefined> {
    if (!isUUID(id)) return Number(id) || undefined;
    const episodeId = id.toLowerCase();
    const known = this.getFromStoriesById(episodeId);
    if (known?.storyId) return Number(known.storyId);
    const { lookup } = this.partners;
    const find = () =>
      Number([...lookup.storyIdToEpisodeId].find(([, episode]) => episode === episodeId)?.[0]) || undefined;
    const episodeNumber = find() ?? (known ? await this.askNumber(known) : await lookup.refresh().then(find));
    if (episodeNumber) this.updateStoriesByIdParameter(episodeId, 'storyId', episodeNumber);
    return episodeNumber;
  }

  private async askNumber({ id, bookId }: EpisodeMetadata): Promise<EpisodeNumber | undefined> {
    try {
      return (await this.partners.server.getDataForStory(bookId, id))[0]?.storyId;
    } catch (error) {
      reportError(`Failed to getIntegerId for ${id}`, error);
    }
  }

  private async hydrate(episodeId: EpisodeId) {
    const { requests, lookup } = this.partners;
    const { story } = await requests.getEpisodeInfo(episodeId);
    const [info, published] = await Promise.all([
      requests.getStoryInfo(story),
      requests.getPublishedEpisodes(story),
    ]);
    const chosen = await this.choose(published);
    this.register(story, bookOfStoryInfo(info), chosen);
    for (const { id } of chosen.episodes) {
      lookup.episodeStoryMapping.set(id.toLowerCase(), story.toLowerCase());
    }
  }

  private completeHomeIcon(episodeId: EpisodeId) {
    const { imageHost } = this.partners.requests;
    const path = this.storiesById.get(episodeId)?.homeIcon;
    if (path && !path.includes(imageHost)) {
      this.updateStoriesByIdParameter(episodeId, 'homeIcon', imageHost + path);
    }
  }
}
