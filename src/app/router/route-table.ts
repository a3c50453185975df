import { INVITE_TYPE } from '../../config/enumerations';
import { sameId } from '../../core/data/same-id';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { attempt } from '../attempt';
import { app } from '../registry';
import { releasedDrafts } from '../released-drafts';
import type { AppView } from '../root-view/app-view';
import type { RouteTable } from './hash-router';

/**
 * Null when the pattern's group did not match. A parameter default applies just where the pattern
 * has no such segment at all.
 */
type Segment = string | null;

/** Routes that screens wrote hold the texts "null" and "undefined" for what was missing. */
const isGiven = (segment: Segment): segment is string =>
  segment !== null && segment !== 'null' && segment !== 'undefined';

/**
 * A flag in an address: "1" or "true" is on, as is other text; "0", "false", "null", "undefined"
 * and a missing segment are off.
 */
const isOn = (segment: Segment) => isGiven(segment) && segment !== 'false' && segment !== '0';

/**
 * Whole decimal numbers or the 8-4-4-4-12 hexadecimal form, in either case: "12" passes, "12a"
 * does not.
 */
const STORY_ID = /^(\d+|[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12})$/i;

/** A picture that lies in the link itself: it could unpack to more than the page can hold. */
const isInline = (address: string) =>
  Object.assign(document.createElement('a'), { href: address }).protocol === 'data:';

