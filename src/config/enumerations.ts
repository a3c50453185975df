import type {
  AudienceType,
  CameraPermissionValue,
  ChoiceKind,
  StoryKind,
} from '../../contracts/live/records';

type Values<Table> = Table[keyof Table];

/** Kinds of steps. Episode files name them by these names; an unknown name counts as `None`. */
export const STORY_STATE = {
  None: 0,
  Dialogue: 1,
  Choice: 2,
  ChoiceResult: 3,
  Text: 4,
  Data: 5,
  Input: 6,
  Ending: 7,
  Results: 8,
  Quiz: 9,
  PlayerSelect: 10,
  Narrator: 11,
  Texting: 12,
  Thinking: 13,
  LoginPrompt: 14,
  ChooseFtue: 15,
  FtueEnd: 16,
  Reaction: 17,
  Categories: 18,
  Rewards: 19,
  Check: 20,
  Remember: 21,
  SuggestContent: 22,
} as const;
export type STORY_STATE = Values<typeof STORY_STATE>;

/** From a kind's number to its name. */
export const STORY_STATE_STRING = Object.fromEntries(
  Object.entries(STORY_STATE).map(([name, number]) => [number, name]),
) as Record<STORY_STATE, keyof typeof STORY_STATE>;

/** Where something happened, as analytics, share requests and share links name it. */
export const SCREEN_TYPE = {
  Unknown: 'unknown',
  Avatar: 'avatar',
  Competitive: 'competitive_event',
  Contacts: 'contacts',
  Discovery: 'discovery',
  Home: 'home',
  Feed: 'feed',
  Filtered: 'filtered',
  Friends: 'friends',
  FTUE: 'ftue',
  Game: 'game',
  GameMultiplayer: 'multiplayer',
  GameSingle: 'singleplayer',
  Header: 'header',
  IAP: 'iap',
  Leaderboard: 'leaderboard',
  Lobby: 'lobby',
  Memes: 'memes',
  MultiplayerSuggestions: 'multiplayer_suggestions',
  PlayerProfile: 'player_profile',
  Profile: 'profile',
  PromptSearch: 'promptSearch',
  RewardCarousel: 'reward_carousel',
  RewardModal: 'reward_modal',
  Schedule: 'schedule',
  Showcase: 'showcase',
  Story: 'story',
  StoryCover: 'story_cover',
  StreamsFeed: 'streams_feed',
  EventSchedule: 'event_schedule',
  Rewards: 'rewards',
  Followers: 'followers',
  Following: 'following',
  Patrons: 'patrons',
  GroupChat: 'groupchat',
  MultiplayerCreative: 'multiplayer_creative',
} as const;
export type SCREEN_TYPE = Values<typeof SCREEN_TYPE>;

/** What a shared link or an invite is about. */
export const INVITE_TYPE = {
  Unknown: 'unknown',
  Home: 'home',
  Competitive: 'competitive',
  Episode: 'episode',
  Friends: 'friend',
  IAP: 'iap',
  Memes: 'memes',
  Multiplayer: 'multiplayer',
  MultiplayerCreative: 'multiplayer_creative',
  RewardModal: 'reward_modal',
  Schedule: 'schedule',
  Showcase: 'showcase',
  Profile: 'profile',
  Prompt: 'prompt',
  ChatMessage: 'chat_message',
} as const;
export type INVITE_TYPE = Values<typeof INVITE_TYPE>;

export const REWARD_CATEGORY = { Unknown: 'unknown', Invite: 'invite' } as const;

/** Events that the live-session server sends, some of them relayed for a client. */
export const MultiplayerEvent = {
  Connect: 'connect',
  Reconnect: 'reconned',
  Disconnect: 'disconnect',
  ResyncedToRoom: 'resyncedToRoom',
  MultiplayerStarted: 'multiplayerStarted',
  Advance: 'advance',
  NewHost: 'newHost',
  ConnectedToRoom: 'connectedToRoom',
  ReconnectedToRoom: 'reconnectedToRoom',
  Participants: 'participants',
  Leaving: 'leaving',
  SomeoneConnectedToRoom: 'someoneConnectedToRoom',
  SomeoneReconnectedToRoom: 'someoneReconnectedToRoom',
  ChangeBroadcastersSet: 'changeBroadcastersSet',
  SetNextEpisode: 'setNextEpisode',
  ShutDown: 'shutDown',
  VoteStart: 'voteStart',
  VoteEnd: 'voteEnd',
  SetLargeVideo: 'setLargeVideo',
  LiveChatMessageUpdate: 'liveChatMessageUpdate',
  RequestPermissions: 'requestPermissions',
  RefreshPermissions: 'refreshPermissions',
  RequestHostTransfer: 'requestHostTransfer',
  MultiplayerStateUpdate: 'multiplayerStateUpdate',
  SocketError: 'socket_error',
  VoteTimerInProgress: 'voteTimerInProgress',
  PlayerLeftRoom: 'playerLeftRoom',
  SettingsChange: 'settingsChange',
  SetMuteAll: 'setMuteAll',
  EmojiV2: 'emoji_v2',
  UpdateAudienceList: 'update_audience_list',
  MuteChange: 'muteChange',
  Kicked: 'kicked',
  Cheer: 'cheer',
  RoomCheeringHeartsCollected: 'roomCheeringHeartsCollected',
  NextCompetitiveGame: 'nextCompetitiveGame',
  ShowChoiceMemoryAlertModal: 'showChoiceMemoryAlertModal',
  DismissChoiceMemoryAlertModal: 'dismissChoiceMemoryAlertModal',
  ShowChoiceMemoryMyProgressPanel: 'showChoiceMemoryMyProgressPanel',
  DismissChoiceMemoryMyProgressPanel: 'dismissChoiceMemoryMyProgressPanel',
} as const;

