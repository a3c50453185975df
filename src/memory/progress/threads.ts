import type { EngineThread } from '../../../contracts/engine/threads';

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

/** The engine's record of a thread with the kind that it was fetched for. */
export interface Thread extends EngineThread {
  threadDefinition: ThreadDefinition;
  /** The fetch has created it. */
  isNew?: boolean;
}
