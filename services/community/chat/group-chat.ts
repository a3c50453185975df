import { randomUUID } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type ChannelData, type NewMessage, REACTION_TYPES } from '../../../contracts/hosted-chat';
import { channelsOf, type GroupChannel } from '../../chat/channels';
import { postsOf } from '../../chat/messages';
import { groupChatBansOf } from '../../game-server/rights';
import { linksOf } from '../../links/links';
import { keepPicture } from '../../pictures';
import { DAY, HOUR, MINUTE } from '../../plumbing/durations';
import { LIBRARY_FOLDER, sampleLibrary } from '../../sample-library';
import { chance } from '../chance';
import type { Community, Subject } from '../community';
import { administrator, authors, crowd, everybody, host, moderator, type Person, regulars } from '../people';
import { ANNOUNCEMENTS, ANSWERS, BOOK_TALK, CONVERSATIONS, THEORIES, WRITERS_TALK } from './talk';

const LOUNGE = 'public:general';
const LOUNGE_TALKS = 84;
const LINK_MESSAGE = 'sample-story-link';
const LINK_ID = 'samplestory';

const talkers = [...Object.values(regulars), ...crowd.slice(0, 12)];
const members = [administrator, moderator, host, ...authors, ...talkers];
const picture = (name: string) => `/assets/prod/group-chat/channels/${name}.svg`;

type Sample = Omit<GroupChannel, 'data'> & { data: Partial<ChannelData> & { id: string } };

const CHANNELS: Sample[] = [
  {
    data: { id: 'announcements', name: 'Announcements', subtitle: 'News from the Norvan team' },
    isAnnouncements: true,
  },
  {
    data: {
      id: 'general',
      name: 'The Lounge',
      group: 'community',
      subtitle: 'Stories, and everything else',
      description: 'Say hello, ask what to read next, stay too long. Spoilers belong in the book clubs.',
    },
  },
  {
    data: {
      id: 'theories',
      name: 'Wild Theories',
      group: 'community',
      subtitle: 'Slow mode: think first',
      cooldown: 30,
    },
    forbidsLinks: true,
  },
  {
    data: { id: 'pictures', name: 'Screenshots & Fan Art', group: 'community', subtitle: 'Show us' },
    allowsUploads: true,
  },
  {
    data: {
      id: 'writers',
      name: 'Writers’ Room',
      group: 'writers',
      description: 'Drafts, plot holes and encouragement.',
    },
  },
  {
    data: {
      id: 'moderators',
      name: 'Moderators',
      group: 'staff',
      type: 'team',
      subtitle: 'Only the staff reads this',
    },
  },
];

const bookChannels = (): Sample[] =>
  sampleLibrary().map(({ record }, index) => ({
    data: {
      id: `book-${index + 1}`,
      name: record.title,
      group: 'books',
      subtitle: 'Spoilers welcome',
      image: picture(`book-${(index % 6) + 1}`),
    },
  }));

function say(
  { state, tools }: Community,
  person: Person,
  ago: number,
  cid: string,
  text: string,
  more: Partial<NewMessage> = {},
) {
  const message = { id: randomUUID(), text, ...more };
  state.at(Date.now() - ago, () => tools.chat.act(person.accountId, 'sendMessage', { cid, message }));
  return message.id;
}

function fillLounge(community: Community) {
  const { chat } = community.tools;
  const { pick, some, between } = chance('lounge');
  for (let talk = 0; talk < LOUNGE_TALKS; talk++) {
    const lines = CONVERSATIONS[(talk * 5) % CONVERSATIONS.length]!;
    const people = some(talkers, 3);
    const start = (LOUNGE_TALKS - talk) * 80 * MINUTE;
    const ids: string[] = [];
    for (const [turn, line] of lines.entries()) {
      const quoted_message_id = turn === 2 && talk % 3 === 2 ? ids[0] : undefined;
      ids.push(
        say(community, people[turn % 3]!, start - turn * 2 * MINUTE, LOUNGE, line, { quoted_message_id }),
      );
    }
    const id = pick(ids);
    for (const fan of some(talkers, between(1, 4)))
      chat.act(fan.accountId, 'setReaction', {
        id,
        type: pick(REACTION_TYPES.slice(talk % 5).slice(0, 2)),
        isOn: true,
      });
    if (talk % 4 !== 3) continue;
    for (const [turn, line] of ['Same here!', 'Glad it is not just me.'].entries())
      say(community, pick(talkers), start - (10 + turn) * MINUTE, LOUNGE, line, { parent_id: ids[0] });
  }
  const rule = say(
    community,
    moderator,
    40 * MINUTE,
    LOUNGE,
    'A reminder: endings go into the book clubs. Thank you all 💜',
  );
  chat.act(moderator.accountId, 'setPinned', { id: rule, pinned: true });
  say(community, regulars.amara, 12 * MINUTE, LOUNGE, 'Start with this one:', { id: LINK_MESSAGE });
}

