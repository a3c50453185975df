import type { DraftId, EpisodeId, EpisodeNumber } from '../../../contracts/story-content';
import { CLIENT_CONFIG } from '../../config/client-config';
import { FooterButton, SCREEN_TYPE } from '../../config/enumerations';
import { MAIN_SCREEN } from '../../config/flags';
import { REQUEST_PATIENCE } from '../../config/timers';
import { Latest, type Run } from '../../core/latest';
import { raise } from '../../core/raise';
import { addTimeout, waitAtMost } from '../../core/timing/waits';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { openModals } from '../../core/ui/dialogs/modal';
import { viewManager } from '../../core/ui/pages/view-manager';
import { platform } from '../../platform/platform';
import { Footer } from '../footer/footer';
import { Header } from '../header/header';
import { LoadingScreenManager } from '../loaders/loading-screen-manager';
import { redirect } from '../opening-link';
import { app } from '../registry';
import { reportError } from '../report-error';
import type { HashRouter } from '../router/hash-router';
import { noticeNetworkFailure } from '../tell-network-failure';
import { type FilteredListParameters, InstantStoryHistory } from './instant-story-history';
import { passesBuildCheck } from './passes-build-check';
import { type GetScreenRules, ScreenSwitcher } from './screen-switcher';
import {
  registryName,
  type ScreenClass,
  type ScreenFactories,
  type ScreenOptions,
  type ScreenParameters,
  screenRoute,
} from './screens';
import type { StoryOpening, StoryOptions } from './story-opening';

declare global {
  interface WindowEventMap {
    /** A link or an address leads to the first run, which is in front already. */
    first_run_asked: Event;
  }
}

interface Show<Name extends ScreenClass> extends GetScreenRules {
  options?: ScreenOptions<Name>;
  footer?: FooterButton | 'message-center';
  /** For the screen's `didOpen` or `render`. */
  parameters?: ScreenParameters<Name>;
}

const BROWSE_SCREENS = new Set(['showcase', 'discovery', 'filteredStories']);
const OWN_LOADING = new Set(['story', 'avatar']);
/** These lead back to the place before them. Each of the other places begins a new way. */
const SIDE_PLACES = new Set<ScreenClass>(['FilteredStories', 'PromptSearch', 'MessageCenter']);
/** The promotion before a lobby depends on its host: when they aren't known by then, the lobby opens without it. */
const HOST_PATIENCE = 1500;

/** Either landing screen may get them, so both take the feed's. */
type LandingParameters = ScreenParameters<'Showcase'>;

/** The room that the lobby joins; without a room's number it asks for one. */
export interface LobbyParameters {
  storyId: EpisodeNumber | EpisodeId;
  multiplayerId?: number;
  episodeId?: EpisodeId;
  newRoom?: boolean;
  backToScreenType?: string | null;
  /** The tap that leads there said "Go live". */
  goesLive?: boolean;
}

export interface NavigationPartners {
  screens: ScreenFactories;
  stories: StoryOpening;
  router: HashRouter;
  /** A figure that has chosen nothing yet. */
  createAvatar(): ScreenOptions<'Avatar'>['targetAvatar'];
  /** Resolves once the player's data was in step with the server's. */
  whenStarted(): Promise<void>;
}

/** Every way to a screen. A show operation that is overtaken by another one shows nothing. */
export class Navigation extends ScreenSwitcher {
  readonly header = new Header(this);
  readonly footer = new Footer();
  readonly router: HashRouter;
  private readonly showing = new Latest();
  /** The story that is on its way to the screen. */
  private openingStory: Run | undefined;
  private readonly instantStories = new InstantStoryHistory();
  /** The places from which readers look at their own profile, and how to go back to each. */
  private readonly places: Partial<Record<ScreenClass, () => unknown>> = {
    Showcase: () => this.showShowcaseScreen(),
    Discovery: () => this.showDiscoveryNewScreen(),
    FilteredStories: () => this.showPreviousInstantStoryScreen(SCREEN_TYPE.Profile, null),
    PromptSearch: () => this.showPromptSearchScreen(),
    EventSchedule: () => this.showEventScheduleScreen(),
    Rewards: () => this.showRewardsScreen(),
    MessageCenter: () => this.showMessageCenterScreen(),
    ChatSystem: () => this.showGroupChatScreen(),
  };
  /** The reader's way through them since the last main one, without its loops. */
  private readonly trail: ScreenClass[] = [];

