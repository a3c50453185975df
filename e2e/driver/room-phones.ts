import type { LiveIdentity } from '../../contracts/live/records';
import { FAKE_MEDIA } from './browser';
import { findCover } from './landing';
import type { Phone, PhoneOptions } from './phone';
import type { StandIn } from './stand-in';
import { repeatUntil, until } from './until';

export const playerIdOf = async (phone: Phone) => (await phone.stored<{ id: string }>('user'))!.id;

/** A phone with camera and microphone. Few pixels leave the machine time for the video. */
export const roomPhone = (standIn: StandIn, name: string, options: PhoneOptions = {}) =>
  standIn.phone({ name, flags: FAKE_MEDIA, context: { deviceScaleFactor: 1 }, ...options });

export const lobbyStatus = (phone: Phone, text: string) =>
  phone.page.locator('.lobby-status-text', { hasText: text }).waitFor();

export async function roomOf(phone: Phone) {
  const playerId = await playerIdOf(phone);
  return until('a place in a room', () => phone.services.rooms.of(playerId));
}

/** Asks for a stream of the book's first episode: its sessions are listed, or a room opens. */
export async function goLive(phone: Phone, title: string) {
  await phone.tap((await findCover(phone.page, title)).locator('.cover__stream'));
  await phone.tap(phone.page.locator('.episode-next__action'));
  await phone.closeDialog('Go live');
}

/** By the lobby's address. Resolves with the new room. */
export async function hostRoom(phone: Phone, storyId: number) {
  await phone.goto(`/#lobby/${storyId}`);
  await lobbyStatus(phone, 'Waiting for Friends');
  return roomOf(phone);
}

/** Follows a link to the room. */
export const followRoomLink = (phone: Phone, room: number) => phone.goto(`/#lobby/${room}/friend/true`);

export async function joinRoom(phone: Phone, room: number) {
  await followRoomLink(phone, room);
  await lobbyStatus(phone, 'Waiting for Host');
}

export async function leaveLobby(phone: Phone) {
  await phone.tap('Leave the session');
  await phone.closeDialog('OK');
  await phone.page.locator('.lobby').waitFor({ state: 'detached' });
}

export async function openHostDialog(phone: Phone) {
  await phone.tap('Settings');
  await phone.tap('Host controls');
}

/** Taps a control in a participant's row of the host's dialog. */
export const tapInRow = (phone: Phone, name: string, control: string) =>
  phone.tap(
    phone.page.locator('.mp-player', { hasText: name }).getByRole('button', { name: control, exact: true }),
  );

/** Waits until all the phones show this step. */
export const reach = (phones: Phone[], text: string) =>
  Promise.all(
    phones.map(async phone => {
      await until(`the step "${text}"`, async () => (await phone.reader.look()).text === text);
      await phone.waitForLoadingScreen();
    }),
  );

export const answer = (phone: Phone, text: string) =>
  phone.page.locator(':not([inert]) > nrv-choice', { hasText: text });

export const dismissAlert = (host: Phone) => host.tap(host.page.locator('.universal-reward__button'));

/** Answers take no tap while their step loads. */
export async function vote(phone: Phone, text: string) {
  const own = await playerIdOf(phone);
  const votes = () =>
    phone.standIn.requests('/vote_v2').filter(({ body }) => (body as LiveIdentity).playerId === own).length;
  const before = votes();
  await phone.tapUntil(`a vote for "${text}"`, answer(phone, text), () => votes() > before);
}

/** Taps past the last step. The taps are for the stage alone: a late one would open something on the leaderboard. */
export function tapToLeaderboard({ page }: Phone) {
  const stage = page.locator('.story .click-area-wrapper');
  const tap = (signal: AbortSignal) => stage.tap({ position: { x: 195, y: 140 }, signal });
  return repeatUntil('the leaderboard', tap, () => page.locator('.leaderboard').isVisible(), 500);
}
