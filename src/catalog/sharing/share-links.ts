/*
 * Turns an episode into a short link and hands it to the phone's share sheet. A share asks the
 * game server for its texts and picture, describes the link from them and from the book, and has
 * the link service shorten it. In a live room, where the configuration allows it, this native link
 * becomes the input of a second one that falls back to the stream's web page. Curated episodes and
 * the others are described in separate ways, and both ways log the share while the description is
 * built. Player, configuration and managers are read from `app` during the call; nothing is kept
 * here between shares.
 */
import type { ShareTemplate } from '../../../contracts/game-server/content';
import type { LinkContent } from '../../../contracts/links';
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { INVITE_TYPE, SCREEN_TYPE } from '../../config/enumerations';
import { APP_SHORT_NAME, curatedCoverUrl, PLAY_STORE_LINK, webClientUrl } from '../../config/environments';
import { PARTNER_FEST_AUTHOR_NAME, PARTNER_FEST_BOOK_ID } from '../../config/flags';
import { runtime } from '../../config/runtime';
import { log } from '../../core/log';
import type { Covered } from '../../core/pictures/covers';
import { platform } from '../../platform/platform';
import { getPrintableAuthorName } from '../books/author-line';

/** What is shared, and from where. */
export interface EpisodeShare {
  /**
   * May be missing: `findBook` then looks the book up by the episode. Curated shares don't read
   * it.
   */
  bookId: BookId | null | undefined;
  episodeId: EpisodeId;
  /**
   * Null, undefined and 0 all count as missing, and the version from the episode's info takes
   * their place.
   */
  revision: number | null | undefined;
  screen: string;
  /** An episode of the catalogue with whole-number ids. */
  isCurated: boolean;
  /** The live room's id; empty without one. */
  multiplayerId: string;
  /**
   * Selects the invite type that the game server is asked for. It also travels in the link's
   * metadata, but not for curated episodes.
   */
  isPrompt: boolean;
}

type ShareLinkTemplate = Partial<ShareTemplate>;

const DESCRIPTION = `Love this story! Join me to play together on ${APP_SHORT_NAME}!`;
/**
 * The order is the preference: `firstHostedCover` takes the first size that has a path.
 */
const COVER_SIZES = ['small', 'medium', 'large', '1024x1024', '512x512', 'thumbnail', 'unedited'] as const;

const playerId = () => app.user.userData.id;

/** Makes the short link and offers it in the phone's share sheet. Rejects when there is no link. */
export async function shareLink(share: EpisodeShare) {
  const { isCurated, multiplayerId } = share;
  const template = await askTemplate(share);
  // Needed even when a web link follows: its last path segment goes into the web address, and it
  // is what gets shared if the second link fails.
  const nativeLink = await makeLink(template, share);
  const isForWeb = multiplayerId && app.clientConfig.getValue(CLIENT_CONFIG.BranchioWebLinks, 'stream');
  const url = isForWeb ? await generateWebClientLink(template, share, nativeLink) : nativeLink;
  // Not awaited, so `shareLink` resolves without the sheet's outcome, and a rejection from it ends
  // in the log instead of reaching the caller.
  platform.share({ url }).catch(error => log.warn('[SHARE] The sheet failed.', error));
  platform.social?.logAppEvent('EVENT_NAME_VIEWED_CONTENT', {
    screen: `invite_${isCurated ? 'curated' : 'instant'}_story${multiplayerId ? '_multiplayer' : ''}`,
  });
}

/** The game server counts the share with this request. Without its texts the built-in ones do. */
async function askTemplate(share: EpisodeShare): Promise<ShareLinkTemplate> {
  const { isPrompt, screen, isCurated, episodeId, multiplayerId } = share;
  const type = isPrompt ? INVITE_TYPE.Prompt : INVITE_TYPE.Episode;
  const fields = { isCurated, episodeId, multiplayerId, incrementCount: true };
  // A failed request must not stop the share. It yields undefined, which ends as an empty template
  // below, and the built-in texts step in.
  const answer = await app.Managers.serverGateway
    .getBranchIOData(type, screen, fields)
    .catch(() => undefined);
  return answer?.branchIOData?.[0] ?? {};
}

