import type { ProfilesApi } from '../../contracts/game-server/profiles';
import type { LiveApi } from '../../contracts/live/live-api';
import { callerOf, playerOf } from '../game-server/players';
import { chatRoleOf } from '../game-server/rights';
import { checked, count, id, text } from '../plumbing/checks';
import { type Call, type Handlers, Refusal } from '../plumbing/framework';
import { table } from '../plumbing/state';
import type { ServiceTools } from '../tools';
import { episodeNumbered, erase, hide, messageWithId } from './messages';

const REPORTERS_TO_HIDE = 3;

/** By "{player} {subject}". */
const reportsOf = table<{ subject: string; reason?: string; time: number }>('reports', {
  indexes: [['subject']],
});

/** False when this player has reported the subject before. */
function report(call: Call, subject: string, reason?: string) {
  const { state } = call;
  const key = `${playerOf(call).playerId} ${subject}`;
  if (reportsOf(state).has(key)) return false;
  reportsOf(state).set(key, { subject, reason, time: state.now() });
  return true;
}

function reportMessage(call: Call, kind: 'comment' | 'reply', messageId: number) {
  const { account } = callerOf(call);
  const message = messageWithId(call.state, messageId, kind);
  const subject = `message ${messageId}`;
  report(call, subject);
  const isAuthor = account.authorId === episodeNumbered(call.state, message.storyId).book.record.author.id;
  // Invented players are cheap, so readers' reports alone erase nothing.
  if (isAuthor || chatRoleOf(account)) erase(message);
  else if (
    !message.deleted &&
    !message.isReviewed &&
    reportsOf(call.state).count({ subject }) >= REPORTERS_TO_HIDE
  )
    hide(message);
  return { softDelete: message.deleted };
}

export const commentReports = {
  '/reportStoryComment': checked({ commentId: count }, call =>
    reportMessage(call, 'comment', call.body.commentId),
  ),
  '/reportStoryReply': checked({ replyId: count }, call => reportMessage(call, 'reply', call.body.replyId)),
} satisfies Handlers<ProfilesApi>;

/** A report names a room that runs, and a message that stands in its chat. */
export function streamReports({ rooms, chat }: ServiceTools) {
  function roomOf(call: Call<{ multiplayerId: number }>) {
    playerOf(call);
    const room = rooms.get(call.body.multiplayerId);
    if (!room) throw new Refusal(404, { message: 'There is no such stream' });
    return room;
  }
  return {
    '/reportLivestream': checked({ multiplayerId: count, reason: text() }, call => ({
      success: report(call, `stream ${roomOf(call).id}`, call.body.reason),
      typeName: 'Livestream',
    })),
    '/reportLivestreamMessage': checked({ multiplayerId: count, messageId: id, reason: text() }, call => {
      const { messageId, reason } = call.body;
      if (!chat.channelOfRoom(roomOf(call)).lines.some(line => line.id === messageId)) {
        throw new Refusal(404, { message: 'There is no such message' });
      }
      return { success: report(call, `chat message ${messageId}`, reason), typeName: 'Message' };
    }),
  } satisfies Handlers<LiveApi>;
}
