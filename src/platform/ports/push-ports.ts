/** Any other status means that the reader can still be asked. */
export const PERMISSION = { Undecided: 0, Denied: 1, Authorized: 2, Provisional: 3 } as const;

export interface PermissionState {
  isEnabled: boolean;
  status: number;
}

/** A notification as the phone delivers it. Its fields come from outside. */
export interface NotificationRecord {
  title?: string;
  message?: string;
  body?: string;
  image?: string;
  type?: string;
  /** The server's payload, and the phone's own `foreground` and `coldstart`. */
  additionalData?: Record<string, unknown>;
}

/** The push service's client: the permission prompt, the reader's tags and their link to the player. */
export interface PushServicePort {
  initialize(options: {
    logLevel: number;
    alertLevel: number;
    onClick(event: unknown): void;
    /** Whether the client itself shows a notification that arrives while the app is in front. */
    showsInForeground(): boolean;
  }): Promise<void>;
  hasPermission(): Promise<boolean>;
  getNativeStatus(): Promise<number>;
  canRequestPermission(): Promise<boolean>;
  /** Resolves when the prompt is answered. */
  requestPermission(options: { force: boolean; fallbackToSettings: boolean }): Promise<unknown>;
  getTags(): Promise<Record<string, string>>;
  addTag(name: string, value: string | number): Promise<void>;
  login(externalId: string): Promise<void>;
}

export interface PushListeners {
  registration(record: { registrationType: string; registrationId: string }): void;
  notification(record: NotificationRecord): void;
}

export interface PushRegistration {
  clearAllNotifications(): Promise<void>;
}

/** The phone's own side of push notifications. */
export interface DevicePushPort {
  /** The listeners replace those of an earlier call. */
  init(options: Record<string, object>, listeners: PushListeners): Promise<PushRegistration>;
  createChannel(channel: {
    id: string;
    description: string;
    importance: number;
    vibration: boolean;
  }): Promise<void>;
  hasPermission(): Promise<PermissionState>;
  openSettings(): Promise<void>;
  /** Android only. */
  setGeneralNotifications(value: 0 | 1): Promise<void>;
  getGeneralNotifications(): Promise<number>;
}
