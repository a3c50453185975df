/*
 * Ties the React group chat to the app's own screens. Opening mounts the chat into the screen's
 * element with the current user and a set of callbacks, through which it reaches profiles, the
 * router, dialogs, analytics and the header; closing disposes of that mount. `update()` only
 * stores the options, which are read when the screen opens.
 */
import { app } from '../../app/registry';
import { NETWORK_FAILURE } from '../../config/texts';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { Screen } from '../../core/ui/screen';
import type { Disposer } from '../../package/mount-types';
import { chatUserOf } from '../api/chat-user';
import type { ChatCallbacks } from '../hooks/contexts';
import { openBranchLink, openBrowserLink, shareMessageLink } from './chat-links';
import { renderChatSystemScreen } from './render-chat-system-screen';

/**
 * This adds to the registry's types only and registers nothing at run time.
 */
declare module '../../app/registry' {
  interface Views {
    chatSystem: ChatSystem;
  }
}

/** `message` and `channel` only name the route's first segment. */
interface ChatSystemOptions {
  message?: string;
  channel?: string;
  channelId?: string | null;
  messageId?: string | null;
}

const ROUTE = 'chat_system';

/** The screen of the group chat. Every showing is a fresh mount with a connection of its own. */
export class ChatSystem extends Screen {
  private dispose: Disposer | undefined;
  private readonly dialog = new AlertModal();
  /** Resolves when the dialog is free for the next message. */
  private shown: Promise<unknown> = Promise.resolve();

  private readonly callbacks: ChatCallbacks = {
    openPlayerProfile(id) {
      // An id passes if 32 lower-case hex digits remain without its hyphens, and is then handed on
      // with the hyphens it had. Anything else is only logged.
      if (/^[\da-f]{32}$/.test(id.replaceAll('-', ''))) void app.viewPlayerProfile(null, null, id);
      else console.debug('[ChatSystem] That is no account id:', id);
    },
    onExit: () => void this.leave(),
    // A reload shows what was seen last.
    onChannelChange(id) {
      const { router } = app.getInstance();
      // The route stays as it is if it already contains the id, which keeps a longer one intact.
      // Without an id it goes back to the bare "chat_system".
      if (!id || !router.current.includes(id)) router.replace(id ? `${ROUTE}/channel/${id}` : ROUTE);
    },
    shareMessageLink,
    showMessageDialog: text => {
      const open = () => this.dialog.open(text);
      // `open` is given for both outcomes, so a dialog that failed doesn't block those queued
      // after it.
      this.shown = this.shown.then(open, open);
      return this.shown;
    },
    openBrowserLink,
    openBranchLink,
    sendAnalyticsEvent: (name, parameters, data) =>
      app.Managers.analytics.logEvent(name, { ...parameters }, data),
    toggleScreenHeader: isShown => app.header.show(isShown),
  };

  constructor(private options: ChatSystemOptions) {
    super();
  }

  override get className() {
    return 'chat-system-screen';
  }

  update(options: ChatSystemOptions) {
    this.options = options;
  }

  override didOpen() {
    this.el.classList.add('fullscreen');
    app.header.configureHeader({ title: 'Chat' });
    this.dispose = renderChatSystemScreen({
      container: this.el,
      userToConnect: chatUserOf(app.user),
      callbacks: this.callbacks,
      showMessageById: this.options.messageId || undefined,
      showChannelById: this.options.channelId || undefined,
    });
    app.footer.unlockButtons(true, true);
  }

  /**
   * Clearing the field lets this be called more than once, while each mount is disposed of a
   * single time.
   */
  override didClose() {
    this.dispose?.();
    this.dispose = undefined;
  }

  /**
   * The chat is taken down before the switch of screens, and the notice waits until that switch
   * has finished.
   */
  private async leave() {
    this.didClose();
    await app.getInstance().showDiscoveryNewScreen();
    showNotice(NETWORK_FAILURE);
  }
}
