/*
 * Registers the chat with the app; the manager reads `app.user` through a function, and the
 * screen's module loads on demand.
 */
import { feature } from '../app/feature';
import { app } from '../app/registry';
import { LiveChatManager } from './bridge/live-chat-manager';

export const chat = feature({
  managers: { liveChatManager: () => new LiveChatManager(() => app.user) },
  screens: {
    ChatSystem: async options => (await import('./screens/chat-system')).ChatSystem.create(options),
  },
});