  constructor(private readonly partners: NavigationPartners) {
    super(partners.screens);
    this.router = partners.router;
    this.footer.addEventListener('footer-button-clicked', event =>
      this.openFooterPlace((event as CustomEvent<string>).detail),
    );
  }

  get isOpeningStory() {
    return this.openingStory !== undefined;
  }

  /** A story is in front and needs no server to go on. */
  get isReading() {
    return this.screenClassName === 'story' && !this.isOpeningStory;
  }

  /** The reader looks around, where a reload interrupts nothing. */
  get isBrowsing() {
    return BROWSE_SCREENS.has(this.screenClassName);
  }

  /** The landing screen, or where a pending link leads. */
  async showMainScreen(...parameters: LandingParameters) {
    await this.showLanding(true, parameters);
  }

  /** The landing screen without following a pending link. */
  async showMainScreenSimple(...parameters: LandingParameters) {
    await this.showLanding(false, parameters);
  }

  /** The avatar onboarding comes before everything else. Tells whether it is in front now. */
  async redirectForFTUE(): Promise<boolean> {
    if (app.user.isTutorialComplete('avatar')) return false;
    if (this.screenClassName === 'avatar') {
      raise('first_run_asked');
      return true;
    }
    // The first run leaves no history entry of its own.
    this.router.replace('avatar');
    const options = { isTutorial: true, targetAvatar: this.partners.createAvatar() };
    await this.show('Avatar', { options, refresh: true, route: 'avatar' });
    return true;
  }

  async showShowcaseScreen(...parameters: LandingParameters) {
    this.leaveInstantStories();
    if (await this.redirectForFTUE()) return;
    await this.show('Showcase', { footer: FooterButton.Home, parameters });
  }

  async showDiscoveryNewScreen(...parameters: ScreenParameters<'Discovery'>) {
    this.leaveInstantStories();
    if (await this.redirectForFTUE()) return;
    LoadingScreenManager.getInstance().updateProgress(90);
    await this.show('Discovery', { footer: FooterButton.Search, parameters });
  }

  async showFilteredStoriesScreen(params: FilteredListParameters) {
    this.instantStories.push(params);
    await this.show('FilteredStories', { footer: FooterButton.Home, parameters: [params] });
  }

  /** Opens nothing; only a start needs some screen. */
  showSearchScreen() {
    return this.stay('Discovery');
  }

  showPromptSearchScreen(...parameters: ScreenParameters<'PromptSearch'>) {
    return this.show('PromptSearch', { footer: FooterButton.Search, parameters });
  }

  showEventScheduleScreen(...parameters: ScreenParameters<'EventSchedule'>) {
    return this.show('EventSchedule', { footer: FooterButton.Schedule, parameters });
  }

  showRewardsScreen(...parameters: ScreenParameters<'Rewards'>) {
    return this.show('Rewards', { options: {}, footer: FooterButton.Rewards, parameters });
  }

  showFriendsScreen(...parameters: ScreenParameters<'Friends'>) {
    return this.show('Friends', { noRoute: true, footer: FooterButton.Friends, parameters });
  }

  showMemoriesScreen() {
    return this.show('Memories', { footer: FooterButton.Profile });
  }

  showSnapshotScreen(...parameters: ScreenParameters<'Snapshot'>) {
    return this.show('Snapshot', { parameters });
  }

