import { createContext, use } from 'react';
import type { ChatStore } from '../api/chat-store';
import type { ChatChannelLayout } from '../api/tables';
import type { Channel } from '../client/channel';
import type { ChannelSession } from '../client/channel-session';
import type { ChatClient } from '../client/chat-client';

/** The chat's only way into the app. Each screen gives those that it can answer. */
export interface ChatCallbacks {
  openPlayerProfile?(norvanId: string): void;
  openPlayerProfileWithContext?(profile: { norvanId: string; channelId: string }): unknown;
  /** Offers to report a line of the room's chat. */
  reportMessage?(message: { messageId: string; message: string; messageUserId: string }): unknown;
  onExit?(): void;
  /** Told the channel that the user opens; nothing when they are back at the list. */
  onChannelChange?(channelId?: string): void;
  /** Resolves with the link; fails when there is none. */
  shareMessageLink?(message: { channelId?: string; messageId?: string }): Promise<string>;
  showMessageDialog?(text: string): Promise<unknown>;
  openBrowserLink?(address: string): void;
  openBranchLink?(address: string): unknown;
  sendAnalyticsEvent?(name: string, parameters: object, data: Record<string, string | undefined>): void;
  toggleScreenHeader?(isShown: boolean): void;
  onChannelLayoutChange?(layout: ChatChannelLayout): void;
  onCheersClick?(): void;
}

export interface ChatContainer {
  client: ChatClient;
  /** None while the list shows. */
  activeChannel?: Channel;
  setActiveChannel(channel?: Channel): void;
}

export const StoreContext = createContext({} as ChatStore);
export const CallbacksContext = createContext<ChatCallbacks>({});
export const ChatContext = createContext({} as ChatContainer);
export const SessionContext = createContext({} as ChannelSession);

export const useChatStore = () => use(StoreContext);
export const useCallbacks = () => use(CallbacksContext);
export const useChat = () => use(ChatContext);
export const useSession = () => use(SessionContext);
