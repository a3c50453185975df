import { BEGINNING, LivePlayer } from '../../services/live/testing/live-player';
import type { Phone } from './phone';
import type { StandIn } from './stand-in';

export const addGuest = async ({ address }: StandIn, room: number) =>
  (await LivePlayer.connect(address)).join(room);

/** A room whose host and guests have no browser. */
export async function scriptedRoom(standIn: StandIn, storyId: number, { guests = 0, isStarted = true } = {}) {
  const host = await LivePlayer.connect(standIn.address);
  const id = (await host.join(0, { storyId }))!;
  for (let count = 0; count < guests; count++) await addGuest(standIn, id);
  const start = () => host.ask('startMultiplayer', BEGINNING);
  if (isStarted) await start();
  const advance = (branch: string, index: number, variables?: object) =>
    host.post('/broadcastToRoomFromClient', {
      room: id,
      event: 'advance',
      data: { branch, branchId: 0, index, variables },
    });
  return { host, room: standIn.services.rooms.get(id)!, start, advance };
}

export const openLiveFeed = (phone: Phone) =>
  phone.tap(phone.page.locator('#footer-container').getByText('Stream'));

/** The words on the stage behind a card whose cover has faded. */
export const previewText = ({ page }: Phone, text: string) =>
  page.locator('.schedule-screen:has(.is-see-through) .is-drawn nrv-dialogue', { hasText: text }).waitFor();

export const flick = (phone: Phone, direction: 'up' | 'down') =>
  direction === 'up' ? phone.swipe([190, 680], [190, 160], 3) : phone.swipe([190, 160], [190, 680], 3);

/** Needs a phone with reduced motion: a pulsing button never stands still for the driver. */
export const joinCard = (phone: Phone, place: number) =>
  phone.tap(phone.page.locator('.stream-join').nth(place));

/** Keeps the list of rooms as the phone knows it, though it asks again every few seconds. */
export async function withStaleList({ page }: Phone, act: () => Promise<unknown>) {
  let release = () => {};
  const released = new Promise<void>(resolve => (release = resolve));
  await page.route('**/getMultiplayerLobbiesForStrip', route => released.then(() => route.continue()));
  await act();
  release();
}
