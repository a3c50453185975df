/*
 * Joins a player's data from a device with the copy on the server, without changing either. The
 * dump is laid over the stored data first; then the keys with a rule of their own are worked out
 * again from both sides.
 */
import type {
  GameData,
  PlayerHistoryCounters,
  ServerPlayerRecord,
  Times,
} from '../../contracts/game-server/player-data';

type Data = Partial<GameData<ServerPlayerRecord>>;

/**
 * Keeps the keys of both maps and asks choose only about those in both.
 */
const united = <Value>(
  own: Record<string, Value> | null | undefined,
  added: Record<string, Value> | null | undefined,
  choose: (own: Value, added: Value) => Value,
) => {
  const result = { ...own };
  for (const [key, value] of Object.entries(added ?? {})) {
    // Looks at own keys only, so a key such as 'constructor' is not taken for one already there,
    // and a stored 0 still counts.
    result[key] = Object.hasOwn(result, key) ? choose(result[key] as Value, value) : value;
  }
  return result;
};

const larger = (one = 0, other = 0) => Math.max(one, other);
const latest = <Value>(_: Value, added: Value) => added;
/** 0 stands for "not yet". */
const first = (one: number, other: number) => (one && other ? Math.min(one, other) : one || other);

function mergeUser(own: ServerPlayerRecord | null | undefined, added: ServerPlayerRecord) {
  if (!own) return added;
  const counters = united<number>(
    own.history as unknown as Times,
    added.history as unknown as Times,
    larger,
  ) as unknown as PlayerHistoryCounters;
  const tutorials = united(own.tutorials, added.tutorials, (one, other) => one || other);
  // A new install knows only defaults.
  return { ...added, ...own, history: counters, tutorials };
}

/** A device's dump joined with the server's copy: maps unite, larger counters win, null says nothing. */
export function mergeGameData(own: Data, dump: Data): Data {
  const known = Object.fromEntries(Object.entries(dump).filter(([, value]) => value !== null)) as Data;
  // Keys without a rule below, lockoutTimers for one, are replaced whole by the dump's value.
  const merged: Data = { ...own, ...known };
  if (known.purchases) merged.purchases = united(own.purchases, known.purchases, latest);
  if (known.playThroughs) merged.playThroughs = united(own.playThroughs, known.playThroughs, larger);
  // The earlier time wins: 300 and 500 give 300, but 0 and 500 give 500.
  if (known.times) merged.times = united(own.times, known.times, first);
  if (known.lastSeen) merged.lastSeen = united(own.lastSeen, known.lastSeen, larger);
  if (known.storyProgress) {
    merged.storyProgress = united(own.storyProgress, known.storyProgress, (one, other) => ({
      ...one,
      ...other,
    }));
  }
  if (known.storyRewardable)
    merged.storyRewardable = united(own.storyRewardable, known.storyRewardable, latest);
  if (known.user) merged.user = mergeUser(own.user, known.user);
  // Level and experience move together: 120 stored against 80 sent keeps the stored object, and a
  // tie keeps what was laid over it.
  if ((own.playerLevel?.playerXp ?? 0) > (known.playerLevel?.playerXp ?? 0)) {
    merged.playerLevel = own.playerLevel;
  }
  for (const key of ['compatible', 'lastMailId', 'lastReplyId'] as const) {
    // Set even if neither side has the key, then to 0.
    merged[key] = larger(own[key], known[key]);
  }
  return merged;
}
