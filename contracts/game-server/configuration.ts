import type { BookId, EpisodeId } from '../story-content';

/** A page of the story engine's website. */
export interface EnginePage {
  url: string;
  /** The address is complete: nothing about the player is added. */
  override?: boolean;
  /** 1: the player's id is part of the address. */
  includePlayerId?: 0 | 1;
}

/** A sheet that warns before something begins. Title and description may hold markup. */
export interface WarningSheet {
  title: string;
  description: string;
  icon?: string;
  cancelButton?: string;
  okButton?: string;
}

export interface ResetPointLabels {
  /** Above a choice's text. */
  title: string;
  progressButton: string;
  /** In place of a choice's text; may hold markup. */
  episodeStart: string;
}

/** Confirms a restart from one point of an episode. */
export interface ResetGameModalContent {
  title: string;
  /** May hold markup. */
  description: string;
  descriptionSecondary: string;
  resetPointLabels: ResetPointLabels;
  /** The question over the list of points. */
  replayChoicePointModalTitle: string;
  cancelButton?: string;
  okButton?: string;
}

export interface RestartGameModalContent {
  title: string;
  detailItems: { icon: string; text: string }[];
  cancelButton: string;
  okButton: string;
}

export interface StoryModeOption {
  id: string;
  title: string;
  description: string;
  icon: string;
  /** A small tag beside the title. */
  label?: string;
}

export interface StoryModeChoiceModalContent {
  title: string;
  modes: StoryModeOption[];
  /** The description may hold markup. */
  highlight: { icon: string; title: string; description: string };
  cancelButton?: string;
  okButton?: string;
}

/** The hint at a story's replay button. */
export interface ReplayToolTip {
  /** It shows once either is reached. */
  conditions: {
    /** Decisions of the player in all stories. */
    choices?: { count: number };
    /** Episodes that the player has begun, and decisions in this one. */
    episode?: { number: number; choice: number };
  };
  text: string;
  /** Milliseconds. */
  displayTimer: number;
}

export interface ProgressPanelUi {
  icon: string;
  title: string;
  description: string;
}

/** A competitive event's button in one of its states. */
export interface EventButton {
  text: string;
  /** In place of `text` on the event's page. */
  flyout?: string;
  /** The state's style name. */
  class?: string;
}

export interface EventPromotion {
  image: string;
  linkType?: 'web' | 'chat' | 'event';
  url?: string;
  channelId?: string;
  eventId?: number | string;
}

interface EventType {
  label: string;
  icon: string;
}

export interface PackChoice {
  /** The product's name in the store's catalogue. */
  name: string;
  premium?: boolean;
  /** On a tag above the pack. */
  label?: string;
  /** The balance under which it is offered. */
  activeView?: 'hearts' | 'coins' | 'all';
}

type LikesAndSoOn = { showComments: boolean; showLikes: boolean; showFavorites: boolean };