/** Every place that an address can open, in matching order. */
export function routeTable(view: AppView): RouteTable {
  /** For an address that leads to another one's screen. Kept in the history, it would catch every step back from there. */
  const moveTo = <Shown>(route: string, show: () => Shown) => {
    // Goes before show(): if the screen then writes this same route, the router finds the address
    // unchanged and adds no history entry.
    view.router.replace(route);
    return show();
  };
  const mainScreen = () => moveTo('', () => view.showMainScreen());
  // A `loaded` segment takes precedence, and `resume` is then not passed on. Patterns with three
  // segments leave `loaded` at null, so "story/12/3/feed" gives { resume: "3" } and
  // "story/12/null/feed" gives no option.
  const story = (index: Segment, resume: Segment, _source: Segment, loaded: Segment = null) => {
    const id = index ?? '';
    if (loaded !== null) return view.showStoryScreen(id, { loaded });
    return view.showStoryScreen(id, isGiven(resume) ? { resume } : {});
  };
  const avatar = (
    tutorial: Segment,
    _storyStart: Segment,
    _storyId: Segment = null,
    _onRails: Segment = null,
    openCategories: Segment = null,
  ) => {
    // The segment exists in the five-part pattern alone. Once it is there, even as "0", the
    // tutorial flag is ignored: "avatar/1/a/b/c/0" passes { openCategories: false }.
    if (openCategories !== null) return view.showAvatarScreen({ openCategories: isOn(openCategories) });
    return view.showAvatarScreen({ isTutorial: isOn(tutorial) });
  };
  // A segment that is no story id ends on the main screen instead of reaching the lobby with it.
  const lobbyByStory = (storyId: Segment) =>
    isGiven(storyId) && STORY_ID.test(storyId) ? view.showLobbyScreen({ storyId }) : mainScreen();
  // Both conditions count, since the manager may hold a story while another screen is up. Number()
  // makes NaN of a hyphenated id, which equals nothing, so such an address goes through the
  // handler.
  const isInLobbyOf = (storyId: Segment) =>
    view.screenClassName === 'lobby' && app.multiplayerManager?.storyId === Number(storyId);
  // Without a manager this is undefined, which the router takes as not shown.
  const isInRoom = (multiplayerId: Segment) => app.multiplayerManager?.isShown(Number(multiplayerId));
  /** A friend's invitation says "false" where a shared link would be named. */
  const lobbyByRoom = (multiplayerId: Segment, friendId: Segment = null, sharedLink: Segment = null) =>
    app.enterRoom('roomLink', { multiplayerId, isInvitation: !!friendId && sharedLink === 'false' });
  const showcase = (storyId: Segment, episodeId: Segment = null, version: Segment = null) => {
    // A changed hash reaches this handler after the router has closed the modals, but the router's
    // first route at start does not pass through that step.
    closeAllModals();
    // A newcomer's first run ends for a book that they have asked for.
    if (isGiven(storyId) && !app.user.isTutorialComplete('avatar'))
      return app.followLinkData({ story: storyId, episode: episodeId, version });
    return view.showShowcaseScreen({ episodeId, storyId, version });
  };
  // The reader's own id moves to the profile route. For another player the main screen is started
  // first and the profile is requested on top, so the address no longer names the player.
  const playerProfile = (playerId: Segment) => {
    if (sameId(playerId, app.user.id)) return moveTo('profile', () => view.showProfileScreen());
    void mainScreen();
    return app.viewPlayerProfile(playerId);
  };
  /** The next login tells whether the break is over. */
  const maintenance = () => {
    view.showMaintenanceScreen();
    return view.authenticate(true);
  };
  /** The screen lists the engine's events, which a start has yet to load. */
  const rewards = async () => {
    // With the events present the wait is skipped and the screen opens at once.
    if (!app.engineEvents) {
      await view.whenFinishInitialization();
      await attempt('the rewards check', () => app.footer.checkForWiggle());
      // Both waits leave time to open something else. Without this check the late answer would
      // pull the reader away from it.
      if (view.router.current !== 'rewards') return;
    }
    // Looked up again after the wait, because the events may still be missing; the main screen
    // then takes over.
    const isReady = app.engineEvents && app.user.isTutorialComplete('avatar');
    return isReady ? view.showRewardsScreen() : mainScreen();
  };
  const chat = (channelId: Segment = null, messageId: Segment = null) =>
    view.showGroupChatScreen({ channelId, messageId });

  // Wraps an editor's handler: a draft listed in releasedDrafts leads to the main screen. A
  // missing draft id is passed to the editor as null.
  const writing = (show: (draft: Segment) => unknown) => (draft: Segment) =>
    draft && releasedDrafts.has(draft) ? mainScreen() : show(draft);

  // Undefined tells the router that there is nothing to ask about, so it leaves the present screen
  // directly.
  const ofBook = (story: Segment) =>
    isGiven(story) ? { share_type: INVITE_TYPE.Episode, story } : undefined;
  // Gives an object even without an episode, so the router asks mayLeaveFor for a bare address
  // too.
  const ofEpisode = (episode: Segment) => ({ episode: episode ?? '' });
  const ofPlayer = (id: Segment) => ({ share_type: INVITE_TYPE.Profile, shared_player_id: id });
  const ofEvent = (id: Segment) =>
    isGiven(id) ? { share_type: INVITE_TYPE.Schedule, event_id: id } : undefined;

  // The first match wins. A group matches whole or not at all, so "lobby/5" is a story's lobby,
  // "lobby/5/9/false" a room, and "lobby/5/9" matches neither. A bare word such as "story" falls
  // to the first pattern that begins with it, with null for each segment.
  return [
    ['', () => view.showMainScreen()],
    ['message_center(/:loc)', () => view.showMessageCenterScreen()],
    ['profile', () => view.showProfileScreen()],
    ['player_profile(/:playerId)', playerProfile, { place: ofPlayer }],
    ['story(/:index/:resume/:source/:loaded/:version/:promptRequireLegal)', story, { place: ofEpisode }],
    ['story(/:index/:resume/:source/:loaded/:version)', story, { place: ofEpisode }],
    ['story(/:index/:resume/:source/:loaded)', story, { place: ofEpisode }],
    ['story(/:index/:resume/:source)', story, { place: ofEpisode }],
    ['avatar(/:tutorial/:storyStart)', avatar],
    ['avatar(/:tutorial/:storyStart/:storyId/:onRails)', avatar],
    ['avatar(/:tutorial/:storyStart/:storyId/:onRails/:openCategories)', avatar],
    ['memories(/:index)', () => view.showMemoriesScreen()],
    ['lobby(/:storyId)', lobbyByStory, { isShown: isInLobbyOf, place: ofEpisode }],
    ['lobby(/:multiplayerId/:friendId/:branchioLink)', lobbyByRoom, { isShown: isInRoom, mayBeGone: true }],
    ['snapshot(/:index)', () => moveTo('memories', () => view.showMemoriesScreen())],
    ['maintenance(/:maintenance)', maintenance],
    ['friends(/:tab)', () => view.showFriendsScreen()],
    ['showcase(/:storyId/:episodeId/:version)', showcase, { place: ofBook }],
    ['showcase(/:storyId/:episodeId)', showcase, { place: ofBook }],
    ['showcase(/:storyId)', showcase, { place: ofBook }],
    [
      'filtered_stories(/:filter/:storyId/:episodeId)',
      (filter, book, episode) =>
        book && episode ? view.showFilteredStoriesScreen({ filter, episode, book }) : mainScreen(),
    ],
    ['search', () => view.showSearchScreen()],
    ['discovery(/:tab)', () => view.showDiscoveryNewScreen()],
    ['event_schedule(/:eventId)', eventId => view.showEventScheduleScreen({ eventId }), { place: ofEvent }],
    ['prompt_search', () => view.showPromptSearchScreen()],
    ['prompt_search(/:title)', title => view.showPromptSearchScreen(title)],
    ['creation_tools/clone_book(/:index)', bookUuid => view.showCreationToolsCloneBook({ bookUuid })],
    ['creation_tools/edit_episode(/:index)', writing(id => view.showCreationToolsEditEpisode(id))],
    ['creation_tools/publish_episode(/:index)', writing(id => view.showCreationToolsPublishEpisode(id))],
    [
      'profile_image_cropper(/:index)',
      address => view.showProfileImageCropper(address && !isInline(address) ? address : ''),
    ],
    ['profile_image_cropper/', () => view.showProfileImageCropper('')],
    ['custom_user_avatar_cropper/', () => view.showCustomUserAvatarCropper()],
    ['music_license_attribution/', () => view.showMusicLicenseAttribution()],
    ['rewards', rewards],
    ['chat_system', () => chat()],
    ['chat_system/channel(/:channelId)', channelId => chat(channelId)],
    ['chat_system/message(/:channelId/:messageId)', (channelId, messageId) => chat(channelId, messageId)],
  ];
}
