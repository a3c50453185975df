import type { LinkData } from '../../contracts/links';
import type { BookId, EpisodeId } from '../../contracts/story-content';
import { runtime } from '../config/runtime';
import { log } from '../core/log';
import { replaceTimer } from '../core/timing/replace-timer';
import { platform } from '../platform/platform';
import { app } from './registry';

/** Where a link, a notification or the first run wants to lead. */
export interface PendingLink {
  share_type?: string;
  story?: BookId;
  episode?: EpisodeId;
  version?: string;
  isPrompt?: unknown;
  multiplayerId?: string;
  event_id?: string;
  /** The sharer. */
  player_id?: string;
  shared_player_id?: string | null;
  shared_creator_id?: string | number | null;
  shared_user_name?: string | null;
  messageId?: string;
  channelId?: string;
  /** The tab of a profile. */
  forceTab?: string;
}

declare module './registry' {
  interface App {
    /** Followed once the start and the first run are over. */
    branchRedirectData?: PendingLink;
    /** Follows a link that was tapped inside the app. */
    followLinkData(data: LinkData): Promise<boolean>;
  }
}

const PLAYER_POLL = 200;

const loadLinks = () => import('./links/follow-link');
let following: Promise<boolean> | undefined;

export const hasPendingLink = () => Object.keys(app.branchRedirectData ?? {}).length > 0;

/** Asks for the opening link as soon as there is a player to whom it can belong. */
export function checkBranch() {
  if (app.user?.userData.id) void branchInit();
  else replaceTimer(checkBranch, 'player', PLAYER_POLL, checkBranch);
}

/** One session of the link service. */
export async function branchInit() {
  const links = runtime.BRANCHIO_ENABLED ? platform.links : undefined;
  try {
    const data = (await links?.initSession()) ?? {};
    const [code] = await Promise.all([
      Object.keys(data).length > 0 ? loadLinks() : undefined,
      app.Managers.serverGateway.whenAuthorized(),
    ]);
    code?.takeLinkData(data);
    links?.setIdentity?.(app.user.userData.id);
  } catch (error) {
    log.error('BRANCH Deep Link error: ', error);
  }
  if (app.getInstance?.().initialized) await redirect();
}

/** Follows the pending link, once; whoever asks meanwhile gets the same answer. Tells whether it led somewhere. */
export async function redirect(): Promise<boolean> {
  const link = app.branchRedirectData;
  if (!link || !app.user.isTutorialComplete('avatar')) return following ?? false;
  app.branchRedirectData = undefined;
  const own = loadLinks()
    .then(({ followLink }) => followLink(link))
    .catch(error => {
      log.error('[LINK] The link could not be followed.', error);
      return false;
    });
  following = own;
  await own;
  if (following === own) following = undefined;
  return own;
}

app.followLinkData = async data => {
  (await loadLinks()).initBranchData(data);
  return redirect();
};
