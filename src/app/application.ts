/*
 * Takes the app from the loaded page to its root view: it logs the device and build, creates the
 * managers one after another and then asks for the view. The build file is requested as soon as
 * the object is constructed, and `init` waits for it only briefly. Managers go into the shared
 * `app.Managers` as they are made. A failure on the way is caught, and the player gets an error
 * screen with a reload button in place of the view.
 */
import { runtime, staticOverrides } from '../config/runtime';
import { waitAtMost } from '../core/timing/waits';
import type { Platform } from '../platform/platform';
import { ErrorScreenManager } from './loaders/error-screen-manager';
import { LoadingScreenManager } from './loaders/loading-screen-manager';
import { MANAGER_ORDER } from './manager-order';
import { supportsES6 } from './old-web-view';
import { app, type Managers } from './registry';

type ManagerName = (typeof MANAGER_ORDER)[number];
/**
 * Ties each name to the type of its manager, so a missing factory or one of the wrong type doesn't
 * compile.
 */
export type ManagerFactories = { [Name in ManagerName]: () => Managers[Name] };

type DeviceDetails = Record<string, string>;

declare module './registry' {
  interface App {
    /** The build file. */
    deviceDetails: DeviceDetails;
  }
}

export interface EventSink {
  logEvent(name: string, parameters?: Record<string, unknown>): void;
}

export interface ApplicationOptions {
  platform: Platform;
  /** Made before all others, so that their failure can be reported. */
  createAnalytics(): EventSink;
  managers: ManagerFactories;
  createRootView(): unknown;
  reload?(): void;
}

/** The file lies beside the page; what comes later is taken then. */
const BUILD_PATIENCE = 1000;

async function readBuildFile(): Promise<DeviceDetails> {
  try {
    const response = await fetch('config.json');
    if (!response.ok) throw new Error(response.statusText);
    // The `await` keeps a malformed body inside this `try`; without it the rejection would escape
    // the `catch`.
    return await response.json();
  } catch (error) {
    console.log('[App] No build file', error);
    return {};
  }
}

/** Every request and every report names the build. */
function takeBuild(details: DeviceDetails) {
  app.deviceDetails = details;
  // A build of 7 or "7" becomes "7"; a missing or empty one becomes the number 0.
  runtime.BUILD_VERSION = details.build ? String(details.build) : 0;
  runtime.DATE_VERSION = details.date ?? 'unknown';
}

/** Creates every manager in its fixed order and then the root view; a failing manager ends the start. */
export class Application {
  /** On its way from the beginning. */
  private readonly buildFile = readBuildFile();

  constructor(private readonly options: ApplicationOptions) {}

  async init() {
    LoadingScreenManager.getInstance().updateProgress(45);
    try {
      const analytics = this.options.createAnalytics();
      await this.logDeviceData(analytics);
      staticOverrides();
      // The root view is requested only when every manager exists. When one has failed,
      // `createManagers` has already shown the error screen.
      if (this.createManagers(analytics)) this.options.createRootView();
    } catch (error) {
      // Reached by errors outside the managers' loop, such as one thrown while the root view is
      // made.
      this.showFailure(error);
    }
  }

  private async logDeviceData(analytics: EventSink) {
    const { device, build } = this.options.platform;
    // Sets the defaults first, so the build fields are filled even if the file comes late.
    takeBuild({});
    // The limit ends only the waiting. `takeBuild` stays attached to the request, so a file that
    // arrives after two seconds still replaces the defaults, though `Webview_Loaded` has by then
    // been logged with build 0.
    await waitAtMost(this.buildFile.then(takeBuild), BUILD_PATIENCE);
    const { platform, model, version, manufacturer, formFactor } = device;
    analytics.logEvent('Device', { platform, model, version, manufacturer, formFactor });
    analytics.logEvent('Webview_Loaded', {
      client: build.version,
      build: runtime.BUILD_VERSION,
      player_id: device.sharedId.toLowerCase(),
      buildDate: build.buildDate,
      installDate: build.installDate,
      userDeviceTag: device.deviceTag,
    });
  }

  /** Whether all of them exist now. */
  private createManagers(analytics: EventSink): boolean {
    const managers = app.Managers as object as Record<string, unknown>;
    let step = 1;
    let failure: { error: string; errorMessage: string } | undefined;
    try {
      for (const name of MANAGER_ORDER) {
        // Stored at once, so a factory later in the order can already find this manager in
        // `app.Managers`.
        managers[name] = this.options.managers[name]();
        // Counted only after success: if the third factory throws, the step stays at 3 and names
        // the culprit's place.
        step++;
      }
    } catch (error) {
      // Anything can be thrown, even null. What has no name or message is reported as `Unknown`.
      const { name, message } = (error ?? {}) as Partial<Error>;
      console.error(`[App] Failed to initialize manager: ${message}`);
      failure = { error: name || 'Unknown', errorMessage: message || 'Unknown' };
    }
    // Also runs after a failure, since the identifiers manager may have been created before the
    // one that failed.
    this.logIdentifiers(analytics);
    const report = { ...failure, step, supportsES6: supportsES6() };
    analytics.logEvent('Managers_Loaded', report);
    if (failure) this.showFailure(report);
    return !failure;
  }

  private logIdentifiers(analytics: EventSink) {
    // Missing when the creation has failed before it.
    app.Managers.identifiers?.getIdentifiers().then(
      identifiers => identifiers && analytics.logEvent('Identifiers', identifiers),
      () => undefined,
    );
  }

  private showFailure(report: unknown) {
    console.error('[app]', 'failed to initialise managers', report);
    ErrorScreenManager.getInstance().showErrorMessage({
      title: 'An error occurred',
      message: 'Failed to initialise managers',
      messageCTA: 'Reload',
      onClick: this.options.reload ?? (() => location.reload()),
    });
    // Comes last, so the error message is already set when the loading screen is taken away.
    LoadingScreenManager.getInstance().hideLoadingScreen();
  }
}
