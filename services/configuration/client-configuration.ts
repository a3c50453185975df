/*
 * Builds the client's configuration as one object with a key for each section. Two inputs shape
 * it: the address, from which links to the website and the pictures are made, and the players
 * whose errors are tracked. The sample library adds book ids and authors. Replays, competitions
 * and the store come from modules of their own, while the other sections are written out here. The
 * game server's handler then splits the result into pairs of key and value and appends what
 * developers have changed.
 */
import type { ClientConfiguration } from '../../contracts/game-server/configuration';
import { sampleLibrary } from '../sample-library';
import { competitions } from './sections/competitions';
import { replays } from './sections/replays';
import { store } from './sections/store';

/** An episode that only its makers may play before its release. */
const UNRELEASED = '5f0c3a52-7d1e-4b86-9d38-2f6f1f0f4a11';

/** Every section, as the product's editors would fill it. */
export function clientConfiguration(address: string, trackedPlayers: string[]): ClientConfiguration {
  // The address is joined as it stands and must not end in a slash, or the links would contain two
  // in a row.
  const website = `${address}/website`;
  // The name trophy gives a path ending in interface/trophy.svg, and season with the type jpg one
  // ending in interface/season.jpg. The section modules receive this function, so their icons
  // follow the same address.
  const picture = (name: string, type = 'svg') => `${address}/assets/prod/icons/interface/${name}.${type}`;
  // The order of the library counts, since the first book becomes the promoted story. An empty
  // library simply leaves that section empty.
  const books = sampleLibrary().map(({ record }) => record);
  const bookUuids = books.map(({ id }) => id);
  // An object used as a set: an author with several books appears once, and the ids become string
  // keys. These are the people let into the unreleased episode below.
  const authors = Object.fromEntries(books.map(({ author }) => [author.id, true]));

  // The spreads come first, so a section of the same name written further down would replace
  // theirs. The store's sections are the same objects on every call, which is why callers must not
  // modify the result in place.
  return {
    ...replays(picture),
    ...competitions(picture, website),
    ...store,

    // Pages outside the app.
    engine_registration_link: { url: `${website}/writers`, override: true },
    engine_template_link: { url: `${website}/create/template/`, includePlayerId: 0 },
    open_in_web_browser: {
      NorvanSignUpURL: `${website}/writers`,
      HowToMakeGames: `${website}/how-to-write`,
      NorvanHomeURL: website,
    },
    merch: { url: `${website}/merchandise` },
    discord: { url: `${website}/community` },
    side_menu: { links: [{ text: 'What’s new', url: `${website}/news` }] },

    // Invitations and shared links.
    invite_reward_info: {
      bannerText: 'Invite a friend, and you both get hearts when they join!',
      imageUrl: `${address}/assets/prod/icons/iap/invitation.jpg`,
    },
    branchio_use_story_covers: { enabled: true, streamStoryCovers: true },
    branchio_web_links: { scheduled: true, competitive: true, stream: true },

    // What to read.
    promoted_stories: Object.fromEntries(bookUuids.slice(0, 1).map(id => [id, { label: 'Editors’ choice' }])),
    categories: { maxUserPicks: 10 },
    nsfw_toggle: {
      onMessage: 'Stories with steamy scenes are part of your feed.',
      offMessage: 'Stories with steamy scenes stay hidden.',
    },
    nsfw_hashtag_selected: { message: '_tag_ stories can be explicit. They are for adults only.' },
    ftue_ui: {
      ftueHeaderText: 'Pick your first story',
      ftueSubHeaderText: 'You can change your mind at any time.',
      ftueShowCreator: true,
    },
    default_screens: { discoveryTab: 0 },
    discover_config: {
      unclickableShelves: ['featured', 'new', 'continue-playing'],
      shellGames: { isHidden: false, nodeCount: 10 },
    },
    discover_story_counts: { showComments: true, showLikes: true, showFavorites: true },
    sharing: { show_share_counts: true },
    comments: { showCommentLikesWithStory: true },
    events: { prioritizeNewEvents: 1 },
    more_choices_modal: { bookUuids, readStoriesCount: 10 },
    episode_end_stories_list: { bookUuids },
    restricted_games: { [UNRELEASED]: authors },
    empty_state_text: {
      'profile-own-games': 'You haven’t published a story yet.<br><b>Every one begins with a first line.</b>',
      'profile-games': '<b>_username_</b> hasn’t published a story yet.',
      'profile-favorites': 'No story has won the heart of <b>_username_</b> yet.',
    },

    // While playing.
    gameplay: { clickDelay: 500 },
    emojis: { clickDelay: 700 },
    default_avatar_name: { defaultAvatarName: 'Alex' },
    hearts_for_cheers: { active: true, forcePromo: false, imageUrl: '' },
    enable_repair_button: { enabled: true },
    pfp_upload: { width: 512, height: 512, mode: 1, quality: 0.92, fileSize: 60, accuracy: 0.9 },

    // When something is wrong.
    bandwidth_error: {
      threshold: 10_000,
      title: { noNetwork: 'You are offline', slowNetwork: 'This is taking long' },
      message: {
        noNetwork: 'Norvan needs the internet to open your stories. Check your connection and try again.',
        slowNetwork: 'Your connection is slow at the moment. Another network may help.',
      },
    },
    recommender_logging: { all: false, users: {} },
    sentry: {
      users: trackedPlayers,
      sentryUrl: '',
      settings: {},
      inboundFilters: { ignoreErrors: ['ResizeObserver loop'], ignoreTransactions: [] },
    },
  };
}
