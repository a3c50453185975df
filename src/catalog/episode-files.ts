import type {
  BookId,
  EpisodeContent,
  EpisodeId,
  EpisodeSetting,
  StoryBranch,
  StoryCharacters,
} from '../../contracts/story-content';
import { assetsEnvironment, backgroundAssetsUrl } from '../config/environments';
import { FetchFailure } from '../core/web/fetch-json';
import type { AnyEpisodeId, Episodes } from './episodes';
import type { CatalogueRequests, Revision } from './requests/catalogue-requests';

export interface EpisodeFilesPartners {
  requests: Pick<CatalogueRequests, 'getCharacters' | 'getCharactersForVersion' | 'loadEpisodeFile'>;
  episodes: Pick<Episodes, 'findEpisodeId' | 'getStoryInfo'>;
}

/** The address of a scene's picture. */
export const getBackground = (alias: string) =>
  `${backgroundAssetsUrl}/${assetsEnvironment}/backgrounds/${alias}.jpg`;

export const isBranchWithEndingStep = (branch: Partial<StoryBranch> | undefined) =>
  branch?.steps?.some(({ type }) => type === 'Ending') ?? false;

/** The branches that begin with a choice, by name; each record is told its name. */
export function getObjectOfAllBranchesWithChoicesByStory(
  episode: Pick<EpisodeContent, 'branches' | 'choice_indices'>,
): Record<string, StoryBranch & { branchName: string }> {
  return Object.fromEntries(
    episode.choice_indices.flatMap(branchName => {
      const branch = episode.branches[branchName];
      return branch ? [[branchName, Object.assign(branch, { branchName })]] : [];
    }),
  );
}

/**
 * What an episode is made of. One revision of one episode is kept in memory, and all readers share the record:
 * ask again after every wait, since another may have taken its place, and change only copies.
 */
export class EpisodeFiles {
  private active: { id: EpisodeId; revision: Revision; content: Promise<EpisodeContent> } | undefined;

  constructor(private readonly partners: EpisodeFilesPartners) {}

  /** The episode in memory, or on its way there. */
  get activeStoryId(): EpisodeId | undefined {
    return this.active?.id;
  }

  /** Without a revision the current one; the revision 3 is not "3". Throws when it can't be had. */
  async getStoryData(id: AnyEpisodeId, revision?: Revision): Promise<EpisodeContent> {
    const episodeId = await this.partners.episodes.findEpisodeId(id);
    if (!episodeId) throw new Error(`No episode has the number ${id}.`);
    const { active } = this;
    if (active?.id === episodeId) {
      if ((active.revision ?? null) === (revision ?? null)) return active.content;
      // The current file says which revision it is.
      const current = (active.revision ?? null) === null && (await active.content.catch(() => undefined));
      if (current && current.setting.revision === revision) return current;
    }
    return this.loadStoryData(episodeId, revision);
  }

  /** Loads the episode's file anew and keeps it in place of the one in memory. */
  async loadStoryData(episodeId: EpisodeId, revision?: Revision): Promise<EpisodeContent> {
    const loading = { id: episodeId, revision, content: this.load(episodeId, revision) };
    this.active = loading;
    try {
      return await loading.content;
    } catch (error) {
      if (this.active === loading) this.active = undefined;
      throw error;
    }
  }

  /** The next reader loads the file anew. */
  forget() {
    this.active = undefined;
  }

  /** Of whichever revision is in memory. An alias that nobody knows any more has no record. */
  async getStoryCharacters(id: AnyEpisodeId): Promise<StoryCharacters> {
    const episodeId = await this.partners.episodes.findEpisodeId(id);
    const { active } = this;
    const isActive = active && active.id === episodeId;
    return (await (isActive ? active.content : this.getStoryData(id))).characters as StoryCharacters;
  }

  async getStorySettings(id: AnyEpisodeId, revision?: Revision): Promise<EpisodeSetting | null> {
    const episode = await this.getStoryData(id, revision).catch(() => null);
    return episode?.setting ?? null;
  }

  /** Whether a place saved in that branch still fits the revision. */
  async hasBranch(branchName: string, id: AnyEpisodeId, revision?: Revision): Promise<boolean> {
    return Object.hasOwn((await this.getStoryData(id, revision)).branches, branchName);
  }

  /** The question of a choice branch, from the current revision, which then is the one in memory. */
  async getPromptForChoice(id: AnyEpisodeId, branchName: string): Promise<string> {
    const { branches } = await this.getStoryData(id);
    return branches[branchName]?.steps[0]?.text ?? '';
  }

  private async load(episodeId: EpisodeId, revision: Revision): Promise<EpisodeContent> {
    const { requests } = this.partners;
    const [episode, latest] = await Promise.all([
      requests.loadEpisodeFile(episodeId, revision),
      this.loadBookCharacters(episodeId),
    ]);
    const aliases = Object.keys(episode.characters);
    // A character may have been deleted or renamed since the revision was published.
    const published = aliases.every(alias => latest[alias])
      ? {}
      : await requests.getCharactersForVersion(episodeId, revision).catch((error): StoryCharacters => {
          // The file stays in memory: the whole episode would play without names and faces.
          const isRefused = error instanceof FetchFailure && error.status >= 400 && error.status < 500;
          if (!isRefused && Object.keys(latest).length === 0) throw error;
          return {};
        });
    episode.characters = Object.fromEntries(aliases.map(alias => [alias, latest[alias] ?? published[alias]]));
    return episode;
  }

  /** A book's characters by alias; none when they can't be fetched. */
  getBookCharacters(bookId: BookId): Promise<StoryCharacters> {
    return this.partners.requests.getCharacters(bookId).catch(() => ({}));
  }

  private async loadBookCharacters(episodeId: EpisodeId): Promise<StoryCharacters> {
    const metadata = await this.partners.episodes.getStoryInfo(episodeId);
    if (!metadata) throw new Error(`The episode ${episodeId} is not known.`);
    return this.getBookCharacters(metadata.bookId);
  }
}