  async showProfileScreen() {
    const options = { options: {}, refresh: true, footer: FooterButton.Profile };
    if (!(await this.show('Profile', options))) return;
    this.previousScreen?.el.addEventListener('edit-avatar-button-clicked', this.editAvatar);
    this.header.show(false);
  }

  /** The friends, the memes and the figure lead back to the profile, so it passes over them. */
  leaveProfileScreen() {
    return this.places[this.trail.at(-1) ?? 'Discovery']?.();
  }

  /** From one of the places to the one before it, else to the landing screen. */
  leavePlace() {
    const before = this.trail.at(-2);
    return before ? this.places[before]?.() : this.showMainScreen();
  }

  private readonly editAvatar = () => void this.showAvatarScreen();

  showMessageCenterScreen() {
    return this.show('MessageCenter', {
      options: {},
      refresh: true,
      noRoute: true,
      footer: 'message-center',
    });
  }

  /** The avatar editor; its options are described with the editor. */
  async showAvatarScreen(options: ScreenOptions<'Avatar'> = {}) {
    const route = options.openCategories ? 'avatar/false/false/0/false/true' : 'avatar';
    if (await this.show('Avatar', { options, refresh: true, route, noRoute: 'returnFn' in options }))
      closeAllModals();
  }

  /** The pages stay until the lobby opens. Whoever goes elsewhere meanwhile isn't taken to it. */
  async showLobbyScreen(params: LobbyParameters, isWanted = () => true) {
    const run = this.showing.start();
    this.expectScreen();
    const mayOpen = await passesBuildCheck();
    const promotion = mayOpen && (await this.promotionBefore(params).catch(() => undefined));
    if (promotion && !run.isStale && isWanted()) await promotion.open();
    if (run.isStale) return;
    const { backToScreenType = null } = params;
    if (mayOpen && isWanted()) {
      viewManager._popAll();
      await this.show('Lobby', { options: { backToScreenType }, parameters: [params] });
    } else {
      this.keepScreen();
    }
  }

  /** Rooms whose host wrote the story begin with a word on how creators earn. */
  private async promotionBefore({ storyId, multiplayerId }: LobbyParameters) {
    const { clientConfig, Managers } = app;
    if (!clientConfig.getValue(CLIENT_CONFIG.HeartsForCheers, 'active')) return;
    const isForced = clientConfig.getValue(CLIENT_CONFIG.HeartsForCheers, 'forcePromo');
    const asked = isForced ? undefined : Managers.serverMultiplayer.getHostData(storyId, multiplayerId);
    const host = asked && (await waitAtMost(asked, HOST_PATIENCE));
    if (isForced || (host?.hostExists && host.isCreator)) return app.loadHeartsForCheers();
  }

  showGroupChatScreen({
    channelId,
    messageId,
  }: {
    channelId?: string | null;
    messageId?: string | null;
  } = {}) {
    if (!platform.connectChat) return this.showMainScreen();
    const channel = channelId ? { channel: 'channel', channelId } : {};
    const options = messageId ? { message: 'message', channelId, messageId } : channel;
    return this.show('ChatSystem', { options, refresh: true, footer: FooterButton.GroupChat });
  }

  showCreationToolsEditEpisode(episodeUuid: DraftId | null) {
    return this.show('CreationTools', { options: { route: 'edit_episode', episodeUuid }, refresh: true });
  }

  showCreationToolsPublishEpisode(episodeUuid: DraftId | null) {
    return this.show('CreationTools', { options: { route: 'publish_episode', episodeUuid }, refresh: true });
  }

  showCreationToolsCloneBook(options: Omit<ScreenOptions<'CreationTools'>, 'route'>) {
    const route = `creation_tools/clone_book/${options.bookUuid}`;
    return this.show('CreationTools', { options: { ...options, route: 'clone_book' }, refresh: true, route });
  }

