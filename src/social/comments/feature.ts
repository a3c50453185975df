/*
 * Registers the comment client and the comment view manager with the app, and lets the views load
 * in a quiet moment. The client reaches the gateway, the player and analytics through callbacks.
 */
import { feature } from '../../app/feature';
import { app } from '../../app/registry';
import { chatApiVersion, serverPort, serverUrl } from '../../config/environments';
import { reportMenus } from '../menus/report-menus';
import { ServerChat } from './server-chat';
import { StoryChatManager } from './story-chat-manager';

/** Comments on episodes and choices, and the menus that report stories and streams. */
export const comments = feature({
  managers: {
    serverChat: () =>
      new ServerChat(serverUrl, serverPort, chatApiVersion, {
        send: (url, request) => app.Managers.serverGateway.send(url, request),
        // Looked up at each call, so every request carries the identity that holds at that moment.
        player: () => app.user.userData,
        logEvent: (name, parameters) => app.Managers.analytics.logEvent(name, parameters),
      }),
    storyChat: () => new StoryChatManager(),
  },
  createModels() {
    app.reportMenus = reportMenus;
  },
  whenQuiet: () => app.Managers.storyChat.prepare(),
});
