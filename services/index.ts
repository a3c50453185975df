import type { EventCounterApi } from '../contracts/event-counter';
import type { FlagServiceApi } from '../contracts/flag-service';
import type { PhoneStoreApi } from '../contracts/phone-store';
import { abTests } from './ab/ab-tests';
import { analytics, errorReports } from './analytics/analytics';
import { assets } from './assets/assets';
import { avatars } from './avatars/avatars';
import { chatServers } from './chat/chat-servers';
import { changes } from './configuration/configuration';
import { flagService } from './configuration/flag-service';
import { engine } from './engine/engine';
import { eventCounter } from './engine/events';
import { episodes } from './episodes/episodes';
import { gameServer } from './game-server/game-server';
import { identity } from './identity/identity';
import { images } from './images/images';
import { libraryReport } from './library-report';
import { links } from './links/links';
import { live } from './live/live';
import { phoneStore } from './phone-store/phone-store';
import { type Service, serve, service } from './plumbing/framework';
import { pushService } from './push/send-push';
import { recommender } from './recommender/recommender';
import type { ServiceTools } from './tools';
import { website } from './website';

/** Every server that the app talks to, each under its own path prefix. */
export const services = (tools: ServiceTools): Service[] => [
  ...gameServer(tools),
  engine(tools),
  identity(tools),
  ...live(tools),
  ...chatServers(tools),
  images(),
  episodes,
  libraryReport,
  abTests,
  ...recommender,
  ...links,
  ...pushService(tools),
  service('/assets', assets, avatars),
  // The editor looks for an uploaded character's faces at the root of its picture's host.
  service('/avatar', { 'GET /*': avatars['GET /prod/avatar/*'] }),
  serve<EventCounterApi>('/vision')(eventCounter),
  service('/analytics', analytics),
  service('/errors', errorReports),
  service('/configuration', changes),
  serve<FlagServiceApi>('/flags')(flagService),
  serve<PhoneStoreApi>('/phone-store')(phoneStore),
  service('/website', website),
];
