import { configure, makeAutoObservable, observable } from 'mobx';
import type { ChatConfig, UnreadMap } from '../../../contracts/group-chat';
import type { ChannelQuery } from '../../../contracts/hosted-chat';
import type { KeyboardVisibility } from '../../package/kit/hooks/keyboard-service';
import { getCSSValue } from '../../package/kit/utilities/get-css-value';
import { deviceStorage } from '../../platform/device-storage';
import { UnsentText } from '../../storage/unsent-text';
import type { ChatChannelLayout } from './tables';

// What stands behind the views, such as an open channel, assigns its own fields directly.
configure({ enforceActions: 'never' });

const TOKEN_KEY = 'userChatToken';
const TOKEN_OWNER_KEY = 'userChatTokenOwner';
const FOLDED_KEY = 'foldedChannels';

export interface ChatUserData {
  id: string;
  name: string;
  avatarURL: string;
  playerId: string;
  /** A credential: never logged. */
  serverId: string;
}

export interface ChannelKey {
  id: string;
  type: string;
}

const unsentText = (channelId: string) => new UnsentText(`chat/${channelId}`);

/** Those since the chat was last opened; the device may have older ones. What the last visit sent may still return. */
const unsentTexts = observable.map<string, string>();

/** Drops the stored token when it was issued for another account. */
export function forgetForeignToken(accountId: string) {
  if (deviceStorage.getItem(TOKEN_OWNER_KEY) !== accountId) deviceStorage.removeItem(TOKEN_KEY);
  deviceStorage.setItem(TOKEN_OWNER_KEY, accountId);
}

/** What all components of one chat read and write. */
export class ChatStore {
  currentUserData: ChatUserData | undefined = undefined;
  chatConfig: ChatConfig | null = null;
  keyboardVisibility: Partial<KeyboardVisibility> & { height: number } = { visible: false, height: 0 };
  /** The height of what lies between the keyboard and the composer. */
  keyboardFooterOffset = '0px';
  unreadMessages: UnreadMap | undefined = undefined;
  channelListParams: ChannelQuery | undefined = undefined;
  isChannelVisible = false;
  isChannelDetailVisible = false;
  channelToShow: ChannelKey | undefined = undefined;
  messageToShow: { id: string; parentId?: string } | undefined = undefined;
  channelLayout: ChatChannelLayout | undefined = undefined;
  hideChatInputComponent = false;
  willMessageInputFocused = false;
  willCheersButtonVisible = false;
  private token: string | undefined = undefined;

  constructor() {
    unsentTexts.clear();
    // Local storage tells nobody of a change, so the token must not be cached.
    makeAutoObservable(this, { userToken: false }, { autoBind: true, deep: false });
  }

  set(changes: Partial<ChatStore>) {
    Object.assign(this, changes);
  }

  get isUserAuthorized() {
    return this.currentUserData !== undefined;
  }

  /** A store without a token of its own answers with the one that the group chat stored last. */
  get userToken() {
    return this.token ?? deviceStorage.getItem(TOKEN_KEY) ?? undefined;
  }

  get keyboardHeight() {
    const { height } = this.keyboardVisibility;
    if (height === 0) return 0;
    return height - getCSSValue(`calc(${this.keyboardFooterOffset} + env(safe-area-inset-bottom, 0px))`);
  }

  setUserToken(token: string) {
    this.token = token;
    deviceStorage.setItem(TOKEN_KEY, token);
  }

  getUnreadMessagesByChannelId(channelId: string) {
    return this.unreadMessages?.[channelId] || 0;
  }

  clearMessageToShow() {
    this.set({ messageToShow: undefined, channelToShow: undefined });
  }

  getEditMessageTextByChannel(channelId: string) {
    const unsent = unsentText(channelId);
    return unsentTexts.get(unsent.key) ?? unsent.read();
  }

  setEditMessageTextByChannel(channelId: string | undefined, text = '') {
    if (!channelId) return;
    const unsent = unsentText(channelId);
    unsentTexts.set(unsent.key, text);
    unsent.keep(text);
  }

  /** What belongs to an unsent text is kept like it. */
  getUnsentList<Item>(key: string): Item[] {
    return JSON.parse(this.getEditMessageTextByChannel(key) || '[]');
  }

  setUnsentList(key: string, items: unknown[]) {
    this.setEditMessageTextByChannel(key, items.length > 0 ? JSON.stringify(items) : '');
  }

  getFoldedChannelGroupsState(): Record<string, boolean> {
    try {
      return { ...JSON.parse(deviceStorage.getItem(FOLDED_KEY) ?? '{}') };
    } catch (error) {
      console.error('getFoldedChannelGroupsState: error parsing foldedChannels', error);
      return {};
    }
  }

  setFoldedChannelGroupsState(folded: Record<string, boolean>) {
    deviceStorage.setItem(FOLDED_KEY, JSON.stringify(folded));
  }
}
