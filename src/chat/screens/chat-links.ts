import type { GroupChatApi } from '../../../contracts/group-chat';
import { app } from '../../app/registry';
import { INVITE_TYPE } from '../../config/enumerations';
import { groupChatUrl } from '../../config/environments';
import { runtime } from '../../config/runtime';
import { log } from '../../core/log';
import { fetchJson } from '../../core/web/fetch-json';
import { platform } from '../../platform/platform';

const TAG = '[ChatSystem]';

/** The page that opens gets no hold on the app's window. */
export const openBrowserLink = (address: string) =>
  platform.openInBrowser(address, '_blank', 'noopener,noreferrer');

function refuse(level: 'warn' | 'error', reason: string): never {
  log[level](`${TAG} ${reason}`);
  throw new Error(reason);
}

/** Makes a short link to a message, offers it in the share sheet, and resolves with it. */
export async function shareMessageLink({
  channelId = '',
  messageId,
}: {
  channelId?: string;
  messageId?: string;
}) {
  if (!runtime.BRANCHIO_ENABLED || !platform.links) refuse('warn', 'the link service is switched off');
  if (!messageId) refuse('error', 'no message id was passed');
  app.Managers.analytics.logEvent('chat_shared_message_link', { message_id: messageId });
  const answer = await app.Managers.serverGateway
    .getBranchIOData(INVITE_TYPE.ChatMessage, 'groupchat')
    .catch(() => undefined);
  const template = answer?.branchIOData?.[0];
  if (!template) refuse('error', 'cannot share - no branch template');
  const link = await platform.links.createLinkObject({
    canonicalIdentifier: messageId,
    canonicalUrl: template.canonicalUrl,
    title: template.title,
    contentDescription: template.description,
    contentImageUrl: template.imageUrl,
    contentMetadata: { messageId, channelId },
  });
  const { url } = await link.generateShortUrl(
    {
      channel: 'app',
      feature: 'share',
      campaign: 'chat message sharing',
      tags: [template.name, `channel:${channelId}`],
    },
    { sender: app.user.id },
  );
  // The link is copied too, so a sheet that is dismissed or fails takes nothing away.
  platform.share({ url }).catch(error => log.warn(`${TAG} The share sheet failed.`, error));
  return url;
}

/** Follows one of the app's short links without leaving the app; the browser gets one that can't be resolved. */
export async function openBranchLink(url: string) {
  log.info(`${TAG} openBranchLink`, url);
  try {
    const { data } = await fetchJson<GroupChatApi['GET /api/branch/getLinkData']['answer']>(
      `${groupChatUrl}/api/branch/getLinkData?${new URLSearchParams({ url })}`,
    );
    if (!data.data) throw new Error('The link has no data');
    log.info(`${TAG} link data`, data.data);
    await app.followLinkData(data.data);
  } catch {
    app.branchRedirectData = undefined;
    openBrowserLink(url);
  }
}
