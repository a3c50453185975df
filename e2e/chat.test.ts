import { afterAll, expect, test } from 'vitest';
import { accountsOf } from '../services/accounts';
import { postsOf } from '../services/chat/messages';
import { moderator, regulars } from '../services/community/people';
import { activityOf } from '../services/messages/activity';
import { chatOn } from './driver/chat';
import { hostRoom, joinRoom, playerIdOf, roomPhone } from './driver/room-phones';
import { shortenEpisodes, WITH_ALERT } from './driver/short-episodes';
import { PATIENCE } from './driver/until';
import { openStandIn } from './journey';

/**
 * This also passes at once where nothing matches, so it shows a removal only if the element was
 * there before.
 */
const GONE = { state: 'detached' } as const;
/**
 * The socket handler in the last test looks for this text in the packets, so nothing sent earlier
 * may contain it.
 */
const MEANWHILE = 'Written meanwhile';
// `shortenEpisodes` runs now, while the file loads, and what it returns runs after the last test.
afterAll(shortenEpisodes(WITH_ALERT));

test('two players talk in a channel, through a broken connection and a ban', async () => {
  const standIn = await openStandIn({ community: true });
  // The clipboard permissions let the page copy the message link and the test read it back.
  const context = { deviceScaleFactor: 1, permissions: ['clipboard-read', 'clipboard-write'] };
  const [ada, ben] = await Promise.all([
    standIn.phone({ name: 'Adalind', context }),
    standIn.phone({ name: 'Benedek', context }),
  ]);
  const [adas, bens] = [chatOn(ada), chatOn(ben)];
  await Promise.all([ada.tap('Chat'), ben.tap('Chat')]);
  const badge = bens.row('The Lounge').locator('.group-chat__badge');
  // Ben stays outside the channel here, so Ada's message has to raise his count from 6 to 7.
  await expect.poll(() => badge.textContent()).toBe('6');

  await adas.open('The Lounge');
  await adas.field.fill('Hello @Bened');
  // Choosing the suggestion completes the half-typed name, and the activity counted below has to
  // belong to Ben's player id.
  await ada.tap(ada.page.locator('.chat-suggestion', { hasText: 'Benedek' }));
  await adas.field.press('Control+Enter');
  await expect.poll(() => badge.textContent()).toBe('7');
  const mentions = { playerId: await playerIdOf(ben), topic: { contains: 'group_chat ' } };
  await expect.poll(() => activityOf(standIn.services.state).count(mentions)).toBe(1);
  await bens.open('The Lounge');
  await ben.page.locator('.chat-separator.unread').waitFor();

  // With the keyboard alone, which can't hold a message.
  const { keyboard } = ben.page;
  await bens.message('Hello @Benedek').getByRole('button', { name: 'Options for message' }).press('Enter');
  const menu = ben.page.locator('.chat-menu.visible');
  await menu.getByRole('button', { name: 'Reply', exact: true }).press('Enter');
  await keyboard.type('Hello yourself');
  await keyboard.press('Control+Enter');
  await expect.poll(() => adas.announced()).toBe('Benedek: Hello yourself');
  // Ada has heard the reply by now, while Ben isn't told of his own message.
  expect(await bens.announced()).toBe('');
  await adas.message('Hello yourself').locator('.chat-quote', { hasText: 'Hello @Benedek' }).waitFor();
  await adas.hold(adas.message('Hello yourself'));
  await ada.tap(':fire:');
  await bens.message('Hello yourself').getByLabel(':fire: 1').waitFor();
  await ada.tap('Reply in Thread');
  await ada.page.locator('.chat-menu').waitFor(GONE);
  await adas.send('In the thread');
  await bens.message('Hello yourself').getByText('1 reply').waitFor();
  await ada.page.locator('.chat-message.sending').waitFor(GONE);
  await adas.choose('In the thread', 'Share');
  await ada.page.getByText('Message link copied to clipboard').waitFor();
  // The link is kept for later, when Ben opens it with 200 newer messages in the channel.
  const link = await ada.page.evaluate(() => navigator.clipboard.readText());
  await ada.page.keyboard.press('Escape');
  await ada.tap('Close thread');
  await ada.page.locator('.chat-thread').waitFor(GONE);

  // What is edited and written while Ben is away is there afterwards, once.
  const drop = async (milliseconds: number) => {
    const body = JSON.stringify({ drop: await bens.userId(), milliseconds });
    await fetch(`${standIn.address}/dev/chat`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body,
    });
  };
  await drop(PATIENCE);
  await ben.page.getByText('Connection failure, reconnecting now...').waitFor();
  await adas.choose('Hello @Benedek', 'Edit Message');
  await adas.field.fill('Good evening');
  await ada.fire('backbutton');
  await ada.page.locator('.chat-edit').waitFor(GONE);
  await adas.choose('Hello @Benedek', 'Edit Message');
  expect(await adas.field.inputValue()).toBe('Good evening');
  await adas.field.press('Control+Enter');
  await ada.page.locator('.chat-edit').waitFor(GONE);
  await adas.send('Are you there?');
  // As after a new password; a fresh token comes by itself.
  const { state } = standIn.services;
  // The series changes before the cut, so that the reconnect happens with a token that is already
  // outdated.
  const bensId = await bens.userId();
  state.transaction(() => Object.assign(accountsOf(state).get(bensId)!, { tokenSeries: 1 }));
  await drop(0);
  await bens.message('Good evening').waitFor();
  await expect.poll(() => bens.announced()).toBe('Adalind: Are you there?');
  const question = ben.page.locator('.chat-message__text', { hasText: 'Are you there?' });
  // The question could come both with the missed messages and as a new one, and must be drawn
  // once.
  expect(await question.count()).toBe(1);
  await ben.setOffline(true);
  // The socket itself would need 37 s.
  await ben.page.getByText('Connection failure, reconnecting now...').waitFor({ timeout: 20_000 });
  await ben.setOffline(false);
  await ben.page.getByText('Connection failure, reconnecting now...').waitFor({ state: 'detached' });
  // Ben's notice has gone by now, so the deletion also shows that his connection works again.
  await adas.choose('Are you there?', 'Delete');
  await bens.message('Are you there?').waitFor(GONE);

  const ban = { profilePlayerId: await playerIdOf(ben), value: true };
  // The ban goes straight to the service in the moderator's name, and Ben's page learns of it when
  // he sends.
  standIn.services.community!.as(moderator).game('/toggleGlobalGroupChatBan', ban);
  await bens.send('Let me speak');
  await ben.page.getByText('A moderator has banned you from the chat.').waitFor();
  await ben.closeDialog('OK');
  // A refused message goes back into the field, so that its writer doesn't lose it.
  expect(await bens.field.inputValue()).toBe('Let me speak');

  // The messages run from "Later 0" to "Later 199", which leaves the linked thread far above the
  // newest ones.
  for (let count = 0; count < 200; count++) {
    const message = { id: `later-${count}`, text: `Later ${count}` };
    standIn.services.chat.act(regulars.kofi.accountId, 'sendMessage', { cid: 'public:general', message });
  }
  // Only the path of the link is used, and it has to open the channel with the thread showing.
  await ben.goto(new URL(link).pathname);
  await ben.page.locator('.chat-thread.visible').getByText('In the thread').waitFor();
  // Back closes the thread but leaves Ben at the old message, from where "Latest Messages" leads
  // to the end.
  await ben.fire('backbutton');
  await ben.tap('Latest Messages');
  await bens.message('Later 199').waitFor();
  // A thumb that scrolls also moves sideways.
  await ben.swipe([60, 300], [100, 375]);
  // That swipe went 40 sideways and 75 down, so it counts as scrolling. The next goes 240 sideways
  // and 0 down, and leaves the channel.
  expect(ben.page.url()).toContain('general');
  await ben.swipe([60, 400], [300, 400]);
  await ben.page.locator('.group-chat__channel-swipe-area').waitFor(GONE);
  expect(ben.page.url()).not.toContain('general');
});

