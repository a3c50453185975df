import { app } from '../../app/registry';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { platform } from '../../platform/platform';
import { PERMISSION } from '../../platform/ports/push-ports';
import { norvanStorage } from '../../storage/norvan-storage';
import {
  type NotificationManager,
  type NotificationPromptSource,
  notificationManagerInstance,
} from './notification-manager';

export const PUSH_NOTIFICATIONS_ANALYTICS_EVENTS = { userAction: 'push_notif_prompt_answer' } as const;

const NO_LIMIT = -1;

/** A trigger fires with every `sessionfrequency`-th call, at most `sessionTriggerLimit` times. */
const check = (sessionfrequency: number, sessionTriggerLimit: number) => ({
  sessionfrequency,
  sessionTriggerLimit,
  sessionCount: 0,
  sessionTriggers: 0,
});

export type PromptTrigger = keyof NotificationPrompt['checks'];

/** Decides when the reader is asked to allow notifications, and lets the phone ask. */
export class NotificationPrompt {
  readonly checks = {
    ep_complete: check(4, NO_LIMIT),
    friend_accepted: check(1, 1),
    follow_creator: check(1, 1),
    schedule_attending: check(1, 1),
    force: check(1, NO_LIMIT),
  };

  constructor(
    private readonly manager: Pick<NotificationManager, 'canRequestPermission' | 'requestPermissions'>,
  ) {}

  /** Whether the trigger fires now. Only with `update` the call is counted. */
  async canOpen(type: PromptTrigger, update = false) {
    if (!(await this.manager.canRequestPermission()) && type !== 'force') return false;
    const rule = this.checks[type];
    if (rule.sessionTriggerLimit !== NO_LIMIT && rule.sessionTriggers >= rule.sessionTriggerLimit)
      return false;
    const fires = rule.sessionCount + 1 >= rule.sessionfrequency;
    if (update) rule.sessionCount = fires ? 0 : rule.sessionCount + 1;
    if (update && fires) rule.sessionTriggers++;
    return fires;
  }

  isClosedAndCanOpen(type: PromptTrigger) {
    return this.canOpen(type);
  }

  /** Counts the call and asks when the trigger fires. Resolves with whether it was granted. */
  async open(type: PromptTrigger, source: NotificationPromptSource): Promise<boolean> {
    if (!(await this.canOpen(type, true)) || !platform.pushService) return false;
    const isGranted = (await this.manager.requestPermissions(source)) === PERMISSION.Authorized;
    if (isGranted) showNotice('Notifications are enabled!');
    const answer = { source: type, action: isGranted ? 'yes' : 'later' };
    app.Managers.analytics.logEvent(PUSH_NOTIFICATIONS_ANALYTICS_EVENTS.userAction, answer, answer);
    return isGranted;
  }

  tryOpen(type: PromptTrigger, source: NotificationPromptSource) {
    return this.open(type, source);
  }

  /** Answers a new follow: with the prompt when it is due, else with a notice. */
  async afterFollow(source: NotificationPromptSource) {
    if (await this.canOpen('follow_creator')) await this.open('follow_creator', { ftue: false, ...source });
    else showNotice('You are now following!');
  }

  /** For readers whose first run has followed creators for them. */
  async openForAutoFollow(source: NotificationPromptSource = {}) {
    if (norvanStorage.get('ftueFollowType') === 'manual_follow') return;
    if (await this.canOpen('follow_creator')) await this.open('follow_creator', { ftue: false, ...source });
  }

  /** After a resume these two may fire again. */
  refresh() {
    for (const rule of [this.checks.follow_creator, this.checks.schedule_attending]) {
      rule.sessionCount = 0;
      rule.sessionTriggers = 0;
    }
  }
}

let shared: NotificationPrompt | undefined;

export function notificationPromptInstance() {
  shared ??= new NotificationPrompt(notificationManagerInstance());
  return shared;
}
