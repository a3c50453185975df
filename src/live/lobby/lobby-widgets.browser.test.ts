/*
 * Tests the widgets of the lobby and the live session in the DOM, mostly against a room that
 * `inRoom()` fills with people. A test acts as the player would, by clicks and form events, or
 * lets the room hear a message, and then reads the texts and states that result. Time is stepped
 * through vitest's fake timers, which must be on before a test advances them. Animation frames are
 * awaited for real, so faking those too would leave the tests hanging.
 */
import '../../core/theme.css';
import { expect, it, onTestFinished, vi } from 'vitest';
import { app } from '../../app/registry';
import { Scope } from '../../core/scope';
import { viewManager } from '../../core/ui/pages/view-manager';
import { isShown } from '../../core/ui/parts';
import { person, STORY, setUpRoom } from '../../multiplayer/testing/set-up-room';
import { AudiencePanel } from '../../multiplayer/widgets/audience/audience-panel';
import {
  MultiplayerControls,
  type SessionScreen,
} from '../../multiplayer/widgets/controls/multiplayer-controls';
import { countdownModal } from '../../multiplayer/widgets/countdown-modal';
import { MultiplayerHostModal } from '../../multiplayer/widgets/host/multiplayer-host-modal';
import type { VideoPort } from '../../platform/ports/video-port';
import { VideoBroadcastManager } from '../video/video-broadcast-manager';
import { InvitePanel } from './invite-panel';
import { displayTime } from './tournament-lobby-banner';

/**
 * Leaves out what is hidden, since the widgets hide a part with the class `removed` and keep it in
 * the tree.
 */
const texts = (root: Element, selector: string) =>
  [...root.querySelectorAll(selector)].filter(one => !one.closest('.removed')).map(one => one.textContent);
const tap = (root: Element, selector: string) => root.querySelector<HTMLElement>(selector)!.click();

/** The player "me" in a room with these people, and the real video channel over a port that does nothing. */
async function inRoom(...people: ReturnType<typeof person>[]) {
  const kit = setUpRoom();
  // The port's proxy answers each property with an empty function, so whatever the manager calls
  // on it succeeds and returns undefined.
  const video = new VideoBroadcastManager({
    port: new Proxy({} as VideoPort, { get: () => () => {} }),
    room: () => kit.room,
    playerId: () => 'ME',
    renderer: () => undefined,
    logEvent() {},
  });
  const statsigManager = { get: async () => true };
  Object.assign(app.Managers, { videoBroadcaster: video, statsigManager, serverGateway: {} });
  Object.assign(app, { hearts: { textAs: () => '5' } });
  await kit.enter(7, people);
  // The room's flag is about the player alone, so it is taken from the entry "me" and is false if
  // there is none that broadcasts.
  kit.room.canBroadcast = people.some(({ playerId, canBroadcast }) => playerId === 'me' && canBroadcast);
  const scope = new Scope();
  // Runs after a failed test too, so its listeners and timers don't reach the next one.
  onTestFinished(() => scope.end());
  // Each call builds a new bar; a test that needs the same one twice must keep it.
  const bar = (screen: SessionScreen) =>
    new MultiplayerControls(scope, { screen, audiencePanel: new AudiencePanel(scope) });
  return { ...kit, video, scope, bar };
}

const HOST = { host: true, canBroadcast: true };
const CREATOR = person('ada', { ...HOST, isCreator: true });

it.each([
  ['the host', 'lobby', [person('me', { ...HOST, isCreator: true })], 'host mic cam'],
  ['the audience', 'lobby', [person('ada', HOST), person('me')], ''],
  ["a creator's audience", 'story', [CREATOR, person('me')], 'cheer chat emoji'],
  [
    'a broadcaster',
    'leaderboard',
    [CREATOR, person('me', { canBroadcast: true })],
    'leave mic cam cheer chat emoji',
  ],
] as const)('offers %s in the %s their controls', async (_, screen, people, controls) => {
  const { room, bar } = await inRoom(...people);
  room.enterLeaderboard();
  const shown = [...bar(screen).el.querySelectorAll<HTMLElement>('.mp-control')].filter(
    one => !one.closest('.removed'),
  );
  // The joined string checks the order as well as the choice of controls; an empty one means that
  // none is shown.
  expect(shown.map(one => one.dataset.control).join(' ')).toBe(controls);
  // Not every build has a chat.
  Object.assign(app.Managers.liveChatManager, { isAvailable: false });
  // Needs a new bar, because the first was drawn while the chat was still available.
  expect(isShown(bar(screen).button('chat'))).toBe(false);
});

