/*
 * Draws one row of the activity list from its item alone. Each kind of activity has a function
 * that turns it into the same set of parts, and activityRow lays those out in one frame. Episode
 * titles, release names and the follow button's label aren't known yet, so they are left as empty
 * elements with classes by which they can be found and filled.
 */
import type {
  ActivityItem,
  FollowActivity,
  GroupChatActivity,
  LikeActivity,
  PatronActivity,
  ReleaseActivity,
  ReplyActivity,
} from '../../../../contracts/game-server/inbox';
import { html, type TrustedMarkup } from '../../../core/markup';
import { formatDateToTimeAgo } from '../../../core/text/formats';
import { portrait, smallCover } from '../../../core/ui/framed-picture';
import { icon } from '../../../core/ui/icons';
import { appearanceOf, DELETED_COMMENT } from '../../comments/actions/comment-record';
import { starButton } from '../../comments/actions/star';
import { SOCIAL_ICONS } from '../../icons';
import { isRelease, newEpisodesLine, phraseOf, splitMention } from './activity-rules';

interface Parts {
  picture: TrustedMarkup;
  title: TrustedMarkup;
  /**
   * Without it the row gets no paragraph at all.
   */
  text?: TrustedMarkup | string;
  isDimmed?: boolean;
  /** After the age. */
  stats?: TrustedMarkup;
  side?: TrustedMarkup;
}

const heart = html`<span class="activity__heart">${icon('heart')}</span>`;
/**
 * Stays empty in the markup; the sentence around it is already complete when the title arrives.
 */
const episode = html`<b class="activity__episode"></b>`;

const onePerson = (name: string | undefined, address: string | undefined, mark?: TrustedMarkup) =>
  html`<button type="button" class="activity__picture activity__person" aria-label="Profile of ${name}">${portrait(address)}${mark}</button>`;

function people(item: LikeActivity | FollowActivity | PatronActivity): Parts {
  // Needs at least one user, as the first is read unchecked. With two or more, the picture is a
  // pair of portraits in a plain span, since it stands for no single profile; one user gets a
  // button to the profile.
  const [first, second] = item.users;
  const mark = item.type === 'like' ? heart : undefined;
  const picture = second
    ? html`<span class="activity__picture activity__pair">${portrait(first!.avatarUrl)}${portrait(second.avatarUrl)}${mark}</span>`
    : onePerson(first!.username, first!.avatarUrl, mark);
  const title = html`<b dir="auto">${first!.username}</b> ${phraseOf(item)}`;
  // Follows and patrons stop here: they have no comment, episode or cover, and their side holds
  // the follow button.
  if (item.type !== 'like') {
    return {
      picture,
      title,
      side: html`<button type="button" class="button button--small activity__follow"></button>`,
    };
  }
  // A deleted comment shows the stock text in place of its message, and dimmed.
  const text = item.deleted ? DELETED_COMMENT : item.message;
  return {
    picture,
    title: html`${title} ${episode}`,
    text,
    isDimmed: Boolean(item.deleted),
    side: smallCover(),
  };
}

/**
 * A replyCount of 0 prints as nothing, so the comment icon stands alone until there is a reply.
 */
function reply(item: ReplyActivity): Parts {
  const { username, text, picture, isDimmed } = appearanceOf(item, address => address ?? '');
  return {
    picture: onePerson(username, picture),
    title: html`<b dir="auto">${username}</b> replied to your comment on ${episode}`,
    text,
    isDimmed,
    stats: html`
      <span class="comment__reply">${SOCIAL_ICONS.comment}${item.replyCount || ''}</span>${starButton()}
      <button type="button" class="comment__menu" aria-label="More">${icon('more')}</button>`,
    side: smallCover(),
  };
}

function groupChat(item: GroupChatActivity): Parts {
  // The extra data may be absent. The empty object then leaves user and channel undefined instead
  // of throwing, and the names stay blank.
  const { user, channel } = item.extra ?? {};
  // Split so that the mention alone is highlighted. Without one, no mark element is made and the
  // rest is the whole text.
  const [mention, rest] = splitMention(item);
  return {
    picture: onePerson(user?.name, user?.avatarUrl),
    title: html`<b dir="auto">${user?.name}</b> ${item.subType === 1 ? 'mentioned you in' : 'posted in'} <b dir="auto">${channel?.name}</b>`,
    text: html`${mention && html`<mark>${mention}</mark>`}${rest}`,
  };
}

/**
 * The releaser and the book are filled in later, but the line about new episodes comes from the
 * item and is ready now.
 */
const release = (item: ReleaseActivity): Parts => ({
  picture: html`<span class="activity__picture activity__release">${smallCover()}<span class="activity__new">New!</span></span>`,
  title: html`<b class="activity__releaser" dir="auto"></b> has a new release!`,
  text: html`<span class="activity__book" dir="auto"></span><mark>${newEpisodesLine(item)}</mark>`,
  side: html`<button type="button" class="button button--primary button--small">Play</button>`,
});

/**
 * What is left for people after the other checks is a like, a follow or a patron, the kinds that
 * carry a list of users.
 */
function partsOf(item: ActivityItem): Parts {
  if (isRelease(item)) return release(item);
  if (item.type === 'reply') return reply(item);
  return item.type === 'group_chat' ? groupChat(item) : people(item);
}

/** What a row holds before its episode or book is known. */
export function activityRow(item: ActivityItem) {
  const { picture, title, text, isDimmed, stats, side } = partsOf(item);
  const sentence = html`<span class="activity__title">${title}</span>`;
  // In a follow or patron row the sentence is plain text. In the others it becomes a button,
  // separate from the ones for the profile, the side and deletion, because buttons can't be
  // nested.
  const opens = item.type !== 'follow' && item.type !== 'patron';
  return html`
    <div class="activity__content">
      ${picture}
      <div class="activity__words">
        ${opens ? html`<button type="button" class="activity__open">${sentence}</button>` : sentence}
        ${text && html`<p class="activity__text ${isDimmed ? 'is-dimmed' : ''}" dir="auto">${text}</p>`}
        <footer class="activity__foot"><time>${formatDateToTimeAgo(item.created_at)}</time>${stats}</footer>
      </div>
      ${side}
    </div>
    <button type="button" class="activity__delete">${SOCIAL_ICONS.trash}DELETE...?</button>`;
}
