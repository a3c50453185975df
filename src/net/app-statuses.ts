import type { HttpReply } from './http-client';

/** A message that the server puts above the whole app. */
export interface ServerAlert {
  title: string;
  message: string;
  button: string;
}

/** What the shell does about statuses that concern the whole app. */
export interface AppStatusHooks {
  showMaintenanceScreen(show: boolean): void;
  anotherDeviceLogin(): void;
  /** Pulls the player's data once a browse screen shows. */
  requestSync(): void;
  forceUpdate(): void;
}

const isAlert = (body: unknown): body is ServerAlert =>
  typeof body === 'object' && body !== null && 'message' in body;

/** Acts on the statuses that mean the same whatever was asked; the request goes its own way besides. */
export class AppStatuses {
  /** The login that holds: none before the first, nor while another one is under way. */
  login: object | undefined;

  constructor(
    private readonly hooks: AppStatusHooks,
    private readonly displayAlert: (alert: ServerAlert) => void,
  ) {}

  /** `login`: the one that held when the request went out. */
  react({ status, body }: HttpReply, login: object | undefined) {
    switch (status) {
      case 503:
        return this.hooks.showMaintenanceScreen(true);
      case 455:
        // A login makes this device the active one: what was refused before it says nothing about now.
        if (!login || login !== this.login) return;
        console.warn('[SERVER] The player signed in on another device.');
        return this.hooks.anotherDeviceLogin();
      case 460:
        console.warn('[SERVER] The server has newer player data.');
        return this.hooks.requestSync();
      case 467:
        if (isAlert(body)) this.displayAlert(body);
        return;
      case 499:
        return this.hooks.forceUpdate();
    }
  }
}
