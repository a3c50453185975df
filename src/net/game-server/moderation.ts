/*
 * Sends reports, blocks and chat, stream and comment bans to the game server. Reports and blocks
 * first log an analytics event and then post, so the event records the attempt even when the
 * server refuses it. Bans log nothing and share one body builder, which adds the admin key. The
 * methods return the promise of the post and catch nothing.
 */
import type { GameServerConnection } from './connection';

/**
 * What a report needs of a message; its author may stand under either of the two id fields.
 */
interface PostedMessage {
  message: string;
  player_id?: string;
  userId?: string;
}

/** Reports, blocks and bans. */
export function moderation(server: GameServerConnection) {
  const { logEvent, player } = server.options;
  // Sends the wanted state itself, so repeating a call with the same `value` asks for the same
  // state again. A missing key goes as null, because JSON would drop an undefined field.
  const ban = (profilePlayerId: string, value: boolean) => ({
    profilePlayerId,
    value,
    adminKey: player().adminKey ?? null,
  });

  return {
    // `posterId` goes only into the log. The server gets the author from the message, and `||`
    // lets an empty `player_id` fall through: '' with `userId` 'u7' reports 'u7'.
    reportStoryComment(commentId: number, { message, player_id, userId }: PostedMessage, posterId: string) {
      logEvent('user_reported_comment', { comment_id: commentId, comment_by_user: posterId });
      return server.post('/reportStoryComment', { message, commentId, reportedUser: player_id || userId });
    },
    reportStoryReply(replyId: number, { message, player_id, userId }: PostedMessage, posterId: string) {
      logEvent('user_reported_reply', { reply_id: replyId, reply_by_user: posterId });
      return server.post('/reportStoryReply', { message, replyId, reportedUser: player_id || userId });
    },
    // Either id may be null and is sent as such. `data` goes to the server but not into the log.
    reportUser(
      playerId: string | null,
      creatorId: number | null,
      location: string,
      data: Record<string, unknown>,
    ) {
      logEvent('user_reported', { player_reported_id: playerId, creator_reported_id: creatorId, location });
      return server.post('/reportUser', {
        reportedPlayerId: playerId,
        reportedCreatorId: creatorId,
        location,
        data,
      });
    },
    blockUser(
      playerId: string | null,
      creatorId: number | null,
      location: string,
      data: Record<string, unknown>,
    ) {
      logEvent('user_blocked', { player_blocked_id: playerId, creator_blocked_id: creatorId, location });
      return server.post('/blockUser', {
        blockedPlayerId: playerId,
        blockedCreatorId: creatorId,
        location,
        data,
      });
    },
    unblockUser(playerId: string | null, creatorId: number | null, location: string) {
      // Uses the same field names as `user_blocked`, so the two events can be matched by id.
      logEvent('user_unblocked', { player_blocked_id: playerId, creator_blocked_id: creatorId, location });
      return server.post('/unblockUser', {
        blockedPlayerId: playerId,
        blockedCreatorId: creatorId,
        location,
      });
    },
    toggleGlobalGroupChatBan: (playerId: string, value: boolean) =>
      server.post('/toggleGlobalGroupChatBan', ban(playerId, value)),
    toggleGlobalStreamsBan: (playerId: string, value: boolean) =>
      server.post('/toggleGlobalStreamsBan', ban(playerId, value)),
    toggleGlobalCommentsBan: (playerId: string, value: boolean) =>
      server.post('/toggleGlobalCommentsBan', ban(playerId, value)),
  };
}