/** The footer's buttons; not each of them stands in the bar. */
export const FooterButton = {
  Home: 'home',
  Search: 'search',
  Write: 'write',
  Schedule: 'schedule',
  Profile: 'profile',
  GroupChat: 'groupchat',
  Story: 'story',
  Rewards: 'rewards',
  Friends: 'friends',
} as const;
export type FooterButton = Values<typeof FooterButton>;

export const AUDIENCE_TYPE = {
  broadcaster: 'broadcaster',
  patron: 'patron',
  follower: 'follower',
  guest: 'guest',
  webGuest: 'webGuest',
} as const satisfies Record<AudienceType, AudienceType>;

/** The audience panel's groups in their order; a web guest stands among the broadcasters. */
export const AUDIENCE_LIST_GROUPS = [
  AUDIENCE_TYPE.broadcaster,
  AUDIENCE_TYPE.patron,
  AUDIENCE_TYPE.follower,
  AUDIENCE_TYPE.guest,
] as const;

export const CameraPermission = { Disabled: 0, Enabled: 1, Requested: 2 } as const satisfies Record<
  string,
  CameraPermissionValue
>;

export const ChoiceType = { Regular: 'regular', Elimination: 'elimination' } as const satisfies Record<
  string,
  ChoiceKind
>;

export const StoryType = { Regular: 'regular', Competitive: 'competitive' } as const satisfies Record<
  string,
  StoryKind
>;

export const CHEER_POPUPS_TYPE = { STREAM_GOAL: 1, HEART_DONATION: 2 } as const;

/** What the filtered list of stories is filtered by. */
export const FILTER_TYPE = { None: 'none', Author: 'author', Tag: 'tag', Similar: 'similar' } as const;

export const INFINITE_SCROLLER_TYPE = {
  STORY: 'story',
  COMMENT: 'comment',
  REPLY: 'reply',
  SUBSCRIPTIONS: 'subscriptions',
  PROMPT_SEARCH: 'promptSearch',
  LIVE_STREAMS: 'liveStreams',
  LIMITED_ITEMS: 'limitedItems',
} as const;
export type INFINITE_SCROLLER_TYPE = Values<typeof INFINITE_SCROLLER_TYPE>;

export const SWIPE_DIR = { UP: 'up', DOWN: 'down' } as const;
export type SWIPE_DIR = Values<typeof SWIPE_DIR>;

export const PLAYER_PROFILE_TABS = {
  Avatars: 'avatars',
  WriterStories: 'writer_stories',
  Favorites: 'favorites',
} as const;

/** State of the list of friends. */
export const VIEWSTATE = { READY: 'ready', LOADING: 'loading', UPDATING: 'updating' } as const;
export type VIEWSTATE = Values<typeof VIEWSTATE>;

export const AVATAR_MODE = { View: 1, Edit: 2 } as const;
export type AVATAR_MODE = Values<typeof AVATAR_MODE>;

export const INPUT_TYPE = { Text: 'text', Email: 'email' } as const;
export type INPUT_TYPE = Values<typeof INPUT_TYPE>;

export const RESET_PROGRESS_LOCATION = { EpisodeMenu: 'episode_menu', InEpisode: 'in_episode' } as const;

/** What the main feed may be asked to do when it opens. */
export const ACTIONS = { SkipCarousel: 'skip-carousel' } as const;
export type ACTIONS = Values<typeof ACTIONS>;

/** Tags of a writing template; `INFO` is no button. */
export const PROMPT_TAG_TYPE = { FREE: 1, ROYALTY: 2, PREMIUM: 3, INFO: 4 } as const;
export type PROMPT_TAG_TYPE = Values<typeof PROMPT_TAG_TYPE>;

export const PROMPT_TAG_POPUP_TYPE = { FREE: 1, ROYALTY: 2, PREMIUM: 3, ROYALTYPREMIUM: 4 } as const;
export type PROMPT_TAG_POPUP_TYPE = Values<typeof PROMPT_TAG_POPUP_TYPE>;

/** Actions of the report and moderation menus. */
export const POPUP_ACTIONS_TYPES = {
  Report: 'report',
  ShowCopyrightPolicy: 'showCopyrightPolicy',
  ShutDown: 'shutDown',
  Blacklist: 'blacklist',
  ContactUs: 'contactUs',
  RepairStream: 'repairStream',
} as const;
export type POPUP_ACTIONS_TYPES = Values<typeof POPUP_ACTIONS_TYPES>;

/** Episode files name the kind of a conditional jump by the key. Nothing reads it: the file's type knows the one kind. */
export const CONDITIONAL_TYPE = { Relationship: 'relationship' } as const;

/** Faces of an avatar. */
export const EXPRESSIONS = { OpenHappy: 1, Open: 2, Smile: 3, Thinking: 4, Disgusted: 5, Sad: 6 } as const;

export const ERROR_CODES = {
  INSUFFICIENT_BALANCE: 'insufficient_balance',
  WRONG_PRICE: 'wrong_price',
} as const;

/** Availability of an avatar item: everybody owns a free one. */
export const UNAVAILABLE = -1;
export const FREE = 0;
export const PAID = 1;

/** In trait keys. */
export const COSTS = { DEFAULT_TRAIT_KEY_COST: 1 } as const;

/** The key is stored, the label is shown. */
export const PRONOUNS = { none: 'None', she: 'She/her', he: 'He/him', they: 'They/them' } as const;

/** What the game server answers in place of 200 while a maintenance is near. */
export const MAINTENANCE_PENDING_STATUS = 277;
