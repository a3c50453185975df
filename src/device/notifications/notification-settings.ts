/*
 * Loads the reader's notification kinds from the server, shows them as switches and sends back
 * what was toggled. openNotificationSettings fetches the list and pushes the one shared page,
 * which takes the list through setState. Toggles gather in `pending` and leave `info` alone until
 * a save succeeds, so a toggle can be compared with the value last known from the server. A
 * separate row leads to the system's own settings, and its visibility is checked again when the
 * app resumes.
 */
import type { NotificationSetting } from '../../../contracts/game-server/content';
import { app } from '../../app/registry';
import { GENERIC_FAILURE } from '../../config/texts';
import { NOTIFICATION_SETTINGS_SAVE_DELAY } from '../../config/timers';
import { log } from '../../core/log';
import { createElement, html, setMarkup } from '../../core/markup';
import { sleep } from '../../core/timing/waits';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { icon } from '../../core/ui/icons';
import type { PageView } from '../../core/ui/pages/page-view';
import { viewManager } from '../../core/ui/pages/view-manager';
import { notificationManagerInstance } from './notification-manager';
import '../../core/ui/switch.css';
import './notification-settings.css';

const panel = html`
  <div class="notification-settings">
    <h1>Notification Settings</h1>
    <div class="notification-settings__list">
      <button type="button" class="notification-settings__row notification-settings__system removed">
        Push notifications<span>Off${icon('forward')}</span>
      </button>
      <div class="notification-settings__kinds"></div>
    </div>
    <button type="button" class="button button--primary notification-settings__save">SAVE</button>
    <div class="notification-settings__waiting removed"><div class="spinner"></div></div>
  </div>`;

const row = ({ label, active }: NotificationSetting, index: number) => html`
  <label class="notification-settings__row">
    ${label}<input type="checkbox" role="switch" class="switch" value="${index}" ${active === 1 && 'checked'}>
  </label>`;

function tellFailure(error: unknown) {
  log.warn('[PUSH] The notification settings failed.', error);
  showNotice(GENERIC_FAILURE);
}

/** The page on which the reader chooses the kinds of notification that they want. */
export class NotificationSettings implements PageView<NotificationSetting[]> {
  /**
   * Built while the class itself is being evaluated, so `panel` has to be defined above the class.
   */
  static readonly sharedInstance = new NotificationSettings();

  private readonly el = createElement(panel);
  /**
   * Fields are initialised in the order written, and part() searches inside `el`, so `el` has to
   * come first.
   */
  private readonly saveButton = this.part('save') as HTMLButtonElement;
  private info: NotificationSetting[] = [];
  /** What the reader has toggled since the list was shown or saved. */
  private pending = new Map<string, 0 | 1>();
  /** The last save failed: the server may have it all the same. */
  private isUncertain = false;

  constructor() {
    this.el.addEventListener('change', ({ target }) => this.onToggle(target as HTMLInputElement));
    this.saveButton.addEventListener('click', () => void this.save());
    this.part('system').addEventListener('click', () => this.openSystemSettings());
  }

  getElement() {
    return this.el;
  }

  getState() {
    return this.info;
  }

  /**
   * Replaces the Map instead of clearing it: a save still under way keeps the old list and the old
   * Map, so its outcome doesn't land in the new ones.
   */
  setState(info: NotificationSetting[]) {
    this.info = info;
    this.pending = new Map();
    this.saveButton.disabled = true;
    setMarkup(this.part('kinds'), html`${info.map(row)}`);
    void this.showPermission();
  }

  /** Tells whether the system allows notifications. */
  private async showPermission() {
    const state = await notificationManagerInstance()
      .hasPermission()
      .catch(() => undefined);
    // A failed check leaves `state` undefined and hides the row, just as a granted permission
    // does. Only a definite false shows it.
    this.part('system').classList.toggle('removed', state?.isEnabled !== false);
    return state?.isEnabled;
  }

  private openSystemSettings() {
    // The handler is one fixed function, so tapping the row twice before the resume still
    // registers a single listener.
    window.addEventListener('custom_resume', this.afterSystemSettings, { once: true });
    void notificationManagerInstance().openNotificationSettings();
    app.Managers.analytics.logEvent('notification_settings_off_btn');
  }

  private readonly afterSystemSettings = async () => {
    if (await this.showPermission()) app.Managers.analytics.logEvent('notification_settings_enabled');
  };

  private onToggle({ value, checked }: HTMLInputElement) {
    // A switch carries its index in `info` as its value, so the rows on show and `info` must come
    // from the same list.
    const { type, label } = this.info[Number(value)]!;
    const active = checked ? 1 : 0;
    this.pending.set(type, active);
    this.saveButton.disabled = false;
    app.Managers.analytics.logEvent('notification_settings_toggle', { label, active: String(active) });
  }

  private async save() {
    const { info, pending } = this;
    const settingOf = (kind: string) => info.find(({ type }) => type === kind)!;
    // A kind toggled back to its listed value is normally left out. After a failed save it is
    // sent: if 1 was changed to 0, the save failed and the reader returns to 1, the list still
    // says 1 but the server may hold 0.
    const changes = [...pending].filter(
      ([kind, active]) => this.isUncertain || settingOf(kind).active !== active,
    );
    const began = Date.now();
    this.showSaving(true);
    try {
      await app.Managers.serverGateway.updateNotificationSettings(Object.fromEntries(changes));
      this.isUncertain = false;
      for (const [kind, active] of changes) {
        settingOf(kind).active = active;
        // The general kind is also handed to the notification manager, which keeps its own record
        // of it. The save doesn't wait for that.
        if (kind === 'general') void notificationManagerInstance().enableGeneralNotifications(active);
      }
      pending.clear();
      app.Managers.analytics.logEvent('notification_settings_changed', { num_of_changes: changes.length });
      // Keeps the spinner up for a minimum time. With a delay of 1000 ms, a request of 300 ms
      // would wait 700 more, and one of 1400 ms just 1. A failure skips the wait.
      await sleep(Math.max(1, NOTIFICATION_SETTINGS_SAVE_DELAY - (Date.now() - began)));
    } catch (error) {
      this.isUncertain = true;
      tellFailure(error);
    }
    this.showSaving(false);
  }

  private showSaving(isSaving: boolean) {
    this.part('waiting').classList.toggle('removed', !isSaving);
    // No switch can be used during a save, so clearing `pending` afterwards loses no newer toggle.
    this.part('list').inert = isSaving;
    this.saveButton.textContent = isSaving ? 'SAVING...' : 'SAVE';
    // After a success `pending` is empty and the button stays disabled. After a failure the
    // toggles are still there, so the reader can try again.
    this.saveButton.disabled = isSaving || this.pending.size === 0;
  }

  private part(name: string) {
    return this.el.querySelector(`.notification-settings__${name}`) as HTMLElement;
  }
}

let isOpening = false;

/** Every opening shows the server's present values. */
export async function openNotificationSettings() {
  // A second tap while the list is loading would otherwise push the page twice.
  if (isOpening) return false;
  isOpening = true;
  const { screenClassName } = app.getInstance();
  // tellFailure returns nothing, so a failed request ends as undefined here. The flag below is
  // then still reset, and the page can be opened again later.
  const settings = await app.Managers.serverGateway.getNotificationSettings().catch(tellFailure);
  isOpening = false;
  // The reader may have gone elsewhere meanwhile.
  if (!settings || app.getInstance().screenClassName !== screenClassName) return false;
  void viewManager.push(NotificationSettings.sharedInstance, settings);
  return true;
}