it('offers a reset while the audio does not run, and mutes from the slider once it does', async () => {
  const { video, bar } = await inRoom(person('me', HOST));
  // The player has joined, but no audio status has come yet, so the microphone's button can only
  // offer to wait.
  video.beginStay(true);
  video.joinChannel('room7', 'me');
  const controls = bar('lobby');
  const box = () => texts(controls.el, '.mp-audio-wait, .mp-audio-reset');
  controls.button('mic').click();
  expect(box()).toEqual(['Please wait...']);
  vi.advanceTimersByTime(5000);
  expect(box()).toEqual(['Force Reset']);

  // From this event on the same button opens the volume: neither the wait nor the reset is left,
  // and the level starts at 100%.
  video.audioStatusEvent(1);
  controls.button('mic').click();
  expect([box(), texts(controls.el, '.mp-volume-text')]).toEqual([[], ['100%']]);
  const slider = controls.el.querySelector('input')!;
  slider.value = '0';
  // Setting the value from code fires no event, so the change is sent by hand.
  slider.dispatchEvent(new Event('change'));
  await new Promise(requestAnimationFrame);
  expect([video.audioMuted, controls.microphone.isVolumeOpen]).toEqual([true, false]);

  // A muted broadcaster unmutes with the panel, whoever comes and goes meanwhile.
  controls.button('mic').click();
  // Stands for people coming and going: an update must not close the volume that the player has
  // just opened.
  controls.update();
  expect(controls.microphone.isVolumeOpen).toBe(true);
});

it('crosses out the microphones of all whom the host has muted', async () => {
  const { hear, video } = await inRoom(person('me', HOST), person('ada', { canBroadcast: true }));
  video.beginStay(true);
  video.joinChannel('room7', 'me');
  new MultiplayerHostModal(() => {}).open();
  const microphones = () =>
    [...document.querySelectorAll<HTMLButtonElement>('.mp-player-mic')].map(one => one.ariaLabel);
  // The label names what a tap would do, so "Unmute" marks a muted player. The first button is the
  // host's, the second ada's.
  hear('muteChange', { muted: ['ada'] });
  await new Promise(requestAnimationFrame);
  expect(microphones()).toEqual(['Mute', 'Unmute']);
  // Lifts ada's own mute first, so that the second check can pass only through the mute of all,
  // which spares the host.
  hear('muteChange', { muted: [] });
  hear('setMuteAll', { muted: true });
  await new Promise(requestAnimationFrame);
  expect(microphones()).toEqual(['Mute', 'Unmute']);
});

it("lowers the host's button again when the dialog closes below a profile", async () => {
  const { bar } = await inRoom(person('me', HOST));
  const controls = bar('story');
  const button = controls.button('host');
  const level = () => getComputedStyle(button).zIndex;
  // Computed styles are empty for an element outside the document.
  document.body.append(controls.el);
  const before = level();
  button.click();
  // A bare element plays the profile that covers the dialog.
  void viewManager.push(document.createElement('div'));
  await vi.waitFor(() => expect(level()).not.toBe(before));
  controls.close();
  await vi.waitFor(() => expect(level()).toBe(before));
  // The page stack and the document outlive the test, so both are cleared for the next one.
  viewManager._popAll();
  controls.el.remove();
});

it('keeps the audience of a panel that is opened right after it was cleared', async () => {
  const { scope, hear, room } = await inRoom(CREATOR, person('me', { audienceType: 'follower' }));
  room.totalAppCount = 2;
  const panel = new AudiencePanel(scope);
  const reopenHostDialog = vi.fn();
  panel.clear();
  panel.toggleAudiencePanel({ fromHostModal: reopenHostDialog });
  // Gives anything that the clearing put off the time to run; it must not empty the panel that was
  // opened after it.
  vi.advanceTimersByTime(1000);
  expect(texts(panel.el, 'h3, .audience-item-name')).toEqual([
    'Host & Co-streamers',
    'ada',
    'Followers',
    'me',
  ]);
  // Only from here on does the panel follow the room. When ada leaves, the heading of her emptied
  // group goes, and she is listed under the guests as gone.
  room.addCallback('updateAudienceList', panel.updateAudienceList);
  hear('leaving', { playerId: 'ada' });
  await new Promise(requestAnimationFrame);
  expect(texts(panel.el, 'h3, .audience-item-name, .audience-item-gone, .audience-app-views')).toEqual([
    '1',
    'Followers',
    'me',
    'Guests',
    'ada',
    'Has left',
  ]);
  // The first call closes the panel and runs the callback; the second, right after it, must
  // neither reopen the panel nor run the callback again.
  panel.toggleAudiencePanel();
  panel.toggleAudiencePanel();
  expect([panel.isOpen, reopenHostDialog.mock.calls.length]).toEqual([false, 1]);
});

