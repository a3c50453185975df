/*
 * Draws reaction buttons from one fixed table, either for the reactions a message already has or
 * for the whole table as a picker. Counts and the pressed state are worked out from the message at
 * each render, and a tap hands the change to `toggleReaction` without waiting for it.
 */
import type { ChatMessage, ReactionType } from '../../../contracts/hosted-chat';
import { CHAT_ASSETS } from '../api/chat-api';
import { hasReacted, toggleReaction } from '../client/message-actions';
import { useSession } from '../hooks/contexts';

/**
 * The order here is the picker's order. The last entry is the image's alternative text.
 */
const REACTIONS: [ReactionType, name: string, file: string, text: string][] = [
  ['love', ':sparkling_heart:', 'sparkling-heart.gif', 'H'],
  ['like', ':100:', '100.gif', '100'],
  ['wow', ':tada:', 'joy.gif', 'J'],
  ['wave', ':wave:', 'wave.gif', 'W'],
  ['haha', ':joy:', 'laugh.gif', 'L'],
  ['fire', ':fire:', 'fire.gif', 'F'],
];

/** The reactions that a message has, as pills with counts; or all six to pick from. A tap toggles the user's own. */
export function Reactions({ message, isPicker = false }: { message: ChatMessage; isPicker?: boolean }) {
  const session = useSession();
  const countOf = (type: ReactionType) => message.reactions?.[type]?.length ?? 0;
  // `filter` makes a new array, so `reverse` leaves the shared table as it is. With "love" and
  // "fire" present, "fire" comes first.
  const shown = isPicker ? REACTIONS : REACTIONS.filter(([type]) => countOf(type) > 0).reverse();
  if (shown.length === 0) return null;
  return (
    <div className={isPicker ? 'chat-reaction-picker' : 'chat-reactions'}>
      {shown.map(([type, name, file, text]) => (
        <button
          key={type}
          type="button"
          aria-label={isPicker ? name : `${name} ${countOf(type)}`}
          aria-pressed={hasReacted(session, message, type)}
          onClick={() => void toggleReaction(session, message, type)}
        >
          <img src={`${CHAT_ASSETS}/emoji/${file}`} alt={text} draggable={false} />
          {!isPicker && countOf(type)}
        </button>
      ))}
    </div>
  );
}