test("a room's chat follows into the story, and a refusing chat keeps nobody out and comes later", async () => {
  const standIn = await openStandIn();
  const [host, guest] = await Promise.all([roomPhone(standIn, 'Hana'), roomPhone(standIn, 'Gil')]);
  const [hosts, guests] = [chatOn(host), chatOn(guest)];
  const room = await hostRoom(host, WITH_ALERT);
  await joinRoom(guest, room.id);
  await host.page.locator('.live-chat-system.hidden-layout').waitFor();
  await guest.tap('Enlarge the chat');
  await guests.field.fill('Spoi');
  // Gil has filled the field but sent nothing yet, which is what the typing notice tells.
  await host.page.getByText('Gil is typing...').waitFor();
  await guests.send('Spoiler!');
  await host.page.locator('.small-layout .chat-message__text', { hasText: 'Spoiler!' }).waitFor();

  // A burst of lines is drawn in batches, and none is lost or out of place.
  const [burst, userId] = [['one', 'two', 'three'], await hosts.userId()];
  // Lines sent through the service need the full channel id. Their text doubles as message id, so
  // every text in this test has to be a new one.
  const cid = `livestream:${room.channel}`;
  for (const text of burst)
    standIn.services.chat.act(userId, 'sendMessage', {
      cid,
      message: { id: text, text },
    });
  // The comparison covers the order as well as the texts, so a swapped or doubled line fails, too.
  await expect
    .poll(() => guest.page.locator('.chat-message__text').allTextContents())
    .toEqual(['Spoiler!', ...burst]);

  // Away for so long that the room gave their place away, the guest hears the others again once they are back.
  const { chat, rooms, state } = standIn.services;
  // The member is looked up before the removal, because their socket is still needed afterwards.
  const [guestId, away] = [await guests.userId(), room.members.get(await playerIdOf(guest))!];
  const { socket } = away;
  rooms.remove(room, away);
  chat.disconnect(guestId);
  // The chat has to be connected again before the room's socket closes. "four" is then sent only
  // after the resync request, so its arrival shows that the guest is back among the listeners.
  await expect.poll(() => chat.isOnline(guestId)).toBe(true);
  socket!.conn.close();
  await standIn.waitForRequest('/resync');
  chat.act(userId, 'sendMessage', { cid, message: { id: 'four', text: 'four' } });
  await guests.message('four').waitFor();
  // The hosted chat may allow pictures in rooms, other than its stand-in.
  state.transaction(() =>
    chat.tellChannel(cid, {
      type: 'message.new',
      message: {
        ...{ id: 'five', cid, type: 'regular', text: '', created_at: new Date().toISOString() },
        user: { id: userId, name: 'Hana' },
        attachments: [{ type: 'image', image_url: '/assets/prod/backgrounds/saffron_rooftop.jpg' }],
      },
    }),
  );
  // The alt text names the sender, taken from the `user` of the event.
  await guest.page.getByAltText('Sent by Hana').waitFor();

  await host.tap('Start Now');
  // Attached is enough, since the chat isn't enlarged until the story has loaded.
  await host.page.locator('.live-chat-section .chat-list').waitFor({ state: 'attached' });
  await host.waitForLoadingScreen();
  await host.tap('Enlarge the chat');
  // As after a new password; a fresh token comes by itself.
  state.transaction(() => Object.assign(accountsOf(state).get(guestId)!, { tokenSeries: 1 }));
  // The cut makes the guest connect anew with the outdated token, and "Quiet please" arrives only
  // if a fresh one was fetched.
  chat.disconnect(guestId);
  await hosts.send('Quiet please');
  await guests.message('Quiet please').waitFor();
  // Half a second between press and release makes this a long press, which opens the message's
  // menu.
  await hosts.message('Spoiler!').click({ delay: 500 });
  await host.tap('Report');
  await host.page.getByText('Report chat message').waitFor();
  // "Report" was also the name of the button just tapped, so the search is narrowed to the popup.
  await host.tap(host.page.locator('.popup-menu').getByRole('button', { name: 'Report' }));
  await host.tap('Spam');
  await host.page.getByText('Message Reported').waitFor();
  await host.tap(hosts.message('Spoiler!').getByLabel('Profile of Gil'));
  await host.tap(host.page.locator('.profile-more'));
  await host.tap(host.page.getByRole('button', { name: /mute/i }).last());
  await host.closeDialog('OK');
  await standIn.waitForRequest('/muteInChatAndDeleteMessages');
  await guests.message('Spoiler!').waitFor(GONE);
  // The typing signal goes out before "six". Once "six" has arrived, an empty typing line means
  // that the muted guest was passed over, not that the signal is still on its way.
  chat.act(guestId, 'setTyping', { cid, isTyping: true });
  chat.act(userId, 'sendMessage', { cid, message: { id: 'six', text: 'six' } });
  await hosts.message('six').waitFor({ state: 'attached' });
  expect(await host.page.locator('.chat-typing').textContent()).toBe('');

  // Both refusals hit the start of a chat. Hosting must succeed regardless, and the chat's button
  // appears after a later attempt.
  standIn.answerNext('/api/getToken', { status: 500, times: 2 });
  await guest.close();
  const late = await roomPhone(standIn, 'Lou');
  await hostRoom(late, WITH_ALERT);
  await late.tap('Enlarge the chat');
});