async function makeLink(template: ShareLinkTemplate, share: EpisodeShare, fallbackUrl?: string) {
  // Describing comes before the check of the link service, so the share events are logged before
  // this function can throw.
  const content = await getBranchUniversalObjectContentForEpisode(template, share);
  if (!runtime.BRANCHIO_ENABLED || !platform.links) throw new Error('The link service is not enabled.');
  const { analytics, properties } = prepareParamsForShortUrl(template.name, share, fallbackUrl);
  const link = await platform.links.createLinkObject(content);
  return (await link.generateShortUrl(analytics, properties)).url;
}

/** A link that leads those without the app to the stream's web page; the native link when that fails. */
async function generateWebClientLink(template: ShareLinkTemplate, share: EpisodeShare, nativeLink: string) {
  // The id is what follows the last slash: a native link that ends in `/abc123`, shared from the
  // room `r1`, gives `/streams/r1?branchioLinkId=abc123`.
  const canonicalUrl = generateWebClientStreamCanonicalUrl(
    share.multiplayerId,
    nativeLink.split('/').at(-1)!,
  );
  // The web address is used twice: as the canonical address in the description and as the fallback
  // for each platform. The template is copied, so the caller's one keeps its own address.
  return makeLink({ ...template, canonicalUrl }, share, canonicalUrl).catch(error => {
    log.warn('[SHARE] There is no link to the web client.', error);
    return nativeLink;
  });
}

export const generateWebClientStreamCanonicalUrl = (multiplayerId: string, linkId: string) =>
  `${webClientUrl}/streams/${multiplayerId}?branchioLinkId=${linkId}`;

/** Leads everybody without the app to this address. */
export const fallbackProperties = (url: string) => ({ $fallback_url: url, $android_url: url, $ios_url: url });

export function prepareParamsForShortUrl(
  tagName: string | undefined,
  { isCurated, screen, multiplayerId, episodeId }: EpisodeShare,
  fallbackUrl?: string,
) {
  // Kinds that don't apply are false or an empty string and drop out in the filter below. A
  // curated episode shared from the story screen outside a room gives `episode curated gameplay
  // sharing`.
  const kinds = [
    isCurated && 'curated',
    screen === SCREEN_TYPE.Story && 'gameplay',
    multiplayerId && 'multiplayer',
  ];
  // Without a fallback address the spread adds nothing, and the sender is the only property.
  const properties: Record<string, string> = {
    sender: playerId(),
    ...(fallbackUrl && fallbackProperties(fallbackUrl)),
  };
  const campaign = ['episode', ...kinds.filter(Boolean), 'sharing'].join(' ');
  const tags = [String(tagName || 'unknown'), `episode:${episodeId}`];
  return { properties, analytics: { channel: 'app', feature: 'share', campaign, tags } };
}

/** Describes the link to the link service, and logs the share. */
export async function getBranchUniversalObjectContentForEpisode(
  template: ShareLinkTemplate,
  share: EpisodeShare,
): Promise<LinkContent> {
  // Both functions take the same arguments and return the same fields, so the canonical address
  // can be added here for either.
  const described = await (share.isCurated ? describeCurated : describeEpisode)(template, share);
  const content = { ...described, canonicalUrl: template.canonicalUrl || PLAY_STORE_LINK };
  app.Managers.analytics.logEvent('branch_io_share_data', { player_id: playerId() }, content);
  return content;
}

