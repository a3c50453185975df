import type { LinkData } from '../../contracts/links';
import type { BookId, EpisodeId } from '../../contracts/story-content';
import { INVITE_TYPE } from '../config/enumerations';
import { runtime } from '../config/runtime';
import { log } from '../core/log';
import { waitAtMost, waitUntil } from '../core/timing/waits';
import { showNotice } from '../core/ui/dialogs/notification-modal';
import { platform } from '../platform/platform';
import { readerActivity, tapsSoFar } from './reader-activity';
import { app } from './registry';
import { noticeNetworkFailure } from './tell-network-failure';
import { answerTo, mayLead } from './where-it-leads';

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
/** For the opening link's data; a link that is known later leads away from the first screen. */
const LINK_PATIENCE = 3000;

/** They share the app itself, which is open. */
const APP_SHARES: (string | undefined)[] = [INVITE_TYPE.RewardModal, INVITE_TYPE.MultiplayerCreative];

const loadLinks = () => import('./links/follow-link');
let following: Promise<boolean> | undefined;
let arriving: Promise<unknown> | undefined;

export const hasPendingLink = () => Object.keys(app.branchRedirectData ?? {}).length > 0;

/**
 * Asks for the link that has opened the app, or brought it back to the front. The service tells at once when there is
 * none.
 */
export async function checkBranch() {
  const wasStarting = readerActivity() === 'starting';
  const taps = tapsSoFar();
  const asked = runtime.BRANCHIO_ENABLED ? platform.links?.initSession() : undefined;
  const session = branchInit(asked);
  if (asked) arriving = session;
  // The start follows a link that comes before its first screen opens.
  if (!(await session) || !app.getInstance?.().hasStarted) return;
  const hasJustTappedIt = !wasStarting && tapsSoFar() === taps;
  if (mayLead(hasJustTappedIt ? 'asked' : 'late', taps)) await lead();
}

/**
 * One session of the link service. Its link is taken as soon as there is a player to whom it can belong. Tells whether
 * there was one.
 */
async function branchInit(asked?: Promise<LinkData>) {
  const hasPlayer = () => Boolean(app.user?.userData.id);
  try {
    const [data, code] = await Promise.all([
      asked,
      asked && loadLinks(),
      waitUntil(hasPlayer, PLAYER_POLL, () => false),
    ]);
    await app.Managers.serverGateway.whenAuthorized();
    const isTaken = data ? code?.takeLinkData(data) : false;
    platform.links?.setIdentity?.(app.user.userData.id);
    return isTaken;
  } catch (error) {
    log.error('BRANCH Deep Link error: ', error);
  }
}

/** A start's first screen is the one to which its link leads. */
export async function whenLinkArrived() {
  if (!arriving) return;
  arriving = waitAtMost(arriving, LINK_PATIENCE);
  await arriving;
}

/** Whether nobody loses anything by a link to a place that can't be entered: its reader only gets a notice then. */
export async function mayLeaveFor(link: PendingLink): Promise<boolean> {
  if (answerTo('asked') !== 'go if it exists') return true;
  try {
    const { isThere } = await loadLinks();
    if (await isThere(link)) return true;
    if (!APP_SHARES.includes(link.share_type)) showNotice('This could not be opened.');
  } catch (error) {
    log.warn('[LINK] Nobody can tell whether its place exists.', error);
    void noticeNetworkFailure();
  }
  return false;
}

/**
 * Follows the pending link, once; whoever asks meanwhile gets the same answer. Tells whether it led somewhere.
 * `mayStay`: the reader hasn't left their place yet, and keeps it when the link's is gone.
 */
export async function redirect(mayStay = false): Promise<boolean> {
  const link = app.branchRedirectData;
  if (!link || !app.user.isTutorialComplete('avatar')) return following ?? false;
  app.branchRedirectData = undefined;
  const own = loadLinks()
    .then(async ({ followLink }) => {
      // An entry into a room finds that out by itself.
      const isAsked = mayStay && link.share_type !== INVITE_TYPE.Multiplayer;
      return isAsked && !(await mayLeaveFor(link)) ? true : followLink(link, mayStay);
    })
    .catch(error => {
      log.error('[LINK] The link could not be followed.', error);
      return false;
    });
  following = own;
  await own;
  if (following === own) following = undefined;
  return own;
}

/** Leads to the pending link now. A newcomer's first run ends for it, and follows it then. */
export async function lead(): Promise<boolean> {
  if (app.user.isTutorialComplete('avatar')) return redirect(true);
  await app.getInstance().showMainScreen();
  return true;
}

app.followLinkData = async data => {
  (await loadLinks()).initBranchData(data);
  return lead();
};
