import type { LinkData } from '../../../contracts/links';
import { INVITE_TYPE } from '../../config/enumerations';
import { app } from '../registry';

/** A link's field as text; nothing when it is missing, empty or neither text nor number. */
export const textOf = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value) || undefined : undefined;

const unlessNull = (value: unknown) => (value === 'null' ? null : textOf(value));

function shareTypeOf(data: LinkData): string {
  const named = textOf(data.share_type);
  if (named) return named;
  if (textOf(data.multiplayerId)) return INVITE_TYPE.Multiplayer;
  if (data.isPrompt && data.isPrompt !== 'false') return INVITE_TYPE.Prompt;
  // Most links carry a story, so it says the least.
  if (textOf(data.story)) return INVITE_TYPE.Episode;
  if (textOf(data.messageId)) return INVITE_TYPE.ChatMessage;
  return textOf(data.channelId) ? 'chat_channel' : 'app';
}

/** Makes the link the pending one, unless it only leads to the app. Returns its share type. */
export function initBranchData(data: LinkData): string {
  const share_type = shareTypeOf(data);
  if (share_type === 'app') return share_type;
  app.branchRedirectData = {
    share_type,
    episode: textOf(data.episode),
    story: textOf(data.story),
    version: textOf(data.version),
    isPrompt: data.isPrompt,
    multiplayerId: textOf(data.multiplayerId),
    event_id: textOf(data.event_id),
    player_id: textOf(data.player_id),
    shared_player_id: unlessNull(data.shared_player_id),
    shared_creator_id: unlessNull(data.shared_creator_id),
    shared_user_name: unlessNull(data.shared_user_name),
    messageId: textOf(data.messageId),
    channelId: textOf(data.channelId),
  };
  return share_type;
}
