/*
 * Carries out what a slide's buttons ask for. Each public method looks its event up by identifier
 * and does nothing when the list doesn't have it. The main button reports the click and then
 * branches on the event's type and redirect, while following and registering call their services
 * and may go on to the notification prompt. The carousel is known here just as a callback, so its
 * owner decides whether a request to close takes effect.
 */
import type { EventScreen } from '../../../contracts/game-server/content';
import { app } from '../../app/registry';
import { writersPage } from '../../app/writers-page';
import { showFilteredStoriesScreenForSimilar } from '../../catalog/story-shortcuts';
import { MAINTENANCE_PENDING_STATUS } from '../../config/enumerations';
import { WINDOW_OPEN_FEATURES } from '../../config/environments';
import { GENERIC_FAILURE } from '../../config/texts';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { notificationManagerInstance } from '../../device/notifications/notification-manager';
import { platform } from '../../platform/platform';
import { PERMISSION } from '../../platform/ports/push-ports';
import type { PromotionList } from '../promotions/promotion-list';

/**
 * Counted from the moment the registration request has ended, so quick repeated clicks don't send
 * another.
 */
const REGISTER_PAUSE_MS = 500;
/**
 * Keyed by the status in the server's reply. Any other status gets the general failure text.
 */
const REGISTRATIONS = new Map([
  ['success', "You'll be notified when this event starts!"],
  ['registered', "You've already registered for this event"],
  ['started', 'This event already started'],
]);

/**
 * Undefined when no status is available, which callers must handle apart from a refusal.
 */
const permissionStatus = async () => (await notificationManagerInstance().hasPermission())?.status;
const openSystemSettings = () => notificationManagerInstance().openNotificationSettings();

async function registerEmail() {
  const { user } = app;
  if (!platform.storage) return;
  // Refreshes the user's email from the device, or sets it to null, before deciding whether a
  // login is needed.
  user.email = (await app.nativeUtils.getNativeStorageItem('email', user.userData.serverId)) ?? null;
  if (user.email) return showNotice(`You've already registered your email: ${user.email}`);
  // A failed login becomes undefined. The side menu is still told, and the reader gets the failure
  // notice.
  const result = await app.presentLogin().catch(() => undefined);
  await app.sidemenu.emailRegistered(result || undefined);
  if (result && (result.status === 200 || result.status === MAINTENANCE_PENDING_STATUS)) {
    showNotice(`Congratulations! You've registered your email: ${result.email}`);
  } else {
    showNotice('Oh no! Something went wrong. Please try again.');
  }
}

