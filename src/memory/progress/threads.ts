import type { EngineThread } from '../../../contracts/engine/threads';
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import type { LoadableSavePoint, ReplayPoint, SavePoint } from './save-point';

/** A kind of thread: a separate path of progress through a book. */
export class ThreadDefinition {
  constructor(
    /** The engine's `mode` of such a thread. */
    readonly id: number,
    /** Kinds with one name share their progress in memory. */
    readonly name: string,
    /** For developers. */
    readonly description: string,
    /** Whether the reader may go back to an earlier place. */
    readonly canReset: boolean,
  ) {}

  get isMain() {
    return this.id === 0;
  }

  get isMultiplayer() {
    return this.name === 'Multiplayer';
  }

  valueOf() {
    return this.id;
  }
}

/** The only definitions there are; compare them by identity. */
export const AvailableThreads = {
  Main: new ThreadDefinition(0, 'Main', "The reader's official progress, kept by the engine.", true),
  FunMode: new ThreadDefinition(1, 'FunMode', 'Starts from the furthest progress and saves nothing.', true),
  MultiplayerHost: new ThreadDefinition(2, 'Multiplayer', 'The host while a live session plays.', false),
  MultiplayerAudience: new ThreadDefinition(
    3,
    'Multiplayer',
    "Follows the host's place in the story.",
    false,
  ),
  Multiplayer: new ThreadDefinition(4, 'Multiplayer', 'A live session, host and audience alike.', false),
} as const;

/** The thread or its place can't be had, so no story can start. */
export class ProgressUnavailable extends Error {}

/**
 * A reader's way through a book, which knows where its save points are kept. Rooms are sent threads as JSON: what
 * a thread needs to do its work stays in "#" fields, which JSON leaves out.
 */
export abstract class Thread implements EngineThread {
  readonly id: number;
  readonly mode: number;
  readonly bookId: BookId;
  readonly currentEpisodeId: EpisodeId | null;
  readonly status: number;

  constructor(
    { id, mode, bookId, currentEpisodeId, status }: EngineThread,
    readonly threadDefinition: ThreadDefinition,
    /** It was created a moment ago. */
    readonly isNew?: true,
  ) {
    this.id = id;
    this.mode = mode;
    this.bookId = bookId;
    this.currentEpisodeId = currentEpisodeId;
    this.status = status;
  }

  /** From where the episode is to be played now. */
  abstract findPlace(episodeId: EpisodeId): Promise<LoadableSavePoint>;
  /** Resolves when the place is kept, or after ten seconds. As a save point it is listed too. */
  abstract save(place: SavePoint, isSavePoint?: boolean): Promise<void>;
  /** The listed save points of one episode. */
  abstract getSavePoints(episodeId: EpisodeId): Promise<ReplayPoint[]>;
  /** The episode starts from its beginning. Like `resetTo`, it throws when nothing was changed. */
  abstract resetToEpisode(episodeId: EpisodeId): Promise<void>;
  /** Whatever came after the point leaves the thread. */
  abstract resetTo(point: ReplayPoint): Promise<void>;

  /** Looks whether the thread was moved elsewhere since its place was asked for; a story that shows it follows. */
  async confirmPlace(): Promise<void> {}
}