  showProfileImageCropper(profileImageURL: string) {
    return this.show('ProfileImageCropper', {
      options: { profileImageURL },
      refresh: true,
      route: 'profile_image_cropper/',
    });
  }

  showCustomUserAvatarCropper(...parameters: ScreenParameters<'CustomUserAvatarCropper'>) {
    return this.show('CustomUserAvatarCropper', { parameters, route: 'custom_user_avatar_cropper/' });
  }

  async showSelectStoryAvatarScreen(...parameters: ScreenParameters<'SelectStoryAvatarScreen'>) {
    if (await this.show('SelectStoryAvatarScreen', { parameters })) {
      app.Managers.analytics.logEvent('avatar_selection_load');
    }
  }

  showMusicLicenseAttribution(...parameters: ScreenParameters<'MusicLicenseAttribution'>) {
    return this.show('MusicLicenseAttribution', { parameters, route: 'music_license_attribution/' });
  }

  /** Opens an episode, on the main thread the one where the reader left the book. */
  async showStoryScreen(episodeId: EpisodeId, options: StoryOptions = {}) {
    if (!episodeId) return this.stay('Story');
    const run = this.showing.start();
    this.openingStory = run;
    // The story brings a loading screen of its own.
    this.keepScreen();
    const hasOpened = await this.openStory(run, episodeId, options);
    if (this.openingStory !== run) return hasOpened;
    this.openingStory = undefined;
    // The loading screen is the story's own from here on, unless another place was chosen meanwhile.
    if (!hasOpened) LoadingScreenManager.getInstance().complete();
    return hasOpened;
  }

  private async openStory(run: Run, episodeId: EpisodeId, options: StoryOptions) {
    const prepared = await addTimeout(
      this.partners.stories.prepare(episodeId, options),
      REQUEST_PATIENCE,
    ).catch(error => {
      if (!run.isStale) void this.leaveFailedStory(error);
    });
    if (!prepared || run.isStale) return false;
    this.markFooter(FooterButton.Story);
    const [story, costs] = await Promise.allSettled([
      this.getScreen('Story', prepared, { refresh: true }),
      this.partners.stories.loadCosts(() => void this.showMainScreen()),
    ]);
    const isReady = costs.status === 'fulfilled' && costs.value;
    if (story.status === 'rejected') {
      if (isReady) await this.leaveFailedStory(story.reason, `story/${prepared.index}/null/home`);
      return false;
    }
    if (!isReady || run.isStale) {
      if (this.openingStory === run) story.value.cleanup?.();
      return false;
    }
    this.gotoScreen(story.value);
    return true;
  }

  /** The screen may have told the reader itself. */
  private async leaveFailedStory(error: unknown, place?: string) {
    reportError('[NAVIGATION] The story could not be opened', error);
    await this.showMainScreen();
    if (openModals.size === 0) void noticeNetworkFailure(place);
  }

  /** Back to the list that the reader came from, else to the place before it or the landing screen. */
  async showPreviousInstantStoryScreen(
    screen: string,
    filter: string | null,
    data?: { author?: string; tag?: string },
    ...landing: LandingParameters
  ) {
    const { screen: name, ...place } = this.instantStories.pop(screen, filter, data);
    // A list by tag has no episode.
    if (name === 'filteredstories' && place.filter && (place.episode || place.tag) && place.book) {
      await this.showFilteredStoriesScreen(place as FilteredListParameters);
    } else if (screen === 'FilteredStories') {
      await this.leavePlace();
    } else {
      await this.showMainScreen(...landing);
    }
  }

  exitIntoPointedScreenType(type: SCREEN_TYPE) {
    if (type === SCREEN_TYPE.EventSchedule) return this.showEventScheduleScreen();
  }

