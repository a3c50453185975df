import type { ProfilesApi } from '../../contracts/game-server/profiles';
import type { LiveApi } from '../../contracts/live/live-api';
import { callerOf, playerOf } from '../game-server/players';
import { checked, count, id, text } from '../plumbing/checks';
import type { Call, Handlers } from '../plumbing/framework';
import { table } from '../plumbing/state';
import { episodeNumbered, erase, messageWithId } from './messages';

const REPORTERS_TO_DELETE = 3;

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
  if (isAuthor || reportsOf(call.state).count({ subject }) >= REPORTERS_TO_DELETE) erase(message);
  return { softDelete: message.deleted };
}

export const commentReports = {
  '/reportStoryComment': checked({ commentId: count }, call =>
    reportMessage(call, 'comment', call.body.commentId),
  ),
  '/reportStoryReply': checked({ replyId: count }, call => reportMessage(call, 'reply', call.body.replyId)),
} satisfies Handlers<ProfilesApi>;

export const streamReports = {
  '/reportLivestream': checked({ multiplayerId: count, reason: text() }, call => ({
    success: report(call, `stream ${call.body.multiplayerId}`, call.body.reason),
    typeName: 'Livestream',
  })),
  '/reportLivestreamMessage': checked({ messageId: id, reason: text() }, call => ({
    success: report(call, `chat message ${call.body.messageId}`, call.body.reason),
    typeName: 'Message',
  })),
} satisfies Handlers<LiveApi>;
