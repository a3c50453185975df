import type { Message } from '../client/message-window';

export type GroupStyle = 'top' | 'middle' | 'bottom' | 'single';

/** A message with the separator above it. They are one row, so that an older page leaves every row its key. */
export interface ListRow {
  message: Message;
  separator?: string;
  groupStyle: GroupStyle;
}

interface Surroundings {
  /** The first row can't know whether it begins a day. */
  hasOlder: boolean;
  isUnread(message: Message): boolean;
}

const days = new Intl.DateTimeFormat('en-US', { month: 'long', day: 'numeric' });
/** The rows are made again with every new message, and reading a date is their dearest part. */
const knownDays = new WeakMap<Message, string>();

function dayOf(message: Message) {
  if (!knownDays.has(message)) knownDays.set(message, new Date(message.created_at).toDateString());
  return knownDays.get(message);
}

/** The last message of a list is always "single". */
function handleGroupStyles({ message, separator }: ListRow, previous?: ListRow, next?: ListRow): GroupStyle {
  const author = message.user?.id;
  if (!author || !next) return 'single';
  const continues = !separator && previous?.message.user?.id === author;
  const goesOn = !next.separator && next.message.user?.id === author;
  if (goesOn) return continues ? 'middle' : 'top';
  return continues ? 'bottom' : 'single';
}

/** Puts a separator above each day and above the first unread message, and groups the runs of one author. */
export function listRows(messages: Message[], { hasOlder, isUnread }: Surroundings): ListRow[] {
  const firstUnread = messages.findIndex(isUnread);
  const rows = messages.map((message, index): ListRow => {
    const previous = messages[index - 1];
    const isNew = index === firstUnread && (previous !== undefined || !hasOlder);
    const beginsDay = previous ? dayOf(previous) !== dayOf(message) : !hasOlder;
    const day = isNew || beginsDay ? days.format(new Date(message.created_at)).toUpperCase() : undefined;
    return { message, separator: isNew ? `NEW - ${day}` : day, groupStyle: 'single' };
  });
  for (const [index, row] of rows.entries())
    row.groupStyle = handleGroupStyles(row, rows[index - 1], rows[index + 1]);
  return rows;
}