  /**
   * Takes the loading screen away. A story and the avatar do so themselves, unless they are left before that: then the
   * next screen has to.
   */
  readonly uncover = () => {
    const isTheirs = OWN_LOADING.has(this.screenClassName) || this.isOpeningStory;
    if (isTheirs) window.addEventListener('norvan_screenchange', this.uncover, { once: true });
    else LoadingScreenManager.getInstance().complete();
  };

  private openFooterPlace(name: string) {
    const places: Record<string, (() => unknown) | undefined> = {
      [FooterButton.Home]: () => this.showShowcaseScreen(),
      [FooterButton.Schedule]: () => this.showEventScheduleScreen(),
      [FooterButton.Friends]: () => this.showFriendsScreen(),
      [FooterButton.Search]: () => this.showDiscoveryNewScreen(),
      [FooterButton.Profile]: () => this.showProfileScreen(),
      [FooterButton.Rewards]: () => this.showRewardsScreen(),
      [FooterButton.GroupChat]: () => this.showGroupChatScreen(),
    };
    return places[name]?.();
  }

  /** Whether the screen is in front now. */
  private async show<Name extends ScreenClass>(
    name: Name,
    { options = {} as ScreenOptions<Name>, footer, parameters, ...rules }: Show<Name> = {},
  ) {
    const run = this.showing.start();
    this.expectScreen(footer);
    try {
      // The screen in front stays in use while the code of a new one is on its way.
      if (!this.screen(registryName(name))) await this.create(name, options);
    } catch (error) {
      reportError(`[NAVIGATION] The screen "${name}" could not be made`, error);
      if (!run.isStale) {
        this.keepScreen();
        void noticeNetworkFailure(rules.route ?? screenRoute(name, options));
      }
      return this.stay(name);
    }
    if (run.isStale) return false;
    const screen = await this.getScreen(name, options, rules);
    if (run.isStale) return false;
    if (footer) this.markFooter(footer);
    if (name in this.places) {
      const isMain = !SIDE_PLACES.has(name);
      if (isMain) this.instantStories.clear();
      const at = isMain ? 0 : this.trail.indexOf(name);
      if (at >= 0) this.trail.length = at;
      this.trail.push(name);
    }
    this.gotoScreen(screen, true, ...(parameters ?? []));
    return true;
  }

  /** With nothing to open the reader stays where they are; a start ends on the landing screen. */
  private stay(name: ScreenClass) {
    console.warn(`[NAVIGATION] There is nothing to open for "${name}".`);
    if (!this.previousScreen && name !== 'Showcase') {
      this.router.replace('');
      void this.showMainScreen();
    }
    return false;
  }

  private leaveInstantStories() {
    this.instantStories.clear();
    this.header.hideAppBackButton();
  }

  private async showLanding(followsLinks: boolean, parameters: LandingParameters) {
    const run = this.showing.watch();
    // Whoever leaves a story while a later login runs shall not wait for it in front of nothing.
    await this.partners.whenStarted();
    if (await this.redirectForFTUE()) return;
    const landing = await this.landingScreen();
    if (followsLinks && (await redirect())) return;
    // A link has led somewhere meanwhile, or the reader has chosen another place.
    if (run.isStale) return;
    const [filter, episode, book] = parameters as unknown as string[];
    const isDiscovery = landing === 'discovery';
    // The landing screen takes the place of an address without a route, so that a step back leaves the app.
    if (!this.router.current) this.router.replace(screenRoute(isDiscovery ? 'Discovery' : 'Showcase'));
    if (isDiscovery) {
      await this.showDiscoveryNewScreen(...parameters);
    } else if (landing === 'filtered' && filter && episode && book) {
      await this.showFilteredStoriesScreen({ filter, episode, book, authorName: null, tag: null });
    } else {
      await this.showShowcaseScreen(...parameters);
    }
  }

  async landingScreen(): Promise<string> {
    try {
      return String((await app.Managers.statsigManager.get('landing_page_discover_vs_fyp')) || MAIN_SCREEN);
    } catch {
      return MAIN_SCREEN;
    }
  }
}