async function describeEpisode(template: ShareLinkTemplate, share: EpisodeShare) {
  const { episodeId, screen, multiplayerId, isPrompt } = share;
  // The id and revision from here replace those of the share, which may have been missing.
  const { bookId, book, revision } = await findBook(share);
  const author = bookId === PARTNER_FEST_BOOK_ID ? PARTNER_FEST_AUTHOR_NAME : getPrintableAuthorName(book);
  app.Managers.analytics.logEvent(
    'shared_episode_link',
    { player_id: playerId(), source: screen },
    { story_uuid: episodeId, story_revision: revision },
  );
  // Fills the placeholders for author and title in any letter case: `${Title} by ${author}`
  // becomes `The Fare by Ines`. A missing text gives an empty string, so the `||` after each call
  // reaches the built-in one. The replacement is a function because a plain string would give a
  // `$&` within a title a special meaning.
  const fill = (text = '') =>
    text.replace(/\$\{(author|title)\}/gi, (_, name) =>
      name.toLowerCase() === 'title' ? book.title : author,
    );
  return {
    canonicalIdentifier: episodeId,
    title: fill(template.title) || `${APP_SHORT_NAME} - play a story by ${author}`,
    contentDescription: fill(template.description) || DESCRIPTION,
    contentImageUrl: hostedCover(book, multiplayerId) ?? (template.imageUrl || book.image),
    contentMetadata: {
      story: bookId,
      episode: episodeId,
      version: revision,
      player_id: playerId(),
      multiplayerId,
      isPrompt,
    },
  };
}

/**
 * Completes what the share leaves out. The book id comes from the share or the lookup table, and
 * the episode's info is requested only if the id, the record or the revision is still missing.
 */
async function findBook({ bookId: given, episodeId, revision }: EpisodeShare) {
  const { storyManager, Managers } = app;
  const bookId = given || Managers.serverGateway.storyLookup.episodeStoryMapping.get(episodeId.toLowerCase());
  const book = bookId ? await storyManager.getStoryById(bookId) : null;
  // All three are at hand, which saves the request for the episode's info.
  if (bookId && book && revision) return { bookId, book, revision };
  // The book id in the answer now wins, even over a given one. A record that was loaded already is
  // kept, and a given revision goes before the answered version.
  const { story, version } = await storyManager.getEpisodeInfo(episodeId);
  return {
    bookId: story,
    book: book ?? (await storyManager.getStoryInfo(story)),
    revision: revision || version,
  };
}

/** The book's own cover, where the configuration prefers it to the template's picture. */
function hostedCover(book: Covered, multiplayerId: string) {
  // Two switches apply: `enabled` for every share, and `streamStoryCovers` in addition when there
  // is a live room. Undefined sends the caller on to the template's picture, then to the book's
  // image.
  const setting = app.clientConfig.getObjectForKey(CLIENT_CONFIG.BranchioUseStoryCovers);
  if (!setting?.enabled || (multiplayerId && !setting.streamStoryCovers)) return undefined;
  return firstHostedCover(book);
}

/**
 * With paths for `thumbnail` and `large` only, the result is the large one, as it stands earlier
 * in the list. Empty paths are skipped; without a usable path the result is falsy.
 */
export function firstHostedCover({ imageAlt }: Covered) {
  const path = COVER_SIZES.map(size => imageAlt?.[size]).find(Boolean);
  return path && app.storyManager.imageHost + path;
}

async function describeCurated(
  template: ShareLinkTemplate,
  { episodeId, screen, multiplayerId }: EpisodeShare,
) {
  // The episode is looked up for its cover only when the template brings no picture.
  const contentImageUrl = template.imageUrl || (await generateCoverUrl(episodeId));
  const player_id = playerId();
  app.Managers.analytics.logEvent(
    'shared_curated_episode_link',
    { player_id, source: screen },
    { story_id: episodeId },
  );
  // The prefix marks the id as a curated one: episode 12 becomes `curated12`. The template's texts
  // are used as they are, without filling placeholders.
  return {
    canonicalIdentifier: `curated${episodeId}`,
    title: template.title || APP_SHORT_NAME,
    contentDescription: template.description || DESCRIPTION,
    contentImageUrl,
    contentMetadata: { story: episodeId, episode: '', version: '', player_id, curated: true, multiplayerId },
  };
}

/** The cover of a curated episode; empty when the episode is unknown. */
export async function generateCoverUrl(episodeId: EpisodeId) {
  // Takes the icon of the book's first chapter, whichever episode was asked for, and keeps only
  // its file name: `a/b/fare.png` adds `fare.png` to the base address.
  const icon = (await app.episodes.getStoryInfo(episodeId))?.book.chapters[0]?.homeIcon;
  return icon ? curatedCoverUrl + icon.split('/').at(-1) : '';
}
