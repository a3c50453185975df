/*
 * Makes short links and offers them in the platform's share sheet. Each operation gathers a Link,
 * and shortLink asks the game server for texts, has describe turn them into content and creates
 * the address, with a second one when a web page is given. makeLink tells the reader of a failure
 * and rejects. With noShare the address is returned and no sheet opens; otherwise sharing the app
 * waits for the sheet, while profiles and events don't.
 */
import type { LinkContent } from '../../../contracts/links';
import { app } from '../../app/registry';
import { noticeNetworkFailure } from '../../app/tell-network-failure';
import { fallbackProperties } from '../../catalog/sharing/share-links';
import { CLIENT_CONFIG } from '../../config/client-config';
import { INVITE_TYPE, SCREEN_TYPE } from '../../config/enumerations';
import { PLAY_STORE_LINK, webClientUrl } from '../../config/environments';
import { DEVELOPER_MODE } from '../../config/flags';
import { runtime } from '../../config/runtime';
import { GENERIC_FAILURE } from '../../config/texts';
import { randomId } from '../../core/data/random';
import { log } from '../../core/log';
import { platform } from '../../platform/platform';
import * as contents from './link-contents';

interface Link {
  type: string;
  screen: string;
  channel: string;
  /** After the first one, which is the share data's name. */
  tags: readonly string[];
  /** For the game server's choice of texts. */
  fields?: object;
  /**
   * Called once the server's answer is in, since the content is built from it.
   */
  describe(data: contents.ShareData): Promise<LinkContent>;
  /** Where those without the app are led. */
  webPage?: string;
}

export interface AppShare {
  screen: string;
  type: string;
  tags?: readonly string[];
  noShare?: boolean;
}

/**
 * What sets the two kinds of event apart. The tag is put before the event's id, as in
 * "sharedEventId:3".
 */
const EVENTS = {
  scheduled: {
    type: INVITE_TYPE.Schedule,
    tag: 'sharedEventId',
    describe: contents.getBranchUniversalObjectContentForScheduledEvent,
  },
  competitive: {
    type: INVITE_TYPE.Competitive,
    tag: 'sharedCompetitiveId',
    describe: contents.getBranchUniversalObjectContentForCompetitiveEvent,
  },
};

async function shortLink({ type, screen, channel, tags, fields, describe, webPage }: Link, noShare: boolean) {
  // A failed request costs only the server's texts: the data stays empty, describe falls back on
  // its own and the first tag becomes "unknown".
  const answer = await app.Managers.serverGateway
    .getBranchIOData(type, screen, { ...fields })
    .catch(() => null);
  const data: contents.ShareData = answer?.branchIOData?.[0] ?? {};
  // This logs the share too, and it comes before the check for the link service, so a share is
  // logged even when no link can be made.
  const content = await describe(data);
  if (!runtime.BRANCHIO_ENABLED || !platform.links) {
    // On a developer's Mac noShare yields the store's address in place of a link. Without noShare
    // the store page opens, and the call still rejects.
    const isDevelopersDesktop = DEVELOPER_MODE && /Macintosh/.test(navigator.userAgent);
    if (isDevelopersDesktop && noShare) return PLAY_STORE_LINK;
    if (isDevelopersDesktop) platform.openInBrowser(PLAY_STORE_LINK, '_blank');
    throw new Error('The link service is not enabled.');
  }
  const link = await platform.links.createLinkObject(content);
  const allTags = [data.name || 'unknown', ...tags].map(String);
  const analytics = { channel, feature: 'share', campaign: `${type} sharing`, tags: allTags };
  const sender = app.user.userData.id;
  const { url } = await link.generateShortUrl(analytics, { sender });
  if (!webPage) return url;
  const fallback = fallbackProperties(`${webPage}?branchioLinkId=${url.split('/').at(-1)}`);
  return (await link.generateShortUrl(analytics, { sender, ...fallback })).url;
}

/** Without a link the reader is told, here alone, and the caller's promise rejects. */
const makeLink = (link: Link, noShare: boolean) =>
  shortLink(link, noShare).catch(error => {
    log.warn('[SHARE] The link could not be made.', error);
    void noticeNetworkFailure(undefined, GENERIC_FAILURE);
    // Passed on so that no caller goes on to open a sheet without an address.
    throw error;
  });

/** Resolves with the sheet's result, or with nothing when the sheet has failed. */
function openSheet(url: string, type: string) {
  // The void turns a failure into undefined, by which getShareAppUrl tells a failed sheet from a
  // closed one.
  const result = platform.share({ url }).catch(error => void log.warn('[SHARE] The sheet failed.', error));
  platform.social?.logAppEvent('EVENT_NAME_VIEWED_CONTENT', { screen: `invite_${type}` });
  return result;
}