function fillOthers(community: Community) {
  const { state } = community;
  const talk = (channel: string, people: Person[], lines: string[], pause: number) => {
    for (const [turn, line] of lines.entries())
      say(community, people[turn % people.length]!, (lines.length - turn) * pause, channel, line);
  };
  talk('public:announcements', [administrator], ANNOUNCEMENTS, DAY);
  talk('public:theories', [regulars.priya, regulars.kofi], THEORIES, HOUR);
  talk('public:writers', [regulars.odette, ...authors], WRITERS_TALK, 3 * HOUR);
  talk(
    'team:moderators',
    [moderator, administrator],
    ['A quiet night, nothing flagged.', 'Thank you, Felix!'],
    HOUR,
  );
  for (const [index, { data }] of bookChannels().entries())
    talk(
      `public:${data.id}`,
      talkers.slice(index % 12),
      BOOK_TALK.slice((index % 3) * 2).slice(0, 2 + (index % 3)),
      2 * HOUR,
    );
  const scene = readFileSync(join(LIBRARY_FOLDER, 'scenery/backgrounds/saffron_market.jpg'));
  const image_url = state.transaction(() => keepPicture(state, 'sample chat', scene));
  say(community, regulars.hana, 5 * HOUR, 'public:pictures', 'I want to live in this market', {
    attachments: [{ type: 'image', image_url }],
  });
}

/** Channels with some days of talk. Members are online, and answer when they are mentioned. */
export const groupChat: Subject = {
  name: 'group chat',

  fill(community) {
    const { state, tools } = community;
    state.transaction(() => {
      for (const [index, sample] of [...CHANNELS, ...bookChannels()].entries()) {
        const { id } = sample.data;
        const usual = { type: 'public', image: picture(id), created_at: state.timestamp() };
        channelsOf(state).set(id, {
          ...sample,
          data: { ...usual, channel_list_position: index, ...sample.data },
        });
      }
      for (const { accountId } of members) tools.chat.welcome(accountId);
      const { id, title } = sampleLibrary()[1]!.record;
      linksOf(state).set(LINK_ID, {
        content: { canonicalIdentifier: id, title, contentMetadata: { story: id } },
        analytics: { channel: 'app', feature: 'share', campaign: 'sample', tags: [] },
        properties: {},
      });
    });
    fillLounge(community);
    fillOthers(community);
  },

  live(community) {
    const { state, timers, tools } = community;
    const { chat } = tools;
    for (const { accountId } of [administrator, moderator, host, ...talkers.slice(0, 8)])
      chat.regulars.add(accountId);

    // A link names a port, which differs from start to start.
    community.onRequest('/api/getToken', ({ call }) => {
      const post = postsOf(state).get(LINK_MESSAGE);
      if (post && !post.deletedAt) post.text = `Start with this one: ${call.address}/l/${LINK_ID}`;
    });

    const personOf = (id?: string) => everybody.find(({ accountId }) => accountId === id);
    chat.on('post', ({ id, cid, user, parent_id, mentioned_users = [] }, channel) => {
      const person = personOf(mentioned_users[0]?.id);
      if (!person || !user || person.accountId === user.id || id.startsWith('answer-')) return;
      if (channel.isAnnouncements || groupChatBansOf(state).has(person.playerId)) return;
      const text = `@${user.name} ${chance(id).pick(ANSWERS)}`;
      const more = { id: `answer-${randomUUID()}`, parent_id, mentioned_users: [user.id] };
      state.afterCommit(() => {
        if (!parent_id)
          timers.after(800, () => chat.act(person.accountId, 'setTyping', { cid, isTyping: true }));
        timers.after(3500, () => say(community, person, 0, cid, text, more));
      });
    });
  },
};
