import type { ChatEvent, ChatUser, HostedChatApi } from '../../../contracts/hosted-chat';

/** The status is 0 when no answer came in time. */
export class ChatFailure extends Error {
  override readonly name = 'ChatFailure';

  constructor(
    readonly status: number,
    /** The service's own words. */
    readonly reason?: string,
  ) {
    super(`The chat service answered ${status || 'nothing'}`);
  }
}

export interface ChatConnectionOptions {
  apiKey: string;
  user: ChatUser;
  token: string;
  /** Called when the service no longer takes the token, such as after a new password. */
  renewToken?(): Promise<string>;
  /** Milliseconds, for the first connection and for each operation. */
  timeout: number;
  /** Each connection, also one that was restored, begins with "connection.ok". */
  onEvent(event: ChatEvent): void;
}

/** One user's connection to the hosted chat service. It restores itself until it is closed. */
export interface ChatConnection {
  /** Fails with a `ChatFailure`. */
  ask<Name extends keyof HostedChatApi>(
    name: Name,
    request: HostedChatApi[Name]['request'],
  ): Promise<HostedChatApi[Name]['answer']>;
  close(): void;
}

export type ChatPort = (options: ChatConnectionOptions) => Promise<ChatConnection>;
