/*
 * Shows the strip of live sessions in three forms, each with 0, 1 and 12 sessions, which makes
 * nine strips. Every strip gets its sessions from a local function instead of a server, and a tap
 * on a story answers with an error status and a message.
 */
import { Fragment } from 'react';
import { notificationModalInstance } from '../../../src/core/ui/dialogs/notification-modal';
import { LiveSessionStrip } from '../../../src/package/live-strip/live-session-strip';
import { mountScreen } from '../../../src/package/mount';

/**
 * The empty name is a case of its own: with 12 sessions it comes up at the indexes 3, 7 and 11.
 */
const HOSTS = ['Amara', 'Theodora the Bold', 'Kit', ''];

const FORMS = {
  Feed: {},
  Discovery: { screenName: 'discovery' },
  Permanent: { isVisiblePermanently: true },
};

/**
 * Names repeat after four, so index 4 is "Amara" again. Ids run from 1 to count, and odd indexes
 * get an empty avatar_url. A count of 0 gives an empty list.
 */
const sessions = (count: number) =>
  Array.from({ length: count }, (_, index) => ({
    sessionId: index + 1,
    story_id: 1,
    username: HOSTS[index % HOSTS.length],
    avatar_url: index % 2 ? '' : '/assets/img/ui/error-marker.jpg',
  }));

export const mountStrips = (container: HTMLElement) =>
  mountScreen(
    container,
    <div className="package-examples">
      {Object.entries(FORMS).flatMap(([name, form]) =>
        [0, 1, 12].map(count => (
          <Fragment key={`${name} ${count}`}>
            <h2>
              {name}, {count} running
            </h2>
            <LiveSessionStrip
              {...form}
              isPaused={false}
              liveSessionsPollIntervals={[15_000]}
              getMultiplayerLobbies={async () => ({ lobbies: sessions(count) })}
              onClickStory={async () => ({ status: 'error', message: 'This session is only an example.' })}
              displayNotificationModal={message => void notificationModalInstance(message).open()}
            />
          </Fragment>
        )),
      )}
    </div>,
  );
