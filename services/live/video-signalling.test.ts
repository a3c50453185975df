/*
 * Runs real player and video connections against an in-memory server and checks who sends to whom
 * and which signals pass between them. Each test builds its own server and room with setUp,
 * changes the room through the players, and then reads the channel state that a phone was told.
 */
import { expect, it, onTestFinished } from 'vitest';
import type { ChannelState } from '../../contracts/video-signalling';
import { startServices } from '../plumbing/start';
import { LivePlayer } from './testing/live-player';

async function setUp(guests: number) {
  const services = await startServices({ port: 0, state: 'memory' });
  onTestFinished(() => services.stop());
  let room = 0;
  // The first call joins number 0 and opens the room that later calls reuse. An outsider also
  // joins 0 and gets another room, but still presents in the first one, hence their 403.
  const enter = async (isMember = true) => {
    const player = await LivePlayer.connect(services.address);
    const joined = await player.join(isMember ? room : 0);
    room ||= joined!;
    const video = player.openVideo();
    let state: ChannelState | undefined;
    video.on('channel', told => (state = told));
    const ask = async (name: string, payload: object) =>
      (await video.emitWithAck(name, payload))?.error?.status ?? 200;
    // Everybody claims to send.
    const present = () => ask('present', { channel: `room${room}`, isSending: true, videoMuted: false });
    const status = await present();
    // A refused present does not throw, because ask turns the error into a status. A removed guest
    // can therefore still show the state that they were told last.
    return { player, video, ask, status, channel: () => present().then(() => state!) };
  };
  const phones = [];
  // One at a time, since the order of arrival decides who gets a receiver's place.
  for (let count = 0; count <= guests; count++) phones.push(await enter());
  return { host: phones[0]!, guests: phones.slice(1), room, enter, address: services.address };
}

it('lets only members in, and only broadcasters send', async () => {
  const { host, guests, enter } = await setUp(1);
  const [guest, outsider] = [guests[0]!, await enter(false)];
  const offer = (to: typeof host) => ({
    peer: to.video.id,
    fromSender: true,
    description: { type: 'offer', sdp: '' },
  });
  expect(outsider.status).toBe(403);
  expect(await guest.channel()).toMatchObject({ broadcasters: [{ peer: host.video.id }], receivers: [] });
  // Only the host has the guest among its receivers. The guest broadcasts nothing, the outsider is
  // no receiver, and a numeric peer fails the schema before any link is looked up.
  expect([
    await host.ask('signal', offer(guest)),
    await guest.ask('signal', offer(host)),
    await host.ask('signal', offer(outsider)),
    await host.ask('signal', { peer: 7 }),
  ]).toEqual([200, 403, 403, 400]);
});

it("follows the host's promotion, mute and removal", async () => {
  const { host, guests, room: multiplayerId } = await setUp(1);
  const guest = guests[0]!;
  const targetPlayerId = guest.player.id;
  await host.player.ask('changeRole', { multiplayerId, otherPlayerId: targetPlayerId, role: 1 });
  await host.player.ask('hostSetMuteAll', { multiplayerId, muted: true });
  // The host is sorted first and is spared by the muting of all.
  expect((await host.channel()).broadcasters).toMatchObject([
    { silenced: false },
    { peer: guest.video.id, silenced: true },
  ]);
  await host.player.ask('hostKickPlayer', { multiplayerId, targetPlayerId });
  expect(await guest.channel()).toEqual({ broadcasters: [], receivers: [] });
  expect((await host.channel()).receivers).toEqual([]);
});

it("keeps a host's video on air while they watch their room from a second window", async () => {
  const { host, guests, room, address } = await setUp(1);
  const second = await LivePlayer.connect(address, host.player.identity);
  await second.join(room, { isSpectatorOnly: true });
  // This is the host's newest connection, and it does not send. As the host also watches, announce
  // lets their sending connection win; otherwise the guest would get no peer.
  const presence = { channel: `room${room}`, isSending: false, videoMuted: true };
  await second.openVideo().emitWithAck('present', presence);
  expect((await guests[0]!.channel()).broadcasters).toMatchObject([{ peer: host.video.id }]);
});

it('gives the thirteenth receiver a portrait, until a place is free', async () => {
  const { host, guests, room } = await setUp(13);
  // With twelve places, guests[0] to guests[11] get the video and guests[12] sees the host listed
  // without a peer. Once guests[0] leaves, guests[12] is the twelfth.
  const senderOfLast = async () => (await guests[12]!.channel()).broadcasters[0]?.peer;
  expect(await senderOfLast()).toBeUndefined();
  await guests[0]!.player.ask('leave', { multiplayerId: room });
  expect(await senderOfLast()).toBe(host.video.id);
});
