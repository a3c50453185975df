/*
 * Turns a received notification into analytics events and, where it names a route, into a
 * navigation or a banner. routeNotification merges the extra data, logs the opening, then chooses:
 * a tap from outside the app follows the route at once, while one arriving in the foreground may
 * offer it through a toast. Both ways share one callback, which logs the click before it
 * navigates. Before the app has started, lobby and showcase routes are stored in
 * app.branchRedirectData instead of opened.
 */
import { app } from '../../app/registry';
import { INVITE_TYPE } from '../../config/enumerations';
import { DEVELOPER_MODE } from '../../config/flags';
import { log } from '../../core/log';
import { Toast } from '../../core/ui/toast';
import type { NotificationRecord } from '../../platform/ports/push-ports';

type Data = Record<string, unknown>;

/** Actions that a notification may carry in place of a route. None of them navigates. */
export const NOTIFICATION_ACTION = {
  Multiplayer: 'multiplayer',
  Mailbox: 'mailbox',
  MessageCenter: 'messagecenter',
} as const;

const ROUTE_PREFIX = 'gotohash:';
const BANNER_MS = 5000;

/**
 * Anything that isn't an object counts as empty, so nested fields can be read without checks.
 */
const fieldsOf = (value: unknown): Data => (typeof value === 'object' && value ? (value as Data) : {});
const textOf = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : '';
/**
 * Keeps an explicit false apart from a missing value: false stays false, while undefined, null, 0
 * and '' become 'unknown'.
 */
const flagOf = (value: unknown) => value || (value === false ? false : 'unknown');

/**
 * Any one sign is enough: a room id, a game being played, or the lobby screen. An id of 0 or ''
 * still counts as a room, as only null and undefined are ruled out.
 */
function isLiveInProgress() {
  const room = app.multiplayerManager;
  return (
    (room?.getRoomId() ?? null) !== null ||
    Boolean(room?.playing) ||
    app.getInstance().screenClassName === 'lobby'
  );
}

/**
 * Failures end here, so a broken report can't keep the route from being followed.
 */
function report(name: string, record: NotificationRecord, data: Data, times: Record<string, string>) {
  try {
    app.Managers.analytics.logEvent(
      name,
      {
        ABBucket: textOf(data.bucketName) || 'unknown',
        ABTest: textOf(data.testName) || 'unknown',
        coldstart: flagOf(data.coldstart),
        foreground: flagOf(data.foreground),
        time_received: textOf(data.time_received) || '0',
        ...times,
        live_in_progress: isLiveInProgress(),
        pod: textOf(data.pod),
        type_alias: textOf(data.typeAlias),
      },
      { notification_title: record.title, notification_message: record.message },
    );
  } catch (error) {
    log.warn('[PUSH] The report failed.', error);
  }
}

/**
 * The route is split at slashes: 'showcase/B/E/V' gives story B, episode E and version V. Only the
 * parts needed before the start are read here, and the router gets the whole route.
 */
function followRoute(route: string) {
  const view = app.getInstance();
  const [screen, second, third, fourth] = route.split('/');
  // The start follows it.
  if (!view.hasStarted && (screen === 'lobby' || screen === 'showcase')) {
    app.branchRedirectData =
      screen === 'lobby'
        ? { multiplayerId: second, share_type: INVITE_TYPE.Multiplayer }
        : { story: second, episode: third, version: fourth, share_type: INVITE_TYPE.Episode };
    return;
  }
  if (screen === 'message_center' && view.screenClassName === 'messageCenter') {
    const center = app.Views.messageCenter;
    // With the activity tab already open, the feed is switched in place. Any other tab goes on to
    // the router.
    if (second === 'activity' && center?.activeTab === 'activity') return void center.switchToActivityFeed();
  }
  app.promotions.closeCarousel(true);
  app.sidemenu.close();
  view.router.open(route);
}

/**
 * An invitation is recognised by its button text or by either type field. It gets -1 as its
 * timeout instead of 5000 and can be dismissed; other banners can be dismissed only for
 * chat_system routes.
 */
function showBanner(record: NotificationRecord, data: Data, route: string, action: () => void) {
  const button = textOf(data.cta);
  const isInvitation =
    /multiplayer/i.test(button) || record.type === 'multiplayer' || data.type === 'multiplayer';
  void Toast.show({
    title: textOf(record.title),
    body: textOf(record.body),
    image: textOf(record.image) || textOf(data.image),
    button,
    buttonIcon: isInvitation ? 'assets/img/buttons/icon-multiplayer.svg' : '',
    timeout: isInvitation ? -1 : BANNER_MS,
    dismissible: isInvitation || /^chat_system/i.test(route),
    action,
  });
}

/** Logs a notification, and follows its route or offers it as a banner. Returns its merged extra data. */
export function routeNotification(record: NotificationRecord): Data {
  // Taken once, so the click event carries the same opening time as the opened event, even if the
  // banner is tapped later.
  const time_opened = String(Date.now());
  const given = fieldsOf(record.additionalData);
  // Spreading defines fields, so a key such as "__proto__" stays a field like any other.
  const data = { ...given, ...fieldsOf(fieldsOf(given.custom).a) };
  report('Notification_Opened', record, data, { time_opened });
  app.Managers.serverGateway
    .checkBuildVersion()
    .catch(error => log.warn('[PUSH] The build check failed.', error));
  // No banner covers a room. Whoever taps a notification outside the app wants to go there.
  if (isLiveInProgress() && data.foreground !== false) return data;

  const reportClick = () =>
    report('Notification_Clicked', record, data, { time_opened, time_clicked: String(Date.now()) });
  // The top-level action wins, and appData is consulted only when that is null or undefined. An
  // empty string therefore doesn't fall back.
  const action = textOf(data.action ?? fieldsOf(data.appData).action);
  // The prefix is case-sensitive: 'GOTOHASH:profile' is logged as a click but leads nowhere.
  if (!action.startsWith(ROUTE_PREFIX)) {
    reportClick();
    return data;
  }
  const named = action.slice(ROUTE_PREFIX.length);
  // The lobby route's last segment says that no shared link has led here.
  const route = /^lobby/i.test(named) ? `${named}/false` : named;
  const follow = () => {
    reportClick();
    try {
      followRoute(route);
    } catch (error) {
      log.warn('[PUSH] The route could not be followed.', error);
    }
  };
  // The flag may arrive as text, and the string 'false' would count as true without the second
  // test.
  const isWanted = data.showForeground && data.showForeground !== 'false';
  // Only an explicit false means a tap from outside. When the field is missing, the notification
  // is treated as a foreground one and needs showForeground to appear.
  if (data.foreground === false) follow();
  else if (isWanted || (DEVELOPER_MODE && window._DEBUG?.showAllNotificationsInForeground)) {
    showBanner(record, data, route, follow);
  }
  return data;
}