function openWritersPage(url: string) {
  const address = writersPage(null, url);
  if (/^https?:\/\//i.test(address)) platform.openInApp(address, '_blank', WINDOW_OPEN_FEATURES);
}

/** What the buttons of a promotion's slide do. */
export class PromotionActions {
  private processingRegistration = false;

  constructor(
    private readonly list: Pick<PromotionList, 'find' | 'isFtue'>,
    private readonly closeCarousel: () => void,
  ) {}

  /** The main button. */
  async eventSelected(identifier: string) {
    const event = this.list.find(identifier);
    if (!event) return;
    const { redirect, keep_open, ...data } = event.data ?? {};
    // Missing values become empty strings, so the cases below needn't check for undefined.
    const [story, episode, url] = [data.story, data.episode, data.url].map(value => String(value ?? ''));
    // Comes before the action, so the carousel is asked to close before another page or dialog
    // opens.
    if (!keep_open) this.closeCarousel();
    this.report('event_selected', event);
    // Both words must match: type "episode" with redirect "showcase" gives "episode showcase". A
    // pair without a case has been reported but does nothing else.
    switch (`${event.type} ${redirect}`) {
      case 'episode showcase':
        location.hash = `showcase/${story}/${episode}`;
        return;
      case 'prompt prompt':
        return showFilteredStoriesScreenForSimilar(story!, episode!);
      case 'avatar avatar':
        location.hash = 'avatar/false/null/null/null/true';
        return;
      case 'multiplayer lobby':
        return app.enterRoom('promotion', { episodeId: episode });
      case 'email email':
        return registerEmail();
      case 'engine engine':
        return openWritersPage(url!);
      case 'notification_setting settings':
      case 'notification settings':
        return app.openNotificationSettings();
      case 'notification opt-in':
        // Goes on to the settings only if the prompt is accepted.
        return (await this.ask(event, 'yes')) && this.showSettings();
      case 'notification prompt':
        return this.askOrShowSettings(event);
      case 'notification prompt-only':
        // The status is read again after the prompt, because accepting it may still leave the
        // permission denied. Only then do the system settings open.
        return (
          (await this.ask(event, 'yes')) &&
          (await permissionStatus()) === PERMISSION.Denied &&
          openSystemSettings()
        );
    }
  }

  async actionFollow(identifier: string) {
    const event = this.list.find(identifier);
    // A missing or unreadable id becomes NaN, which stops the method just as 0 does.
    const creatorId = Number(event?.data?.follow_creator);
    if (!event || !creatorId) return;
    this.report('event_follow', event, { creator_id: creatorId });
    // The follow service tells the reader of a refusal, and takes the follow back.
    const outcome = await app.follows.follow(creatorId);
    if (outcome === 'changed') await app.notificationPrompt.afterFollow(this.source(event, 'follow'));
    else if (outcome === 'unchanged') showNotice('You are already following!');
  }

  /** Asks for the notice of a scheduled event's start. */
  async actionRegister(identifier: string) {
    const event = this.list.find(identifier);
    if (!event || this.processingRegistration) return;
    // Set before the first await, so a second click can't slip in while the request runs.
    this.processingRegistration = true;
    const eventId = event.data?.event_id as number | undefined;
    this.report('event_register', event, { scheduled_stream_id: eventId ?? '' });
    // A request that fails outright becomes undefined and is treated like a status of 300 or more.
    const reply = await app.Managers.serverGateway
      .postForReply('/registerForEventNotification', { identifier, eventId })
      .catch(() => undefined);
    setTimeout(() => {
      this.processingRegistration = false;
    }, REGISTER_PAUSE_MS);
    if (!reply || reply.status >= 300) return void new AlertModal().open(GENERIC_FAILURE);

    const status = await permissionStatus();
    if (status === undefined) return;
    // True means that the prompt was accepted, not that the system has granted anything. Readers
    // who are already authorized aren't asked.
    const isGrantedNow = status !== PERMISSION.Authorized && (await this.ask(event, 'register'));
    // Here the system settings take the place of the closing and the notice below.
    if (isGrantedNow && (await permissionStatus()) === PERMISSION.Denied) return openSystemSettings();
    if (event.data?.close) this.closeCarousel();
    showNotice(
      REGISTRATIONS.get((reply.body as { status?: string } | null)?.status ?? '') ?? GENERIC_FAILURE,
    );
  }

  /** Writes the server's record of the event into the slide. */
  async actionDev(identifier: string, action: string | undefined, slide: HTMLElement) {
    if (action !== 'get-event-notification' || !this.list.find(identifier)) return;
    const { serverGateway } = app.Managers;
    const adminoverride = serverGateway.options.serverOverride || undefined;
    const record = await serverGateway.post('/getEventNotification', { event: identifier, adminoverride });
    // Turns "T12:30:00.000Z" at the end of a time into " 12:30:00". The time stays in the server's
    // zone.
    const time = (text: string) => text.replace('T', ' ').replace('.000Z', '');
    // Each key is the end of a class name: "start" fills the element with the class
    // event-dev-start.
    const texts = {
      name: record.event_identifier,
      user: record.host_user_id || '',
      creator: record.host_creator_id || '',
      email: record.host_email,
      story: record.story_uid,
      episode: record.episode_uid,
      before: time(record.time_before),
      start: time(record.start_time),
      after: time(record.time_after),
      status: record.status === 0 ? 'not started' : 'finished',
      list: JSON.stringify(record.notification_list),
    };
    for (const [name, text] of Object.entries(texts)) {
      // Placeholders that the slide lacks are skipped. The value goes in as text, so markup in it
      // isn't parsed.
      slide.querySelector(`.event-dev-${name}`)?.replaceChildren(String(text));
    }
  }

  /**
   * An undecided or provisional permission leads to the prompt alone. A denied or unknown one
   * leads to the prompt and, after a yes, to the settings. Any other goes straight to the
   * settings.
   */
  private async askOrShowSettings(event: EventScreen) {
    const status = await permissionStatus();
    if (status === PERMISSION.Undecided || status === PERMISSION.Provisional) return this.ask(event, 'yes');
    const isOff = status === undefined || status === PERMISSION.Denied;
    if (!isOff || (await this.ask(event, 'yes'))) await this.showSettings();
  }

  private showSettings() {
    // Closes even when the event asked to be kept open, because the settings replace it.
    this.closeCarousel();
    return app.openNotificationSettings();
  }

  private ask(event: EventScreen, action: string) {
    return app.notificationPrompt.tryOpen('force', this.source(event, action));
  }

  private source({ identifier }: EventScreen, event_action: string) {
    return { location: 'event', ftue: this.list.isFtue, event_identifier: identifier, event_action };
  }

  /**
   * Missing types and orders are sent as empty strings, while an order of 0 stays 0. Fields in
   * more come last and would win over the common ones.
   */
  private report(name: string, { identifier, type, sort_order }: EventScreen, more?: object) {
    app.Managers.analytics.logEvent(name, {
      player_id: app.user.userData.id,
      event_identifier: identifier,
      event_type: type ?? '',
      event_sort_order: sort_order ?? '',
      ...more,
    });
  }
}
