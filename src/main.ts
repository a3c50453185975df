import { Application } from './app/application';
import { StartUp } from './app/start-up';
import { platform } from './platform/platform';
import { startSimulatedPhone } from './platform/simulated-phone';
import { norvanStorage } from './storage/norvan-storage';

Object.assign(platform, await startSimulatedPhone());

const application = new Application({
  platform,
  createAnalytics: () => ({ logEvent: (name, parameters) => console.log('[ANALYTICS]', name, parameters) }),
  managers: {},
  createRootView: () => undefined,
});

const startUp = new StartUp({
  platform,
  store: norvanStorage,
  callbacks: [],
  init: () => application.init(),
});

document.body.classList.add(/Android/.test(navigator.userAgent) ? 'android' : 'ios');
platform.on('deviceready', () => void startUp.deviceReady());