/** The sections of the client configuration. The server may leave out any section and any item. */
export interface ClientConfiguration {
  promoted_stories: Record<BookId, Record<string, unknown>>;
  engine_registration_link: EnginePage;
  engine_template_link: EnginePage;
  invite_reward_info: { bannerText: string; imageUrl: string };
  hearts_for_cheers: { active: boolean; forcePromo: boolean; imageUrl: string };
  branchio_use_story_covers: { enabled: boolean; streamStoryCovers: boolean };
  sharing: { show_share_counts: boolean };
  default_screens: { discoveryTab: number };
  categories: { maxUserPicks: number };
  comments: { showCommentLikesWithStory: boolean };
  side_menu: { links: { text: string; url: string }[] };
  /** 1: promotions that are new to a device come first. */
  events: { prioritizeNewEvents: 0 | 1 };
  discord: { url: string };
  /** Account ids of the players whose feeds are reported, or everybody. */
  recommender_logging: { all: boolean; users: Record<string, boolean> };
  merch: { url: string };
  open_in_web_browser: { NorvanSignUpURL: string; HowToMakeGames: string; NorvanHomeURL: string };
  nsfw_toggle: { onMessage: string; offMessage: string };
  /** "_tag_" stands for the tag's title. */
  nsfw_hashtag_selected: { message: string };
  discover_story_counts: LikesAndSoOn;
  /** Milliseconds. */
  emojis: { clickDelay: number };
  gameplay: { clickDelay: number };
  bandwidth_error: {
    /** Milliseconds after which a start counts as slow. */
    threshold: number;
    title: { noNetwork: string; slowNetwork: string };
    message: { noNetwork: string; slowNetwork: string };
  };
  more_choices_modal: { bookUuids: BookId[]; readStoriesCount: number };
  episode_end_stories_list: { bookUuids: BookId[] };
  branchio_web_links: { scheduled: boolean; competitive: boolean; stream: boolean };
  ftue_ui: { ftueHeaderText: string; ftueSubHeaderText: string; ftueShowCreator: boolean };
  /** The author ids that may play a restricted book or episode. */
  restricted_games: Record<BookId | EpisodeId, Record<string, boolean>>;
  /** Markup; "_username_" stands for the profile's name. */
  empty_state_text: { 'profile-own-games': string; 'profile-games': string; 'profile-favorites': string };
  /** Sections of the store page by the value of the flag "iap_testimonial_placement". */
  iap_sort_order: Record<string, string[]>;
  /** The offered packs by the value of the flag "iap_items". */
  iap_items: Record<string, { testimonial?: string; iaps: PackChoice[] }>;
  competitive_events_config: {
    eventsScreen: {
      text: {
        featuredList: string;
        upcomingList: string;
        pastList: string;
        emptyList: string;
        waitingForHost: string;
      };
      /** "_count_" and "_event_" stand for the number of winners and the event's title. */
      latestWinners: { title: string; heading: string };
      type: Record<'regular' | 'competitive', EventType>;
    };
    /** Upcoming, live, past, attending, own event. */
    buttons: Record<'0' | '1' | '2' | '3' | '4' | 'invite', EventButton>;
    flyout: {
      pastEventText: string;
      pastEventWinnersHeading: string;
      pastWinnersEmptyText: string;
      challengeStartedText: string;
      waitingForHostText: string;
    };
  };
  competitive_events_promotion: { promotion: EventPromotion };
  default_avatar_name: { defaultAvatarName: string };
  enable_repair_button: { enabled: boolean };
  discover_config: {
    /** Hashtags of shelves whose header leads nowhere. */
    unclickableShelves: string[];
    /** Hides books of one episode with fewer branches than this. */
    shellGames: { isHidden: boolean; nodeCount: number };
  };
  /** Pixels, compression (1 on, 0 off), its quality, aimed kB and how closely. */
  pfp_upload: {
    width: number;
    height: number;
    mode: 0 | 1;
    quality: number;
    fileSize: number;
    accuracy: number;
  };
  choice_memory_progress_ui: {
    progressPanel: ProgressPanelUi;
    hudMemoriesLimit: number;
    modal: { title: { gained: string; removed: string }; button: string };
  };
  save_points_v2: {
    resetGameModal: ResetGameModalContent;
    restartGameModal: RestartGameModalContent;
    modeChoiceModal: StoryModeChoiceModalContent;
    funModeWarningModal: WarningSheet;
    streamDataWarningModal: WarningSheet;
    toolTip: ReplayToolTip;
    /** What a play beside the main one says about its memories. */
    choiceMemory: { progressPanel: string; alertModal: string };
  };
  /** The error reports. */
  sentry: {
    /** Account ids of the players whose reports are sent. */
    users: string[];
    sentryUrl: string;
    /** Sample rates and further options of the service's client. */
    settings: Record<string, unknown>;
    inboundFilters: { ignoreErrors?: string[]; ignoreTransactions?: string[] };
  };
}

export interface ConfigurationEntry {
  /** The section. */
  k: string;
  v: unknown;
}

/** One step of the categories dialog. */
export interface HashtagGroup {
  /** Its key among the story engine's tag groups. */
  group: string;
  type: 'image' | 'text';
  barLabel: string;
  title: string;
  subtitle: string;
  buttonText: string;
  /** How far the progress bar is filled, a style length. */
  percentage: string;
  min: number;
  /** 0 or absent for no limit. */
  max?: number;
}

export interface ConfigurationApi {
  '/getClientConfigData': { request: { platform: string }; answer: ConfigurationEntry[] };
  /** The groups of tags that a player picks preferences from. */
  '/getHashtags': { request: { platform: string }; answer: { groups: HashtagGroup[] } };
}
