/*
 * Shows one of the player's own texts that others have liked, with the likers below it. The
 * activity item is turned into markup once and into a comment record once; the record is what the
 * comment panel gets and what deletions are compared with. showLikes ties its listeners to the
 * view's scope and hands back the function that opens the thread, so the header's button and a tap
 * on the text take the same way.
 */
import type { LikeActivity } from '../../../../contracts/game-server/inbox';
import { app } from '../../../app/registry';
import { sameId } from '../../../core/data/same-id';
import { createElement, html } from '../../../core/markup';
import { showTimeOrDate } from '../../../core/text/formats';
import { portrait } from '../../../core/ui/framed-picture';
import { icon } from '../../../core/ui/icons';
import { whileLocked } from '../../../core/ui/while-locked';
import { type CommentRecord, DELETED_COMMENT, isSameText } from '../../comments/actions/comment-record';
import { messageCenterManager } from '../../mail/managers';
import { tellFailure } from '../../notices';
import type { View } from '../view';
import { commentOf, openThread } from './open-thread';
import './threads.css';
import '../../../core/ui/person-row.css';

/**
 * Limits the rows only: with 80 likers, 50 are listed, but the score in likedText still counts 80.
 */
const MOST_LIKERS = 50;

function likes({ message, deleted, created_at, users }: LikeActivity) {
  const { id, profilePicUrl, userData } = app.user;
  // The player's own row takes the picture from app.user, not the one that came with the item.
  const likers = users.slice(0, MOST_LIKERS).map(
    ({ playerId, username, avatarUrl }) => html`
      <button type="button" class="person-row liker" data-playerid="${playerId}">
        ${portrait(sameId(playerId, id) ? profilePicUrl : avatarUrl)}<b class="person-row__name" dir="auto">${username}</b>${icon('heart')}
      </button>`,
  );
  return html`
    <div class="message-panel">
      <div class="liked-message">
        <button type="button" data-playerid="${id}" aria-label="Your profile">${portrait(profilePicUrl)}</button>
        <button type="button" class="liked-message__words">
          <b dir="auto">${userData.name}</b> <time>${showTimeOrDate(created_at)}</time>
          <span class="${deleted ? 'is-dimmed' : ''}" dir="auto">${deleted ? DELETED_COMMENT : message}</span>
        </button>
      </div>
      <h3 class="liked-by">Liked by</h3>
      ${likers}
    </div>`;
}

/**
 * Builds the record from the item and the player's own data, as the text is theirs. Only a liked
 * reply gets a replyId. The score is the number of users plus one if the player liked the text
 * too: 3 users and an own like make 4.
 */
const likedText = (item: LikeActivity): CommentRecord => ({
  id: item.commentId,
  ...(item.messageType === 'reply' && { replyId: item.replyId }),
  story_id: item.storyId,
  branch: item.branch,
  message: item.message,
  username: app.user.userData.name,
  player_id: app.user.id,
  avatar_url: app.user.profilePicUrl ?? '',
  timestamp: item.created_at,
  score: item.users.length + (item.liked ? 1 : 0),
  liked: item.liked,
  deleted: item.deleted,
});

/** Shows a liked text and its likers. Returns the way from there to the comment panel. */
export function showLikes({ scope, el }: View, item: LikeActivity) {
  const panel = el.appendChild(createElement(likes(item)));
  const isReply = item.messageType === 'reply';
  /** The panel changes this record, so a second opening shows the star of the first. */
  const comment = likedText(item);

  const toReplyThreadFromLikes = () =>
    whileLocked(panel, async () => {
      // The panel opens on the replies to a comment, so for a liked reply the comment at the head
      // of its chain has to be fetched first. A failure is told only while the view is still
      // there.
      const parentMessage = isReply
        ? commentOf((await messageCenterManager.getReplyChain(item.replyId!)).replyChain)
        : comment;
      await openThread(scope, item, { parentMessage, source: isReply ? 'likes_reply' : 'likes_comment' });
    }).catch(error => scope.isEnded || tellFailure(error));

  scope.listen(window, 'comment_deleted', ({ detail }) => {
    // The event goes to the whole window and may concern another text, which must not dim this
    // one.
    if (!isSameText(detail, comment)) return;
    const text = panel.querySelector('.liked-message__words span')!;
    text.textContent = DELETED_COMMENT;
    text.classList.add('is-dimmed');
  });
  scope.listen(panel, 'click', (event: Event) => {
    const target = event.target as Element;
    const person = target.closest('[data-playerid]');
    // Has to be tested first: the player's portrait lies inside .liked-message, so in the other
    // order a tap on it would open the thread and not the profile.
    if (person) void app.viewPlayerProfile(person);
    else if (target.closest('.liked-message')) void toReplyThreadFromLikes();
  });
  return toReplyThreadFromLikes;
}
