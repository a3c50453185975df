/*
 * Turns a followed link into one analytics event. The first function picks the event by share type
 * and falls back to a general app event, while the second reports the fields of an ad partner's
 * link under plain names. Both go through report, which needs app.user to be loaded.
 */
import type { LinkData } from '../../../contracts/links';
import { INVITE_TYPE } from '../../config/enumerations';
import { app } from '../registry';

type Values = Record<string, unknown>;

/**
 * Puts the player's id before the parameters, so a parameter of the same name would win. The data
 * travels apart, as the third argument.
 */
const report = (name: string, parameters: Values, data?: Values) =>
  app.Managers.analytics.logEvent(name, { player_id: app.user.userData.id, ...parameters }, data);

/**
 * A type counts only together with the thing it points to: an episode link without a story ends as
 * shared_app_link_clicked.
 */
export function logAnalyticsEvent(shareType: string, data: LinkData, is_first_session = false) {
  const { screen, share_type, shared_player_id, shared_creator_id, event_id, multiplayerId } = data;
  const click = { shared_by_id: data.player_id, is_first_session };
  const story = { story_uuid: data.episode, story_revision: data.version, story_id: data.story };
  // A link that doesn't say counts as not curated.
  const curated = data.curated ?? false;
  if (shareType === INVITE_TYPE.Episode && data.story) {
    report('shared_episode_link_clicked', click, { ...story, curated });
  } else if (shareType === INVITE_TYPE.Prompt && data.story) {
    report('shared_prompt_link_clicked', click, story);
  } else if (shareType === INVITE_TYPE.Profile && (shared_player_id || shared_creator_id)) {
    report('shared_profile_link_clicked', click, { shared_player_id, shared_creator_id, screen, share_type });
  } else if (shareType === INVITE_TYPE.Schedule && event_id) {
    report('shared_event_link_clicked', { event_id, is_first_session });
  } else if (shareType === INVITE_TYPE.Multiplayer && multiplayerId) {
    report(
      'shared_livestream_link_clicked',
      { ...click, multiplayer_room_id: multiplayerId },
      { ...story, curated },
    );
  } else {
    // Here an empty value becomes "unknown" just like a missing one.
    report('shared_app_link_clicked', {
      shared_by_id: data.player_id || 'unknown',
      is_first_session,
      screen: screen || 'unknown',
      share_type: share_type || 'unknown',
    });
  }
}

/**
 * Values pass through unchecked; a field that the link lacks is sent as undefined.
 */
export function logAnalyticsEventForAdPartner(data: LinkData) {
  report(
    'ad_partner_link_clicked',
    {
      clicked_branch_link: data['+clicked_branch_link'],
      is_first_session: data['+is_first_session'],
      ad_partner: data.$3p,
      advertising_partner_name: data['~advertising_partner_name'],
    },
    {
      one_time_use: data.$one_time_use,
      feature: data['~feature'],
      match_guaranteed: data['+match_guaranteed'],
      id: data['~id'],
      link_title: data.$link_title,
      channel: data['~channel'],
      referring_link: data['~referring_link'],
      click_timestamp: data['+click_timestamp'],
    },
  );
}
