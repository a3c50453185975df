/** Where everything lies that the app talks to or opens. The build picks the row. */

const origin = globalThis.location?.origin ?? 'http://localhost';

const skellanLiveDomain = (label: string) => `https://${label}.live.norvan.example`;

const prod = {
  /** The game server, which also serves the comments. */
  serverUrl: skellanLiveDomain('game'),
  serverPort: '',
  deletionUrl: skellanLiveDomain('deletion'),
  multiplayerUrl: skellanLiveDomain('rooms'),
  multiplayerPort: '',
  userUrl: skellanLiveDomain('identity'),
  engineApiUrl: skellanLiveDomain('engine'),
  enginePort: '',
  groupChatUrl: skellanLiveDomain('chat'),
  abTestUrl: skellanLiveDomain('ab'),
  engineImagesUrl: 'https://images.norvan.example',
  episodeDataUrl: 'https://stories.norvan.example/episodes/',
  assetsUrl: 'https://assets.norvan.example',
  backgroundAssetsUrl: 'https://backgrounds.norvan.example',
  curatedCoverUrl: 'https://memes.norvan.example/icons/curated/',
  recommenderUrl: 'https://picks.norvan.example',
  recommenderServerUrl: 'https://recommender.norvan.example',
  recommenderServerPort: '',
  visionApiUrl: 'https://vision.norvan.example',
  analyticsUrl: 'https://analytics.norvan.example',
  analyticsPort: '',
  /** The web client, whose addresses stand in shared links. */
  webClientUrl: 'https://play.norvan.example',
  websiteUrl: 'https://www.norvan.example',
  groupChatApiKey: '000000000000',
  useAnalyticsServer: true,
  /** The flag service's client key and the error service's project address; empty means off. */
  flagServiceKey: import.meta.env?.VITE_FLAG_SERVICE_KEY ?? '',
  errorReportsUrl: import.meta.env?.VITE_ERROR_REPORTS_URL ?? '',
};

/** The stand-in servers: one origin, a path prefix a service. */
const local: typeof prod = {
  serverUrl: `${origin}/game`,
  serverPort: '',
  deletionUrl: `${origin}/game`,
  multiplayerUrl: `${origin}/live`,
  multiplayerPort: '',
  userUrl: `${origin}/identity`,
  engineApiUrl: `${origin}/engine`,
  enginePort: '',
  groupChatUrl: `${origin}/group-chat`,
  abTestUrl: `${origin}/ab`,
  engineImagesUrl: `${origin}/images`,
  episodeDataUrl: `${origin}/episodes/`,
  assetsUrl: `${origin}/assets`,
  backgroundAssetsUrl: `${origin}/assets`,
  curatedCoverUrl: `${origin}/assets/prod/icons/curated/`,
  recommenderUrl: `${origin}/recommender`,
  recommenderServerUrl: `${origin}/recommender-server`,
  recommenderServerPort: '',
  visionApiUrl: `${origin}/vision`,
  analyticsUrl: `${origin}/analytics`,
  analyticsPort: '',
  webClientUrl: `${origin}/web`,
  websiteUrl: `${origin}/website`,
  groupChatApiKey: 'localchatkey',
  useAnalyticsServer: true,
  flagServiceKey: 'local',
  errorReportsUrl: `${origin}/errors/reports`,
};

export type Environment = 'local' | 'prod';
const environment: Environment = import.meta.env?.VITE_ENVIRONMENT ?? 'local';

export const {
  serverUrl,
  serverPort,
  deletionUrl,
  multiplayerUrl,
  multiplayerPort,
  userUrl,
  engineApiUrl,
  enginePort,
  groupChatUrl,
  abTestUrl,
  engineImagesUrl,
  episodeDataUrl,
  assetsUrl,
  backgroundAssetsUrl,
  curatedCoverUrl,
  recommenderUrl,
  recommenderServerUrl,
  recommenderServerPort,
  visionApiUrl,
  analyticsUrl,
  analyticsPort,
  webClientUrl,
  websiteUrl,
  groupChatApiKey,
  useAnalyticsServer,
  flagServiceKey,
  errorReportsUrl,
} = { local, prod }[environment];

/** Names that leave the app: to the story engine and the error service, and to the flags service. */
export const serverEnv = environment;
export const statsigEnv = environment;

/** First folder of every address on the asset and background hosts. */
export const assetsEnvironment = 'prod';
export const CLOUDFRONT_IMAGE_URL = `${backgroundAssetsUrl}/prod`;

export const serverApiVersion = 'v2';
export const chatApiVersion = 'v4';
export const multiplayerApiVersion = 'v5';
export const multiplayerSocketVersion = 'v5';
export const engineApiVersion = 'v1';
export const recommenderServerApiVersion = 'v1';

/** A service's base address; an empty port or version adds nothing. */
export const baseAddress = (host: string, port = '', version = '') =>
  `${host}${port && `:${port}`}${version && `/${version}`}`;

/** Comments and the message center ask the game server. */
export const useChatServer: boolean = true;

export const STANDARD_FETCH_OPTIONS = {
  credentials: 'include',
  mode: 'cors',
  cache: 'no-cache',
  headers: { 'Content-Type': 'application/json' },
} as const satisfies RequestInit;

/** The app's own pictures. */
export const PATH_TO_ASSETS = 'assets/';
/** Folder of a scene's sounds below `assetsEnvironment`. */
export const SCENE_AUDIO_PATH = '/assets/audio/custom/';

export const APP_SHORT_NAME = 'Norvan';
export const NOTIFICATION_CHANNEL = 'NorvanChannelId';

export const PLAY_STORE_LINK = websiteUrl;
export const DEFAULT_SHARE_IMAGE = `${CLOUDFRONT_IMAGE_URL}/promo/green_button.jpg`;
export const PRIVACY_POLICY_LINK = `${websiteUrl}/privacy`;
export const TERMS_OF_USE_LINK = `${websiteUrl}/terms`;
export const CONTACT_FALLBACK_LINK = `${websiteUrl}/contact`;
/** Invites to the community's chat server. */
export const COMMUNITY_LINK = `${websiteUrl}/community`;
export const WRITER_REGISTRATION_LINK = `${websiteUrl}/writers`;
/** The only sites that are handed the install's credential, with their scheme: https outside the local environment. */
export const WRITERS_SITE_ORIGINS = [engineApiUrl, websiteUrl].map(address => new URL(address).origin);
export const MERCH_STORE_NORVAN_LIVE_LINK = `${websiteUrl}/merchandise`;
export const INSTAGRAM_LINK = `${websiteUrl}/instagram`;
export const TWITTER_LINK = `${websiteUrl}/twitter`;
/** Where an outdated system web view is brought up to date. */
export const WEB_VIEW_UPDATE_LINK = `${websiteUrl}/web-view`;
export const TIKTOK_LINK = `${websiteUrl}/tiktok`;

/** Look of every in-app browser window. */
export const WINDOW_OPEN_FEATURES =
  'location=no,hidenavigationbuttons=yes,hideurlbar=yes,toolbarcolor=#000000,closebuttoncolor=#ffffff,footer=yes,footercolor=#2c2c2c,closebuttoncaption=Done';
