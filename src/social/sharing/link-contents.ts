/*
 * Describes the app, a profile or an event as the content of a short link. Texts and pictures come
 * from the share data handed in, with built-in ones where a field is empty. Each description
 * passes through logged, which adds the canonical address and writes two analytics events, so
 * calling one of these functions already counts as a share, whether or not a link is made from it.
 */
import type { ShareTemplate } from '../../../contracts/game-server/content';
import type { LinkContent } from '../../../contracts/links';
import type { BookId } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { firstHostedCover } from '../../catalog/sharing/share-links';
import { APP_SHORT_NAME, DEFAULT_SHARE_IMAGE, PLAY_STORE_LINK } from '../../config/environments';
import { DISABLE_IAP } from '../../config/flags';
import { GUEST_NAME } from '../../config/texts';

export type ShareData = Partial<ShareTemplate>;

export interface SharedProfile {
  sharedPlayerId?: string | null;
  sharedUsername?: string | null;
  /** Empty for players who are no creators. */
  sharedCreatorId?: number | string | null;
}

export interface SharedEvent {
  eventId: number;
  /**
   * Not read here; it reaches the game server with the event's other fields.
   */
  hostCreatorId?: number | null;
  hostUsername: string;
  eventName: string;
  storyId?: BookId | null;
}

/** Names go in through a function, so that "$&" or a placeholder in a name stays as it is. */
const fill = (text: string | undefined, values: Record<string, string>) =>
  text?.replace(/\$\{(\w+)\}/g, (placeholder, name: string) =>
    Object.hasOwn(values, name.toLowerCase()) ? values[name.toLowerCase()]! : placeholder,
  );

/**
 * "Wren" becomes "Wren's", while "Jess" and "JESS" take the apostrophe alone.
 */
const possessive = (name: string) => (/s$/i.test(name) ? `${name}'` : `${name}'s`);

/**
 * A function, so that the id is read at each call and not once when the module loads.
 */
const player = () => ({ player_id: app.user.userData.id });

function logged(event: string, parameters: object, data: ShareData, described: LinkContent): LinkContent {
  const content = { ...described, canonicalUrl: data.canonicalUrl || PLAY_STORE_LINK };
  app.Managers.analytics.logEvent(event, { ...player(), ...parameters });
  // The log gets a deep copy, so that a later change to the returned content can't alter what was
  // logged, nor the other way round.
  app.Managers.analytics.logEvent('branch_io_share_data', player(), structuredClone(content));
  return content;
}

export async function getBranchUniversalObjectContentForApp(
  data: ShareData,
  screen: string,
  share_type: string,
) {
  const offer = DISABLE_IAP ? '' : ' All choices are FREE with friends!';
  return logged('shared_app_link', { screen, share_type }, data, {
    canonicalIdentifier: `${screen}_${share_type}_sharing`,
    title: data.title || APP_SHORT_NAME,
    contentDescription:
      data.description || `Let’s play interactive stories and chat at the same time!${offer}`,
    contentImageUrl: data.imageUrl || DEFAULT_SHARE_IMAGE,
    contentMetadata: { ...player(), screen, share_type },
  });
}

export async function getBranchUniversalObjectContentForProfile(
  data: ShareData,
  { sharedPlayerId, sharedUsername, sharedCreatorId }: SharedProfile,
  screen: string,
  share_type: string,
) {
  // An empty name becomes the guest name, in the title as well as in the metadata.
  const username = sharedUsername || GUEST_NAME;
  // An empty id adds no key at all, so the metadata never carries a blank one.
  const shared = {
    ...(sharedPlayerId && { shared_player_id: sharedPlayerId }),
    ...(sharedCreatorId && { shared_creator_id: sharedCreatorId }),
  };
  // The player's id goes before the creator's in the identifier: creator 7 without a player,
  // shared from "profile", gives "profile_creator_7". Placeholders are filled in the title only;
  // the description is used as it comes.
  return logged('shared_profile_link', { ...shared, source: screen }, data, {
    canonicalIdentifier: sharedPlayerId
      ? `${screen}_${share_type}_${sharedPlayerId}`
      : `${screen}_creator_${sharedCreatorId}`,
    title: fill(data.title, { username }) || `${username} is on Norvan!`,
    contentDescription: data.description || 'Check out this profile!',
    contentImageUrl: data.imageUrl || undefined,
    contentMetadata: { ...player(), ...shared, shared_user_name: username, screen, share_type },
  });
}

const eventContent =
  (kind: 'scheduled' | 'competitive') =>
  async (data: ShareData, event: SharedEvent, screen: string, share_type: string) => {
    const { eventId: event_id, hostUsername: username, storyId } = event;
    // The keys are in small letters because fill lowers a placeholder's name before looking it up.
    // With host "Jess" and event "Cash", "${username_possessive} ${event_name}" gives "Jess'
    // Cash".
    const names = { username, username_possessive: possessive(username), event_name: event.eventName };
    // The book is wanted for its picture alone, so a failed lookup doesn't stop the share.
    const book = storyId ? await app.storyManager.getStoryById(storyId).catch(() => null) : null;
    // The picture is the book's first hosted cover, else the share data's image, else the book's
    // own image, else none.
    return logged(`shared_${kind}_event_link`, { event_id, source: screen }, data, {
      canonicalIdentifier: `${kind}_event_${event_id}`,
      title: fill(data.title, names) || `${username} is hosting an event on Norvan!`,
      contentDescription: fill(data.description, names) || "Let's play together!",
      contentImageUrl: (book && firstHostedCover(book)) || data.imageUrl || book?.image || undefined,
      contentMetadata: { ...player(), event_id, screen, share_type },
    });
  };

export const getBranchUniversalObjectContentForScheduledEvent = eventContent('scheduled');
export const getBranchUniversalObjectContentForCompetitiveEvent = eventContent('competitive');
