import { feature } from '../app/feature';
import { LiveChatManager } from './bridge/live-chat-manager';

export const chat = feature({
  managers: { liveChatManager: () => new LiveChatManager() },
  screens: { ChatSystem: async options => (await import('./host/chat-system')).ChatSystem.create(options) },
});
