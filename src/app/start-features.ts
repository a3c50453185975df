import { whenPicturesShow } from '../core/pictures/pictures-in-sight';
import { StyleUpdater } from '../core/ui/keyboard-style-updater';
import { platform } from '../platform/platform';
import { Application, type ApplicationOptions } from './application';
import { attempt } from './attempt';
import type { Feature } from './feature';
import { watchForReleases } from './new-release';
import { pageScope } from './page-scope';
import { app } from './registry';
import { AppView, type AppViewOptions } from './root-view/app-view';
import type { StartStore } from './slow-network';
import { StartUp } from './start-up';

/** An element whose `data-needs` names one of these goes where the phone lacks it. */
const PORTS_WITH_BUTTONS = ['links', 'universalLinks', 'contacts', 'video', 'purchases'] as const;

/** After the first screen has come to rest. */
const QUIET_MS = 3000;
/** On a poor line the pictures in sight come before what nobody has asked for yet. */
const PICTURE_PATIENCE = 10_000;

/** What the shell itself needs of the features below it. */
interface Shell {
  store: StartStore;
  createAnalytics: ApplicationOptions['createAnalytics'];
  rootView(): Omit<AppViewOptions, 'platform' | 'screens' | 'createModels'>;
}

/** Takes every feature through the start, from the phone's "ready" to the first screen. */
export function startFeatures(features: readonly Feature[], { store, createAnalytics, rootView }: Shell) {
  for (const feature of features) feature.install?.();

  function createRootView() {
    const view = new AppView({
      ...rootView(),
      platform,
      screens: Object.assign({}, ...features.map(feature => feature.screens)),
      createModels() {
        for (const feature of features) feature.createModels?.();
      },
    });
    for (const feature of features) feature.start?.();
    void view.start();
    void view.whenUncovered().then(() =>
      pageScope.after(QUIET_MS, async () => {
        await whenPicturesShow(PICTURE_PATIENCE);
        // One after the other, so that the reader's own requests find a free connection.
        for (const feature of features) await attempt('a preparation', () => feature.whenQuiet?.());
      }),
    );
  }

  const managers = Object.assign({}, ...features.map(feature => feature.managers));
  const application = new Application({ platform, createAnalytics, managers, createRootView });
  const startUp = new StartUp({
    platform,
    store,
    callbacks: features.flatMap(feature => feature.prepare ?? []),
    init: () => application.init(),
  });

  document.body.dataset.lacks = PORTS_WITH_BUTTONS.filter(port => !platform[port]).join(' ');
  document.body.classList.add(/Android/.test(navigator.userAgent) ? 'android' : 'ios');
  StyleUpdater.start(pageScope);
  app.deviceEvents.listen();
  watchForReleases();
  platform.on('deviceready', () => void startUp.deviceReady());
}
