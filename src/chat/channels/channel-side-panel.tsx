/*
 * Renders the panel that slides in over an open channel, with the channel's description and its
 * online members grouped by role. Role headings come from the chat configuration or, without one,
 * from the defaults, and `useChannelMembers` turns them into sections of users. The panel exists
 * as long as `isChannelDetailVisible` is set in the store, so closing it means clearing that flag.
 */
import { observer } from 'mobx-react-lite';
import type { RoleHeading } from '../../../contracts/group-chat';
import type { ChatUser } from '../../../contracts/hosted-chat';
import { LoadingRows } from '../../package/kit/load-states';
import { classNames } from '../../package/kit/utilities/class-names';
import { DEFAULT_ROLES } from '../api/tables';
import { nameOf } from '../api/utilities';
import { useCallbacks, useChatStore, useSession } from '../hooks/contexts';
import { useChannelMembers } from '../hooks/use-channel-members';
import { useSwipe } from '../hooks/use-gestures';
import { useSlidingLayer } from '../hooks/use-layer';
import { Avatar } from '../parts';

const ChannelDetails = observer(() => {
  // Read inside the observer from the session's channel, so the panel has to stay within that
  // channel's `ChannelContainer`.
  const { image, name, description } = useSession().channel.data;
  return (
    <div className="group-chat__channel-details">
      <div className="group-chat__channel-details__header">
        <Avatar image={image} name={name} size={50} className="group-chat__channel-details__header-icon" />
        <h2 className="group-chat__channel-details__header-title" dir="auto">
          {name}
        </h2>
      </div>
      {description && (
        <p className="group-chat__channel-details__description" dir="auto">
          {description}
        </p>
      )}
    </div>
  );
});

function ChannelMember({ member }: { member: ChatUser }) {
  // The callback is optional: without it the avatar remains a button that does nothing.
  const { openPlayerProfile } = useCallbacks();
  const name = nameOf(member);
  return (
    <div className="group-chat__channel-member">
      <button
        type="button"
        className="group-chat__channel-member__avatar"
        aria-label={`Profile of ${name}`}
        onClick={() => openPlayerProfile?.(member.id)}
      >
        <Avatar image={member.image} name={name} size={30} />
      </button>
      <span className="group-chat__channel-member__name" dir="auto">
        {name}
      </span>
    </div>
  );
}

/**
 * One constant element serves both cases: no sections at all, and a single section without users.
 */
const nobody = <p className="group-chat__channel-member-list__empty">No online users</p>;

function ChannelMemberList({ roles }: { roles: Record<string, RoleHeading> }) {
  const sections = useChannelMembers(roles);
  // No sections yet means still loading, which differs from an empty array, where the answer is
  // that nobody is online.
  if (!sections) return <LoadingRows />;
  // An empty section disappears only if its role says `hideIfEmpty`. With no users and the flag
  // unset, its heading stays with the "No online users" line below it. Titles serve as keys, so
  // they must differ between roles.
  return (
    <div className="group-chat__channel-member-list">
      {sections.length === 0 && nobody}
      {sections
        .filter(({ users, hideIfEmpty }) => users.length > 0 || !hideIfEmpty)
        .map(({ title, title_plural, users }) => (
          <section key={title} className="group-chat__channel-member-list__box">
            <h3 className="group-chat__channel-member-list__header">{title_plural}</h3>
            {users.length === 0 ? nobody : users.map(user => <ChannelMember key={user.id} member={user} />)}
          </section>
        ))}
    </div>
  );
}

/** The channel's details, and who is online. */
export const ChannelSidePanel = observer(() => {
  const store = useChatStore();
  // The callback clears the flag by which `OpenChannel` renders this panel, so running it unmounts
  // the panel.
  const { ref, isVisible, close } = useSlidingLayer(() => {
    store.set({ isChannelDetailVisible: false });
  });
  // The backdrop and a swipe to the right share `close`, so both ways out go through the sliding
  // layer instead of clearing the flag directly.
  return (
    <div
      ref={ref}
      role="dialog"
      aria-label="Members"
      className={classNames('group-chat__channel-side-panel', isVisible && 'visible')}
      {...useSwipe({ right: close })}
    >
      <button type="button" className="group-chat__backdrop" aria-label="Close" onClick={close} />
      <div className="group-chat__channel-side-panel__inside">
        <ChannelDetails />
        <div className="group-chat__channel-options" />
        <ChannelMemberList roles={store.chatConfig?.roles ?? DEFAULT_ROLES} />
      </div>
    </div>
  );
});
