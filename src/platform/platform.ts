import type { ChatPort } from './ports/chat-port';
import type { ErrorReportsPort } from './ports/error-reports-port';
import type { AttributionPort, ProductAnalyticsPort } from './ports/event-ports';
import type { FlagsPort } from './ports/flags-port';
import type { HttpPort } from './ports/http-port';
import type { LinksPort } from './ports/links-port';
import type { PurchasesPort } from './ports/purchases-port';
import type { DevicePushPort, PushServicePort } from './ports/push-ports';
import type { VideoPort } from './ports/video-port';

/** Events of the phone's shell, sent to the document; those of its keyboard go to the window. */
export type DeviceEvent = 'deviceready' | 'pause' | 'resign' | 'resume' | 'offline' | 'online' | 'backbutton';

export interface DeviceInformation {
  platform: string;
  model: string;
  version: string;
  manufacturer: string;
  formFactor: string;
  isVirtual: boolean;
  serial: string;
  uniqueId: string;
  /** Becomes the player's `serverId`: a credential, never shown or logged. */
  nativeUniqueId: string;
  /** Becomes the player's `playerId`. */
  sharedId: string;
  deviceTag: string;
}

export interface BuildInformation {
  packageName: string;
  basePackageName: string;
  displayName: string;
  name: string;
  version: string;
  versionCode: number;
  debug: boolean;
  buildType: string;
  flavour: string;
  buildDate: string;
  installDate: string;
}

/** The phone's own key and value storage; it outlives the web view's. */
export interface NativeStorage {
  get(key: string): Promise<string | undefined>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
}

/** One of several numbers or addresses of a contact. */
export interface ContactField {
  id: string;
  /** "mobile", "home", … */
  type: string;
  value: string;
}

export interface Contact {
  id: string;
  firstName: string;
  middleName: string;
  familyName: string;
  displayName: string;
  phoneNumbers: ContactField[];
  emails: ContactField[];
}

export interface ContactsPermission {
  read: boolean;
  write: boolean;
}

export interface ContactsPort {
  hasPermission(): Promise<ContactsPermission>;
  requestPermission(): Promise<ContactsPermission>;
  /** Everybody in the phone's book, with the fields that are asked for. */
  find(fields: (keyof Contact)[]): Promise<Contact[]>;
  /** The system's picker. */
  pick(): Promise<Contact>;
}

export interface ShareContent {
  url?: string;
  text?: string;
  title?: string;
  files?: string[];
}

export interface ShareResult {
  /** The app that the reader chose. */
  app?: string;
  completed: boolean;
}

/** The social network's kit: sign-in, sharing and app tracking. Each operation fails when the kit refuses. */
export interface SocialPort {
  requestAppTracking(): Promise<unknown>;
  login(permissions: string[]): Promise<void>;
  logout(): Promise<void>;
  openFriendFinder(): Promise<void>;
  shareMedia(files: string[]): Promise<void>;
  getLoginStatus(): Promise<unknown>;
  getAccessToken(): Promise<unknown>;
  getDeferredApplink(): Promise<unknown>;
  logEvent(name: string, parameters?: Record<string, unknown>): void;
  /** An event that the network itself defines. */
  logAppEvent(name: string, parameters?: Record<string, unknown>): void;
  logPurchase(value: number, currency: string, parameters?: Record<string, unknown>): void;
}

/**
 * What the phone offers, one typed port each. A port that may be missing on a device is optional, and its
 * users say what happens then.
 */
export interface Platform {
  device: DeviceInformation;
  build: BuildInformation;
  /** Listens to the shell; "deviceready" also reaches listeners that come late. Returns the remover. */
  on(event: DeviceEvent, listener: (event: Event) => void): () => void;
  exitApp(): void;
  keepAwake(awake: boolean): void;
  storage?: NativeStorage;
  /** The phone's HTTP client, which shows cookies; without it the web view asks and keeps them. */
  http?: HttpPort;
  /** A native alert with one button; resolves when it is dismissed. */
  alert?(title: string, message: string, button: string): Promise<void>;
  dismissAlerts?(which: 'newest' | 'all'): Promise<void>;
  contacts?: ContactsPort;
  /** The SMS composer; it fails when nothing was sent. */
  composeMessage?(numbers: string[], text: string): Promise<void>;
  /** The share sheet; resolves when it has closed. */
  share(content: ShareContent): Promise<ShareResult>;
  /** Resolves with the file's address. */
  writeTempFile(blob: Blob, name: string): Promise<string>;
  push?: DevicePushPort;
  pushService?: PushServicePort;
  /** A tap on a notification has started the app. */
  isStartedByNotification?: boolean;
  requestAppReview?(): Promise<void>;
  /** Advertising and vendor identifiers of the device. */
  readIdentifiers?(): Promise<Record<string, string>>;
  purchases?: PurchasesPort;
  social?: SocialPort;
  productAnalytics?: ProductAnalyticsPort;
  attribution?: AttributionPort;
  links?: LinksPort;
  /** Addresses of the product's own host that open the app. A later listener replaces the earlier one. */
  universalLinks?: { listen(listener: (address: string | undefined) => void): void };
  /** The system browser's view inside the app, which shares the browser's sign-ins; iOS has one. */
  browserView?: { isAvailable(): Promise<boolean>; show(address: string): void; hide(): void };
  flags?: FlagsPort;
  video?: VideoPort;
  connectChat?: ChatPort;
  errorReports?: ErrorReportsPort;
  /** The store's updates of the app. */
  updates?: { isAvailable(): Promise<boolean>; start(): Promise<void> };
  /** Whether the phone has an app for addresses of this scheme. */
  canOpenApp?(scheme: string): Promise<boolean>;
  openApp?(scheme: string): Promise<void>;
  /** Opens a page in a window inside the app. */
  openInApp(address: string, target?: string, features?: string): void;
  /** Opens a page in the phone's browser. */
  openInBrowser(address: string, target?: string, features?: string): void;
}

/** The phone that the app runs on. The composition root chooses it before anything else runs. */
export const platform = {} as Platform;
