/*
 * Builds the member list's sections from two queries, one for admins and one for the open
 * channel's members. Both go through `usePeople`, which asks once on mount and again at the listed
 * client events. `useChannelMembers` then files the people under the given role headings and keeps
 * those who are online.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import type { RoleHeading } from '../../../contracts/group-chat';
import type { ChatEventType, ChatUser } from '../../../contracts/hosted-chat';
import { Latest } from '../../core/latest';
import { ChatUserRole } from '../api/tables';
import { getChatRoleName } from '../api/utilities';
import { useSession } from './contexts';

/**
 * These lists stay outside the components because `usePeople` has `events` among its effect's
 * dependencies: an array made anew at each render would subscribe and ask again each time.
 */
const PRESENCE: ChatEventType[] = ['user.presence.changed', 'connection.recovered'];
const WATCHING: ChatEventType[] = [...PRESENCE, 'user.watching.start', 'user.watching.stop'];

/** Asks at first, and again at each of the events. A failure leaves the list as it was. */
function usePeople(events: ChatEventType[], query: () => Promise<ChatUser[]>) {
  const { client, channel } = useSession();
  const [people, setPeople] = useState<ChatUser[]>();
  const ask = useEffectEvent(query);
  useEffect(() => {
    const latest = new Latest();
    const load = async () => {
      const run = latest.start();
      const found = await ask().catch(() => undefined);
      // A failed first query gives an empty list instead of `undefined`, so the sections can still
      // appear.
      if (!run.isStale) setPeople(former => found ?? former ?? []);
    };
    void load();
    // An event without a `cid` counts as one for this channel and reloads the list; one that names
    // another channel is ignored.
    const stop = client.on(events, ({ cid = channel.cid }) => cid === channel.cid && void load());
    return () => {
      latest.cancel();
      stop();
    };
  }, [client, channel, events]);
  return people;
}

function useAdminList() {
  const { client } = useSession();
  return usePeople(
    PRESENCE,
    async () => (await client.ask('queryUsers', { role: ChatUserRole.Admin })).users,
  );
}

/** Those who are online, in a section a role; nothing until the members are known. */
export function useChannelMembers(roles: Record<string, RoleHeading>) {
  const { client, channel } = useSession();
  const admins = useAdminList() ?? [];
  const members = usePeople(WATCHING, async () => {
    const { members } = await client.ask('queryMembers', { cid: channel.cid });
    return members.map(member => ({ ...member.user, role: getChatRoleName(member) }));
  });
  if (!members) return undefined;
  return Object.entries(roles)
    .map(([role, heading]) => {
      // Admins come from the query by role, so they are listed even when they aren't members of
      // this channel.
      const people = role === ChatUserRole.Admin ? admins : members.filter(member => member.role === role);
      return { hideIfEmpty: false, ...heading, users: people.filter(user => user.online) };
    })
    .sort((one, other) => one.sortIndex - other.sortIndex);
}
