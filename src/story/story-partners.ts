import type { App, Managers } from '../app/registry';

/** What playing an episode needs of the rest of the app. */
export interface StoryPartners {
  abTestService: Pick<Managers['abTestService'], 'getAnalyticsProps'>;
  activityLog: Pick<App['activityLog'], 'add'>;
  analytics: Pick<Managers['analytics'], 'logEvent'>;
  choiceMemoryManager: Pick<
    Managers['choiceMemoryManager'],
    | 'checkoutThread'
    | 'computeDestinationBranch'
    | 'evaluateRememberActionsIfAny'
    | 'getCurrentEpisodeRevision'
    | 'getCurrentStoryGraphLocation'
    | 'getMemoryDataForRewardModal'
    | 'getMemoryValueDTO'
    | 'getMemoryVisibilityForView'
    | 'getPreviousBranch'
    | 'pushSavePointToServer'
    | 'recordEpisodeCompletion'
    | 'resetThreadToEpisode'
    | 'setBulk'
    | 'setEpisodeRevision'
    | 'setStoryGraphLocation'
    | 'substituteVariables'
    | 'updateChoiceButtonState'
  >;
  clientConfig: Pick<App['clientConfig'], 'getValue'>;
  dailyGoalsManager: Pick<
    App['dailyGoalsManager'],
    'dailyGoalsModal' | 'shouldSkipSavingEpisodeProgress' | 'updateProgress'
  >;
  date: Pick<Managers['date'], 'lastseen' | 'setLastSeenTime' | 'setTime'>;
  episodeFiles: Pick<App['episodeFiles'], 'getStoryData'>;
  episodes: Pick<App['episodes'], 'getStoryInfo'>;
  keys: Pick<App['keys'], 'getKeysByTrait'>;
  notificationManager: Pick<Managers['notificationManager'], 'sendTag'>;
  playerAvatarManager: Pick<App['playerAvatarManager'], 'getAvatarName' | 'setAvatarName'>;
  playerLevel: Pick<App['playerLevel'], 'addExperience'>;
  recommender: Pick<Managers['recommender'], 'setBookCompleted' | 'setBookStarted'>;
  rewardCodes: Pick<App['rewardCodes'], 'showItems'>;
  serverChat: Pick<Managers['serverChat'], 'getStoryMessagesCount'>;
  serverGateway: Pick<Managers['serverGateway'], 'contestTrigger'>;
  startRoute: Pick<Managers['startRoute'], 'removeState'>;
  statsigManager: Pick<Managers['statsigManager'], 'logEvent'>;
  storyAvatarManager: Pick<App['storyAvatarManager'], 'getAvatarStyleForStoryUuid'>;
  storyChat: Pick<Managers['storyChat'], 'empty' | 'initialize' | 'isCommentsOpen' | 'showComments'>;
  storyManager: Pick<App['storyManager'], 'getIntegerId' | 'getPromptDetails' | 'getStoryById'>;
  user: Pick<
    App['user'],
    | 'clearStoryProgress'
    | 'getInProgressRevision'
    | 'incrementDecisionsMade'
    | 'incrementStoriesCompleted'
    | 'loadPlayHistory'
    | 'loadStoryPlaythroughs'
    | 'on'
    | 'profilePicUrl'
    | 'pushPlayerUpdateAsync'
    | 'savePlayHistory'
    | 'saveStoryPlaythroughs'
    | 'setStoryCurrentEpisodeId'
    | 'userData'
  >;
  /** The server's prices of this opening. */
  choiceCosts(): App['COSTS'];
}
