import type { ChatMessage } from '../../../contracts/hosted-chat';
import { hasReacted, toggleReaction } from '../client/message-actions';
import { useChatApi, useSession } from '../hooks/contexts';

const REACTIONS = [
  ['love', ':sparkling_heart:', 'sparkling-heart.gif', 'H'],
  ['like', ':100:', '100.gif', '100'],
  ['wow', ':tada:', 'joy.gif', 'J'],
  ['wave', ':wave:', 'wave.gif', 'W'],
  ['haha', ':joy:', 'laugh.gif', 'L'],
  ['fire', ':fire:', 'fire.gif', 'F'],
] as const;

const customReactionOptions = (base: string) =>
  REACTIONS.map(([type, name, file, text]) => ({
    type,
    name,
    picture: <img src={`${base}/${file}`} alt={text} draggable={false} />,
  }));

/** The reactions that a message has, as pills with counts; or all six to pick from. A tap toggles the user's own. */
export function Reactions({ message, isPicker = false }: { message: ChatMessage; isPicker?: boolean }) {
  const session = useSession();
  const countOf = (type: string) => message.reactions?.[type]?.length ?? 0;
  const all = customReactionOptions(`${useChatApi().assetsPath}/emoji`);
  const shown = isPicker ? all : all.filter(({ type }) => countOf(type) > 0).reverse();
  if (shown.length === 0) return null;
  return (
    <div className={isPicker ? 'chat-reaction-picker' : 'chat-reactions'}>
      {shown.map(({ type, name, picture }) => (
        <button
          key={type}
          type="button"
          aria-label={isPicker ? name : `${name} ${countOf(type)}`}
          aria-pressed={hasReacted(session, message, type)}
          onClick={() => void toggleReaction(session, message, type)}
        >
          {picture}
          {!isPicker && countOf(type)}
        </button>
      ))}
    </div>
  );
}