test('an unsent message stays in the composer, and leaves it when it has arrived after all', async () => {
  // The page stays closed at first, because a socket route only catches sockets that are opened
  // after it is set.
  const phone = await (await openStandIn({ community: true })).phone({ open: false });
  const chat = chatOn(phone);
  // Sends wait here in order: 0 is "First try", 1 "Second try", 2 its repetition, 3 the half
  // sentence and 4 "So do I". What follows is never let through.
  const held: (() => void)[] = [];
  // While this is true, the server receives what is let through, but the page hears nothing back.
  let areAnswersLost = false;
  const latePages: (() => void)[] = [];
  let arePagesLate = false;
  await phone.page.routeWebSocket(/chat\/socket/, socket => {
    const server = socket.connectToServer();
    server.onMessage(packet => {
      const text = String(packet);
      if (arePagesLate && text.includes('"hasOlder"')) latePages.push(() => socket.send(packet));
      else if (!areAnswersLost) socket.send(packet);
      // The sample members write, too.
      if (!text.includes(MEANWHILE)) return;
      // The packet with the new message has gone out just above, so the held pages reach the page
      // after it. `splice(0)` empties the list, and each page is sent once.
      arePagesLate = false;
      for (const send of latePages.splice(0)) send();
    });
    // Sends are held back and everything else passes, so the page believes itself connected while
    // its messages hang.
    socket.onMessage(packet =>
      String(packet).includes('sendMessage') ? held.push(() => server.send(packet)) : server.send(packet),
    );
  });
  await phone.goto();
  await phone.waitForLanding();
  await phone.tap('Chat');
  await chat.open('The Lounge');
  await chat.send('First try');
  await chat.send('Second try');
  // Neither send has reached the server, so both texts come back, the later one in front.
  await expect.poll(() => chat.field.inputValue()).toBe('Second try\nFirst try');

  // The first message now arrives late, and its text has to leave the composer while the other
  // stays.
  held[0]!();
  await expect.poll(() => chat.field.inputValue()).toBe('Second try');
  await phone.backOutOfDialog();
  // Sent again it is still the same message, and both sends arrive.
  await phone.tap(phone.page.locator('.chat-composer__send'));
  await expect.poll(() => held.length).toBe(3);
  held[1]!();
  held[2]!();
  await expect.poll(() => chat.field.inputValue()).toBe('');
  await phone.page.locator('.chat-message.sending').waitFor(GONE);
  // Two copies reached the server under one id, and one message is shown.
  expect(await phone.page.locator('.chat-message__text', { hasText: 'Second try' }).count()).toBe(1);

  await chat.field.fill('Half a sentence for @Kof');
  await phone.tap(phone.page.locator('.chat-suggestion', { hasText: 'Kofi' }));
  await phone.page.reload();
  // The draft survives the reload, including the space that the suggestion puts after the name.
  // The stored text below is without it.
  await expect.poll(() => chat.field.inputValue()).toBe('Half a sentence for @Kofi ');
  areAnswersLost = true;
  await phone.tap(phone.page.locator('.chat-composer__send'));
  await expect.poll(() => held.length).toBe(4);
  held[3]!();
  const userId = await chat.userId();
  // The page can't tell whether the message arrived, so the newest post of this user is read from
  // the server's own state.
  await expect
    .poll(() => postsOf(phone.services.state).find({ userId }, { orderBy: 'time desc' })[0])
    .toMatchObject({ text: 'Half a sentence for @Kofi', mentions: [regulars.kofi.accountId] });
  // The portraits have to fail from the start of the reloaded page, so the route is set before the
  // reload.
  await phone.page.route('**/portraits/*', route => route.abort());
  await phone.page.reload();
  areAnswersLost = false;
  await chat.message('Half a sentence').waitFor();
  // The loaded messages contain the one that went unanswered, so its text is no longer unsent.
  await expect.poll(() => chat.field.inputValue()).toBe('');
  const missing = phone.page.locator('.chat-avatar [data-missing]');
  await missing.first().waitFor({ state: 'attached' });
  await phone.page.unroute('**/portraits/*');
  // The portraits can load again, and the `online` event is what makes the page retry them.
  await phone.page.evaluate(() => dispatchEvent(new Event('online')));
  await expect.poll(() => missing.count()).toBe(0);

  await phone.fire('backbutton');
  // What is written while the messages load is newer than they are.
  arePagesLate = true;
  await phone.tap(chat.row('Screenshots'));
  // Only when a page is really being held does the next message count as written during the load.
  await expect.poll(() => latePages.length).toBeGreaterThan(0);
  const message = { id: 'meanwhile', text: MEANWHILE };
  phone.services.chat.act(regulars.kofi.accountId, 'sendMessage', { cid: 'public:pictures', message });
  await chat.message(MEANWHILE).waitFor();
  const picture = (name: string) => ({ name, mimeType: 'image/gif', buffer: Buffer.from('GIF89a') });
  const pictures = ['b.gif', 'c.gif', 'd.gif', 'e.gif'].map(picture);
  const bytes = await (await fetch(`${phone.standIn.address}/assets/prod/portraits/3106.webp`)).arrayBuffer();
  // What follows a picture's end makes the file as large as a photo.
  const photo = { name: 'a.webp', mimeType: 'image/webp', buffer: Buffer.alloc(3_000_000) };
  photo.buffer.set(new Uint8Array(bytes));
  // Five files are offered: the photo, b, c and d are taken, and e is one too many.
  await phone.page.getByLabel('File upload').setInputFiles([photo, ...pictures]);
  await phone.page.getByText('Left out: e.gif').waitFor();
  await phone.page.locator('.chat-composer__uploads img').waitFor();
  await chat.choose('I want to live in this market', 'Reply');
  await chat.send('So do I');
  await expect.poll(() => held.length).toBe(5);
  held[4]!();
  // The quote and the picture have to come through the send along with the text.
  for (const part of ['.chat-quote', '.chat-message__picture img'])
    await chat.message('So do I').locator(part).waitFor();

  // A send that fails is told to somebody who has left the channel, and the chat. All of it returns.
  await phone.page.getByLabel('File upload').setInputFiles(photo);
  const unsent = phone.page.locator('.chat-composer__uploads img');
  await unsent.waitFor();
  await chat.choose(MEANWHILE, 'Reply');
  // No one releases this send, so it fails after the channel has been left, and the notice appears
  // outside it.
  await chat.send('Never sent');
  await phone.fire('backbutton');
  await phone.closeDialog('OK');
  await chat.open('Screenshots');
  expect(await chat.field.inputValue()).toBe('Never sent');
  await phone.page.locator('.chat-composer__quote', { hasText: MEANWHILE }).waitFor();
  await unsent.waitFor();
  // The same failure again, but this time the reader has left the chat altogether.
  await phone.tap(phone.page.locator('.chat-composer__send'));
  await phone.tap('Discover');
  await phone.closeDialog('OK');
});
