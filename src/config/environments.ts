/** Where everything lies that the app talks to or opens. The build picks the row. */

/** False in the "prod" build, from which the bundler drops whatever this guards. */
export const IS_LOCAL: boolean = import.meta.env?.VITE_ENVIRONMENT !== 'prod';

const skellanLiveDomain = (label: string) => `https://${label}.${import.meta.env.VITE_LIVE_DOMAIN}`;

/** Real servers: .env.prod.example lists the settings. */
const prod = () => ({
  /** The game server, which also serves the comments. */
  serverUrl: skellanLiveDomain(import.meta.env.VITE_GAME_LABEL || 'game'),
  serverPort: '',
  deletionUrl: skellanLiveDomain(import.meta.env.VITE_DELETION_LABEL || 'deletion'),
  multiplayerUrl: skellanLiveDomain(import.meta.env.VITE_ROOMS_LABEL || 'rooms'),
  multiplayerPort: '',
  userUrl: skellanLiveDomain(import.meta.env.VITE_IDENTITY_LABEL || 'identity'),
  engineApiUrl: skellanLiveDomain(import.meta.env.VITE_ENGINE_LABEL || 'engine'),
  enginePort: '',
  groupChatUrl: skellanLiveDomain(import.meta.env.VITE_CHAT_LABEL || 'chat'),
  abTestUrl: skellanLiveDomain(import.meta.env.VITE_AB_LABEL || 'ab'),
  engineImagesUrl: import.meta.env.VITE_IMAGES_URL as string,
  episodeDataUrl: import.meta.env.VITE_EPISODES_URL as string,
  assetsUrl: import.meta.env.VITE_ASSETS_URL as string,
  backgroundAssetsUrl: import.meta.env.VITE_BACKGROUNDS_URL as string,
  curatedCoverUrl: import.meta.env.VITE_CURATED_COVERS_URL as string,
  recommenderUrl: import.meta.env.VITE_RECOMMENDER_URL as string,
  recommenderServerUrl: import.meta.env.VITE_RECOMMENDER_SERVER_URL as string,
  recommenderServerPort: '',
  visionApiUrl: import.meta.env.VITE_EVENT_COUNTER_URL as string,
  analyticsUrl: import.meta.env.VITE_ANALYTICS_URL as string,
  analyticsPort: '',
  /** The web client, whose addresses stand in shared links. */
  webClientUrl: import.meta.env.VITE_WEB_CLIENT_URL as string,
  websiteUrl: import.meta.env.VITE_WEBSITE_URL as string,
  groupChatApiKey: import.meta.env.VITE_GROUP_CHAT_KEY as string,
  useAnalyticsServer: true,
  /** The flag service's client key and the error service's project address; empty means off. */
  flagServiceKey: (import.meta.env.VITE_FLAG_SERVICE_KEY ?? '') as string,
  errorReportsUrl: (import.meta.env.VITE_ERROR_REPORTS_URL ?? '') as string,
});

/** The stand-in servers: one origin, a path prefix a service. */
const local = (origin: string): ReturnType<typeof prod> => ({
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
});

export type Environment = 'local' | 'prod';
const environment: Environment = IS_LOCAL ? 'local' : 'prod';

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
} = IS_LOCAL ? local(globalThis.location?.origin ?? 'http://localhost') : prod();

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
/** Folder of a scene's sounds below `assetsEnvironment`. Nothing reads it: episode files name whole paths. */
export const SCENE_AUDIO_PATH = '/assets/audio/custom/';

export const APP_SHORT_NAME = 'Norvan';
export const NOTIFICATION_CHANNEL = 'NorvanChannelId';

/** A web page that the app opens: where its own setting says, else below the web site. */
const webPage = (setting: string | undefined, path: string) => setting || `${websiteUrl}/${path}`;

export const PLAY_STORE_LINK = websiteUrl;
export const DEFAULT_SHARE_IMAGE = `${CLOUDFRONT_IMAGE_URL}/promo/green_button.jpg`;
export const PRIVACY_POLICY_LINK = webPage(import.meta.env?.VITE_PRIVACY_PAGE, 'privacy');
export const TERMS_OF_USE_LINK = webPage(import.meta.env?.VITE_TERMS_PAGE, 'terms');
export const CONTACT_FALLBACK_LINK = webPage(import.meta.env?.VITE_CONTACT_PAGE, 'contact');
/** Invites to the community's chat server. */
export const COMMUNITY_LINK = webPage(import.meta.env?.VITE_COMMUNITY_PAGE, 'community');
export const WRITER_REGISTRATION_LINK = webPage(import.meta.env?.VITE_WRITERS_PAGE, 'writers');
/** The only sites that are handed the install's credential, with their scheme: https outside the local environment. */
export const WRITERS_SITE_ORIGINS = [engineApiUrl, websiteUrl, WRITER_REGISTRATION_LINK].map(
  address => new URL(address).origin,
);
export const HOW_TO_WRITE_LINK = webPage(import.meta.env?.VITE_HOW_TO_WRITE_PAGE, 'how-to-write');
export const MERCH_STORE_NORVAN_LIVE_LINK = webPage(import.meta.env?.VITE_MERCHANDISE_PAGE, 'merchandise');
export const INSTAGRAM_LINK = webPage(import.meta.env?.VITE_INSTAGRAM_PAGE, 'instagram');
export const TWITTER_LINK = webPage(import.meta.env?.VITE_TWITTER_PAGE, 'twitter');
/** Where an outdated system web view is brought up to date. */
export const WEB_VIEW_UPDATE_LINK = webPage(import.meta.env?.VITE_WEB_VIEW_PAGE, 'web-view');
export const TIKTOK_LINK = webPage(import.meta.env?.VITE_TIKTOK_PAGE, 'tiktok');

/** Look of every in-app browser window. */
export const WINDOW_OPEN_FEATURES =
  'location=no,hidenavigationbuttons=yes,hideurlbar=yes,toolbarcolor=#000000,closebuttoncolor=#ffffff,footer=yes,footercolor=#2c2c2c,closebuttoncaption=Done';
