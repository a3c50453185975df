/*
 * Sends sample events and error reports and shows what the server has received, beside a setting
 * and the feature flags. Signing in and setting up the bug tracker come before the buttons that
 * use them. The received lists are read back from the server's own request log, once at the start
 * and then every second, so they show what arrived rather than what was sent.
 */
import './events.css';
import { app } from '../../src/app/registry';
import { CLIENT_CONFIG } from '../../src/config/client-config';
import { StatsigVariables } from '../../src/config/statsig-variables';
import { createElement, html, setMarkup } from '../../src/core/markup';
import { Toast } from '../../src/core/ui/toast';
import { Bug } from '../../src/device/bug-tracking/bug';
import { BugTrackingManager } from '../../src/device/bug-tracking/bug-tracking-manager';
import { AvailableBugTrackingStates } from '../../src/device/bug-tracking/bug-tracking-service';
import { platform } from '../../src/platform/platform';
import type { DevelopmentPage } from '../development-page';
import { examples, section } from '../examples';
import { signIn } from '../sign-in';

interface LoggedRequest {
  path: string;
  query: Record<string, string>;
  /**
   * A report has its text either in message or in the first exception value; showReceived tries
   * them in that order.
   */
  body?: { message?: string; exception?: { values: { value: string }[] } };
  status: number;
}

const SHOWN = 8;

/**
 * The content type goes along only with a body. The Answer type is the caller's word for the
 * shape: the JSON isn't checked against it.
 */
const ask = async <Answer>(path: string, method = 'GET', body?: object): Promise<Answer> => {
  const headers = { 'Content-Type': 'application/json' };
  return (await fetch(path, body ? { method, headers, body: JSON.stringify(body) } : { method })).json();
};

/**
 * Adds a titled section and returns the function that fills it. Every call replaces all its rows,
 * so callers pass the full list each time.
 */
function rows(host: Element, title: string) {
  const list = createElement(html`<div class="rows"></div>`);
  section(host, title).append(list);
  return (entries: [string, unknown][]) =>
    setMarkup(
      list,
      html`${entries.map(([name, value]) => html`<div><span>${name}</span><b>${String(value)}</b></div>`)}`,
    );
}

/** What the servers have been told, the latest first. */
async function showReceived(showEvents: ReturnType<typeof rows>, showReports: ReturnType<typeof rows>) {
  const requests = (await ask<LoggedRequest[]>('/dev/requests')).reverse();
  // Cutting after filtering gives each list up to eight entries of its own, however many requests
  // of other kinds lie between.
  const latest = (wanted: string) => requests.filter(({ path }) => path === wanted).slice(0, SHOWN);
  showEvents(
    latest('/analytics/event').map(({ query, status }) => [
      `${query._event_id} ${query.event}`,
      status === 200 ? 'signature fits' : 'refused',
    ]),
  );
  showReports(
    latest('/errors/reports').map(({ body }) => [
      'error',
      body?.message ?? body?.exception?.values[0]?.value,
    ]),
  );
}

async function showFlags(show: ReturnType<typeof rows>) {
  const names = Object.values(StatsigVariables);
  const values = await Promise.all(names.map(name => app.Managers.statsigManager.get(name)));
  // The values come back in the order of the names, so the index pairs them. Only null and
  // undefined become a dash; false and 0 are shown as they are.
  show(names.map((name, index) => [name, values[index] ?? '–']));
}

export const page: DevelopmentPage = {
  title: 'Events, settings and flags',
  group: 'Ground',
  async open(host, scope) {
    await signIn();
    app.Managers.bugTracking ??= new BugTrackingManager(app.clientConfig, platform);
    app.Managers.bugTracking.syncAppContextTags(app);
    // Taken out after the lines above, because bugTracking may be unset until then.
    const { analytics, bugTracking } = app.Managers;
    bugTracking.trackingState = AvailableBugTrackingStates.FORCE_ENABLED;

    examples(host, 'Tell the servers', {
      'Log an event': () => analytics.logEvent('Story_Started', { Screen: 'story' }, { book: 'marrow' }),
      'Report an error': () =>
        bugTracking.captureException(new Bug('The lamp went out', new Error('No oil'), { room: 'tower' })),
    });
    const events = rows(host, 'Received events');
    const reports = rows(host, 'Received reports');

    const delay = rows(host, 'A setting and its listener');
    const showDelay = () =>
      delay([['emojis.clickDelay', app.clientConfig.getValue(CLIENT_CONFIG.Emojis, 'clickDelay')]]);
    showDelay();
    // The listener redraws the row from the configuration itself, so the row shows the value the
    // app would read at that moment.
    app.clientConfig.setListener('development', () => {
      showDelay();
      void Toast.show({ title: 'The configuration has been loaded' });
    });
    // Puts an empty function under the same name when the page ends, so a later load doesn't draw
    // into rows that are gone.
    scope.add(() => app.clientConfig.setListener('development', () => {}));
    examples(host, 'Change it', {
      'On the server': () =>
        ask('/configuration/sections/emojis', 'PUT', { value: { clickDelay: 500 + (Date.now() % 1000) } }),
      'Load (at most every 30 s)': () => app.clientConfig.load(),
    });

    const flags = rows(host, 'Flags');
    // Not awaited: the flags fill in when they come and don't hold up the received lists.
    void showFlags(flags);
    const refresh = () => showReceived(events, reports);
    // The first answer is awaited before the timer starts, so the polling begins with both lists
    // already drawn.
    await refresh();
    scope.every(1000, () => void refresh());
  },
};
