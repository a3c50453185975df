/*
 * Narrows the app's registry to the parts that story code may use. It is purely a matter of types:
 * nothing here exists at run time, and the object passed in may well have more on it. Some members
 * are taken over whole, while the rest are cut down to the named methods and fields, so a call to
 * anything else doesn't compile. The `Story` screen receives the object and hands it to each new
 * play, from which the other story code reaches it. To use one more method of a partner, add its
 * name here first.
 */
import type { App, Managers } from '../app/registry';

/** What playing an episode needs of the rest of the app. */
export interface StoryPartners
  extends Pick<Managers, 'choiceMemoryManager'>,
    Pick<
      App,
      'COSTS' | 'findInternalEpisodeUuid' | 'getInstance' | 'loadEpisodeSummary' | 'storyManager' | 'user'
    > {
  /**
   * Each list is checked against the registry's own type, so a method renamed there is reported
   * here by the compiler.
   */
  abTestService: Pick<Managers['abTestService'], 'getAnalyticsProps'>;
  activityLog: Pick<App['activityLog'], 'add'>;
  analytics: Pick<Managers['analytics'], 'logEvent'>;
  clientConfig: Pick<App['clientConfig'], 'getValue'>;
  dailyGoalsManager: Pick<
    App['dailyGoalsManager'],
    'dailyGoalsModal' | 'shouldSkipSavingEpisodeProgress' | 'updateProgress'
  >;
  date: Pick<Managers['date'], 'lastseen' | 'setLastSeenTime' | 'setTime'>;
  engineService: Pick<Managers['engineService'], 'authorData'>;
  episodeFiles: Pick<App['episodeFiles'], 'getStoryData'>;
  episodes: Pick<App['episodes'], 'getStoryInfo' | 'isEpisodeComplete'>;
  follows: Pick<App['follows'], 'canFollow' | 'isFollowing' | 'isOwn' | 'subscribeToCreator' | 'watch'>;
  keys: Pick<App['keys'], 'getKeysByTrait'>;
  nativeUtils: Pick<App['nativeUtils'], 'requestAppReview'>;
  notificationManager: Pick<Managers['notificationManager'], 'sendTag'>;
  notificationPrompt: Pick<App['notificationPrompt'], 'afterFollow' | 'tryOpen'>;
  playerAvatarManager: Pick<App['playerAvatarManager'], 'getAvatarName' | 'setAvatarName'>;
  playerLevel: Pick<
    App['playerLevel'],
    'addExperience' | 'getData' | 'grantExperience' | 'percentTowardsNextLevel'
  >;
  recommender: Pick<Managers['recommender'], 'setBookCompleted' | 'setBookStarted'>;
  rewardCodes: Pick<App['rewardCodes'], 'showItems'>;
  serverChat: Pick<Managers['serverChat'], 'getStoryMessagesCount'>;
  serverGateway: Pick<
    Managers['serverGateway'],
    'contestTrigger' | 'getAuthorUserData' | 'getCreatorInfo' | 'getFeedData' | 'updateUserStats'
  >;
  startRoute: Pick<Managers['startRoute'], 'removeState'>;
  statsigManager: Pick<Managers['statsigManager'], 'get' | 'logEvent'>;
  storyAvatarManager: Pick<App['storyAvatarManager'], 'getAvatarStyleForStoryUuid'>;
  storyChat: Pick<Managers['storyChat'], 'empty' | 'initialize' | 'isCommentsOpen' | 'showComments'>;
  storyCover: Pick<App['storyCover'], 'show'>;
  streamsFeedManager: Pick<Managers['streamsFeedManager'], 'start'>;
}
