import type { LinkData } from '../../contracts/links';
import type { BookId, EpisodeId } from '../../contracts/story-content';
import { runtime } from '../config/runtime';
import { log } from '../core/log';
import { waitAtMost, waitUntil } from '../core/timing/waits';
import { platform } from '../platform/platform';
import { type ReaderActivity, readerActivity } from './reader-activity';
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
/** For the opening link's data; a link that is known later leads away from the first screen. */
const LINK_PATIENCE = 3000;

const loadLinks = () => import('./links/follow-link');
let following: Promise<boolean> | undefined;
let arriving: Promise<unknown> | undefined;

export const hasPendingLink = () => Object.keys(app.branchRedirectData ?? {}).length > 0;

const BUSY = new Set<ReaderActivity>(['reading', 'room', 'writing']);
const isBusy = () => BUSY.has(readerActivity());

/**
 * Asks for the link that has opened the app. The service tells at once when there is none. A link that is known only
 * after the reader has begun a story waits for their next visit of the feed.
 */
export async function checkBranch() {
  const wasBusy = isBusy();
  const asked = runtime.BRANCHIO_ENABLED ? platform.links?.initSession() : undefined;
  const session = branchInit(asked);
  if (asked) arriving = session;
  await session;
  if (app.getInstance?.().initialized && (wasBusy || !isBusy())) await redirect();
}

/** One session of the link service. Its link is taken as soon as there is a player to whom it can belong. */
async function branchInit(asked?: Promise<LinkData>) {
  const hasPlayer = () => Boolean(app.user?.userData.id);
  try {
    const [data, code] = await Promise.all([
      asked,
      asked && loadLinks(),
      waitUntil(hasPlayer, PLAYER_POLL, () => false),
    ]);
    await app.Managers.serverGateway.whenAuthorized();
    if (data) code?.takeLinkData(data);
    platform.links?.setIdentity?.(app.user.userData.id);
  } catch (error) {
    log.error('BRANCH Deep Link error: ', error);
  }
}

/** A start's first screen is the one to which its link leads. A newcomer's first run comes before that. */
export async function whenLinkArrived() {
  if (!arriving || !app.user.isTutorialComplete('avatar')) return;
  arriving = waitAtMost(arriving, LINK_PATIENCE);
  await arriving;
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
