/** What a console line is about; each level has its own colour. */
export const LogFlow = { INFO: 'info', WARN: 'warn', ERROR: 'error', FLOW: 'flow' } as const;
type Level = (typeof LogFlow)[keyof typeof LogFlow];

const LOOK: Record<Level, { write: 'log' | 'warn' | 'error'; colour: string }> = {
  info: { write: 'log', colour: 'grey' },
  warn: { write: 'warn', colour: 'yellow' },
  error: { write: 'error', colour: 'red' },
  flow: { write: 'log', colour: 'cadetblue' },
};

/** Texts make up the line; records and errors follow it, so that the console can unfold them. */
const line =
  (level: Level) =>
  (...parts: unknown[]) => {
    const { write, colour } = LOOK[level];
    const message = parts.filter(part => typeof part !== 'object').join(', ');
    const records = parts.filter(part => typeof part === 'object');
    console[write]('%c%s', `color: ${colour}`, ` [${level.toUpperCase()}][CLIENT] ${message}  `, ...records);
  };

/** Levelled console lines. Callers begin with a tag of their own, such as "[Lobby]". */
export const log = {
  info: line(LogFlow.INFO),
  warn: line(LogFlow.WARN),
  error: line(LogFlow.ERROR),
  flow: line(LogFlow.FLOW),
};

/** Silences the console when the device asks for it; errors stay. */
export function applyNoConsole(storage: Pick<Storage, 'getItem'>) {
  if (storage.getItem('NO_CONSOLE') !== '1') return;
  for (const name of ['log', 'info', 'debug', 'warn'] as const) console[name] = () => {};
}