async function share(link: Link, noShare: boolean) {
  const url = await makeLink(link, noShare);
  if (noShare) return url;
  // Not awaited: the promise resolves with nothing as soon as the sheet has been asked for.
  void openSheet(url, link.type);
}

const shareEvent =
  (kind: keyof typeof EVENTS) =>
  (
    event: contents.SharedEvent,
    screen: string = SCREEN_TYPE.Unknown,
    tags: readonly string[] = [],
    noShare = false,
  ) => {
    const { type, tag, describe } = EVENTS[kind];
    // Looked up at each share. Where it is on, both kinds of event lead to the same
    // "/scheduled-streams/" path, with the event's id at its end.
    const isForWeb = app.clientConfig.getValue(CLIENT_CONFIG.BranchioWebLinks, kind);
    const link: Link = {
      type,
      screen,
      channel: type,
      tags: [`${tag}:${event.eventId}`, ...tags],
      fields: event,
      describe: data => describe(data, event, screen, type),
      webPage: isForWeb ? `${webClientUrl}/scheduled-streams/${event.eventId}` : undefined,
    };
    return share(link, noShare);
  };

/** Shares the app, profiles and events as short links. With `noShare` an operation resolves with its link. */
export const SocialSharing = {
  ...contents,

  /** Resolves when the sheet has closed: true, or false when it failed. */
  async getShareAppUrl({ screen, type, tags = [], noShare = false }: AppShare): Promise<string | boolean> {
    // Screen "home", type "reward_modal" and the extra tag "own" give "screen:home",
    // "share:reward_modal" and "own", after the share data's name.
    const link: Link = {
      type,
      screen,
      channel: 'app',
      tags: [`screen:${screen}`, `share:${type}`, ...tags],
      describe: data => contents.getBranchUniversalObjectContentForApp(data, screen, type),
    };
    const url = await makeLink(link, noShare);
    if (noShare) return url;
    const result = await openSheet(url, type);
    // A result that names no app isn't logged as an attempt, though the call still resolves with
    // true.
    if (result?.app) {
      const attempt = { player_id: app.user.userData.id, screen, share_type: type };
      app.Managers.analytics.logEvent('shared_app_link_attempted', { ...attempt, ...result });
    }
    return result !== undefined;
  },

  shareProfile(
    playerData: contents.SharedProfile,
    screen: string = SCREEN_TYPE.Unknown,
    tags: readonly string[] = [],
    noShare = false,
  ) {
    const type = INVITE_TYPE.Profile;
    const link: Link = {
      type,
      screen,
      channel: type,
      tags: [`sharedPlayerId:${playerData.sharedPlayerId ?? ''}`, ...tags],
      fields: playerData,
      // Runs with the same screen and type that the link carries, so its metadata and the campaign
      // agree.
      describe: data => contents.getBranchUniversalObjectContentForProfile(data, playerData, screen, type),
    };
    return share(link, noShare);
  },

  shareScheduledEvent: shareEvent('scheduled'),
  shareCompetitiveEvent: shareEvent('competitive'),

  /** Opens the phone's composer. Resolves with whether the message was sent. */
  async shareSMS(number: string, message: string) {
    try {
      // Thrown inside the try, so that a platform without a composer ends in the same false as a
      // failed message.
      if (!platform.composeMessage) throw new Error('The phone sends no messages.');
      // Texts may hold a line break written out as a backslash and an "n"; each such pair becomes
      // a real one.
      await platform.composeMessage([number], message.replaceAll('\\n', '\n'));
      return true;
    } catch (error) {
      log.warn('SMS Failed:', error);
      return false;
    }
  },

  /** Resolves with the file's address. */
  createTempFile: (blob: Blob, extension: string) =>
    platform.writeTempFile(blob, `${randomId()}.${extension}`),

  shareFile(address: string) {
    // The caller gets no promise, so a failure shows up in the log alone.
    platform.share({ files: [address] }).catch(error => log.warn('[SHARE] The sheet failed.', error));
  },

  // Unlike the other sheets, a failure here is left to the caller.
  shareUrl: (url: string) => platform.share({ url }),
  // False as well when the platform can't tell or the question fails.
  canOpenApp: async (scheme: string) => (await platform.canOpenApp?.(scheme).catch(() => false)) ?? false,
  openApp: async (scheme: string) => platform.openApp?.(scheme),
};
