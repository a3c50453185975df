interface Counters {
  stories?: number;
  decisions?: number;
}

interface PlayerCopy {
  name?: string;
  pronouns?: string;
  history?: Counters;
  tutorials?: Record<string, unknown>;
}

/** The families of the player's data that tell which copy is newer. */
export interface ServerCopy {
  user?: PlayerCopy | null;
  playerLevel?: { playerXp?: number; playerLevel?: number } | null;
  purchases?: Record<string, unknown> | null;
  ftueChapters?: unknown[] | null;
}

const isAhead = (server: number | undefined, own: number | undefined) =>
  Boolean(server) && server! > (own ?? 0);
/** What was changed on another phone: this one would send its own again with the next story that is left. */
const isChanged = (server: string | undefined, own: string | undefined) => Boolean(server) && server !== own;
const count = (record: object | null | undefined) => Object.values(record ?? {}).filter(Boolean).length;

/** Whether the server knows something of the player that this device has lost or never had. */
export function isBehindServer(server: ServerCopy, own: ServerCopy): boolean {
  const { user, playerLevel, purchases, ftueChapters } = server;
  return (
    Boolean(ftueChapters && (!own.ftueChapters || ftueChapters.length > own.ftueChapters.length)) ||
    isAhead(playerLevel?.playerXp, own.playerLevel?.playerXp) ||
    isAhead(playerLevel?.playerLevel, own.playerLevel?.playerLevel) ||
    Object.keys(purchases ?? {}).length > Object.keys(own.purchases ?? {}).length ||
    isChanged(user?.name, own.user?.name) ||
    isChanged(user?.pronouns, own.user?.pronouns) ||
    isAhead(user?.history?.stories, own.user?.history?.stories) ||
    isAhead(user?.history?.decisions, own.user?.history?.decisions) ||
    count(user?.tutorials) > count(own.user?.tutorials)
  );
}