it('recovers from a failed friend list, and keeps an invitation with its friend through a filter', async () => {
  const { scope } = await inRoom(CREATOR, person('me'));
  // "ADA" is in the room as "ada" and so is missing from the rows below, which shows that case
  // doesn't count.
  const friends = ['ADA', 'Bax', 'XAbY'].map(name => ({ id: name, name, pic: '', experience: 0 }));
  // The first call fails and the later ones answer, so the tap on the notice's button loads the
  // list.
  const listLobbyFriends = vi.fn(async () => friends).mockRejectedValueOnce(new Error('Down'));
  Object.assign(app, { friends: { listLobbyFriends } });
  const panel = new InvitePanel(scope, 'episode-one');
  // Advancing by 0 ms moves no time but lets settled promises run, so the rows are read after the
  // load.
  const rows = () =>
    vi.advanceTimersByTimeAsync(0).then(() => texts(panel.el, '.itg-friend-li-name, .invite-friend'));
  panel.showInviteList();
  expect(await rows()).toEqual([]);
  tap(panel.el, '.load-notice button');
  expect(await rows()).toEqual(['Bax', 'INVITE', 'XAbY', 'INVITE']);

  tap(panel.el, '.itg-friend-li:last-child .invite-friend');
  // Of the two, only "XAbY" contains "ab" when case is ignored. Its row must still say "SENT"
  // after the filter.
  panel.el.querySelector('input')!.value = 'ab';
  panel.el.querySelector('form')!.dispatchEvent(new Event('submit'));
  expect(await rows()).toEqual(['XAbY', 'SENT']);
});

it('shares a room’s book, of which a guest knows only the episode’s number', async () => {
  const { scope } = await inRoom(CREATOR, person('me'));
  const shareEpisode = vi.fn();
  Object.assign(app, { storyManager: { shareEpisode } });
  tap(new InvitePanel(scope, STORY).el, '.itg-share-link-button');
  // There is no last call until the sharing gets through, so the check is repeated until the
  // second argument fits.
  await vi.waitFor(() => expect(shareEpisode.mock.lastCall?.[1]).toBe('episode-one'));
});

it('counts from five, and stops when the player is in another room', async () => {
  const { room } = await inRoom(CREATOR, person('me'));
  // The timer call returns `vi`, which is truthy, so the expression goes on to the modal's text.
  const after = (ms: number) =>
    vi.advanceTimersByTime(ms) && texts(countdownModal.el!, 'div').join(' ').trim();
  const giveUp = vi.fn();
  countdownModal.awaitStart(giveUp);
  expect(after(9000)).toBe('WAIT...');
  countdownModal.startCountdown(7);
  // The steps add up: 5 at the start, 1 after 4 seconds, and the start itself after the fifth.
  expect([after(0), after(4000), after(1000)]).toEqual(['STARTING IN 5', 'STARTING IN 1', 'STARTING!']);
  countdownModal.startCountdown(7);
  // The countdown belongs to room 7. With the player in room 8 it stops, so 6 seconds later the
  // text is still the first one.
  room.multiplayerId = 8;
  expect(after(6000)).toBe('STARTING IN 5');
  expect(giveUp).not.toHaveBeenCalled();
  countdownModal.remove();
});

// The hours run past 24 and don't turn into days; a start that has passed is held at zero.
it.each([
  [(27 * 3600 + 5 * 60 + 9) * 1000, 'Starts in 27:05:09'],
  [-5000, 'Starts in 00:00:00'],
])('shows %i ms to a competition in total hours', (left, text) => {
  // The extra 900 ms cover the time between the two readings of the clock; as less than a second,
  // they are cut from the text.
  expect(displayTime(Date.now() + left + 900)).toBe(text);
});
