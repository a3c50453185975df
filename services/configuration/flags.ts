/*
 * Sorts the app's flags by where their values come from: constants carry theirs directly, gates
 * answer yes or no, and experiments hand out the values of a player's group. flagSources names the
 * gate or experiment behind each flag, and the flag service answers from the same two tables, so
 * an entry added to them reaches both sides at once.
 */
import type { EngineClientConfig } from '../../contracts/engine/accounts';
import { sampleLibrary } from '../sample-library';

/** The flags that are the same for everybody. */
const constants = (address: string) => ({
  ab_test_cache_time_sec: 60,
  contact_form_url: `${address}/website/contact`,
  daily_goals_feature_start_date: '2026-01-01T00:00:00Z',
  enable_daily_goals_feature: true,
  FC_max_multiplayer_host_left_dismisses: 3,
  FC_max_multiplayer_user_left_dismisses: 2,
  FC_max_single_player_dismisses: 2,
  FC_min_num_of_creators_stories_to_play: 2,
  FC_min_num_of_creators_to_follow: 6,
  FC_num_of_stream_minutes_to_show_popup: 3,
  ftue_launch_story_immediately: '',
  fun_mode_save_points: 'remote',
  live_streaming_button: true,
  more_story_choices_exit_to: 'story',
  multiplayer_onresume_restart_treshold: 5,
  play_screen_tab: 'for_you',
  player_own_profile_default_landing_tab: 'favorites',
  recommender_sort_by: 'score',
  recommender_sorting_strategy: 'personal',
  replay_button_visibility_start_date: '2026-01-01T00:00:00Z',
  rewards_screen_default_tab: 'events',
  start_cleanup_timeout_time_ms: 1000,
  stream_feed_no_stream_stories: sampleLibrary()
    .map(({ record }) => record.id)
    .join(', '),
  stream_goals_list: JSON.stringify([100, 500, 1000, 2500, 5000, 10_000]),
});

/** What the flag service answers with yes or no. */
export const GATES: Record<string, boolean> = {
  ftue_event_promo_modal_first_ep_delayed: true,
  generate_web_client_link: true,
  recommender_promo_list_enabled: true,
  show_ftue_hashtags: true,
  show_web_client_share_button: true,
  stream_goals_active: true,
};

/** By experiment, what this player's group sees; the parameters are named like the flags. */
export const EXPERIMENTS: Record<string, Record<string, string>> = {
  daily_goals: {
    daily_goals_existing_users: 'show_daily_goals',
    daily_goals_new_users: 'show_daily_goals',
  },
  first_steps: {
    create_account_follow_creators: 'manual_follow',
    landing_page_suggested_content_vs_account_setup: 'suggested_content',
    suggested_content_story_path: 'story',
    value_prop_ui: 'value_prop_a',
  },
  landing_page: { landing_page_discover_vs_fyp: 'showcase' },
  replay_button: {
    replay_button_existing_users: 'replay_persistent',
    replay_button_new_users: 'replay_fade',
  },
  store: { iap_items: 'control', iap_testimonial_placement: 'order_a' },
};

/** Where each flag's value comes from. */
export function flagSources(address: string): EngineClientConfig {
  // Each default is false even though the table says true; the yes comes from the flag service
  // alone.
  const gates = Object.keys(GATES).map(name => [name, { path: name, default: false }]);
  // Flattens two levels into one, keyed by parameter: landing_page_discover_vs_fyp points to the
  // experiment landing_page with the default showcase. The experiment's name isn't part of the
  // key, so a parameter that occurred in two experiments would keep just the later entry. Unlike
  // with gates, the default equals the value in the table.
  const experiments = Object.entries(EXPERIMENTS).flatMap(([experiment, values]) =>
    Object.entries(values).map(([path, value]) => [path, { experiment, path, default: value }]),
  );
  // The constants are made anew for each call, as the contact link depends on the address.
  return {
    constants: constants(address),
    gates: Object.fromEntries(gates),
    experiments: Object.fromEntries(experiments),
  };
}
