import { z } from 'zod';
import { fromMember, guestOf, type LivePart, playerId, refuse, requireHost } from './commands';
import { type Member, type Room, tell } from './room';

/** How long each member may think about an offer after the host has left. */
const PATIENCE = 15_000;

const OFFERS = {
  manual: { header: 'Become the Host?', message: 'The host would like you to take over this session.' },
  auto: { header: 'The Host Has Left', message: 'Would you like to take over and keep the session going?' },
};

interface Transfer {
  method: keyof typeof OFFERS;
  /**
   * Whom it was offered, and whether they may still accept: a late answer counts as long as nobody else has taken
   * over, but who has declined stays a guest.
   */
  offered: Map<string, boolean>;
  /** The member whom the others wait for. */
  asked?: { playerId: string; stopWaiting(): void };
}

/** How the host's role passes on: by the host's wish, or from one member to the next after the host has left. */
export const hostTransfer = (({ rooms, timers }) => {
  const transfers = new WeakMap<Room, Transfer>();

  function offer(member: Member, { method, offered }: Transfer) {
    offered.set(member.playerId, true);
    const labels = { cancelLabel: 'No thanks', okLabel: 'Be the host' };
    tell(member, 'requestHostTransfer', { transferType: method, ...OFFERS[method], ...labels });
  }

  function forget(room: Room) {
    transfers.get(room)?.asked?.stopWaiting();
    transfers.delete(room);
  }

  function askNext(room: Room, transfer: Transfer, first?: Member) {
    transfer.asked?.stopWaiting();
    transfer.asked = undefined;
    const members = [...room.broadcasters, ...room.members.values()];
    const next = first ?? members.find(member => member.socket && !transfer.offered.has(member.playerId));
    if (!next) return room.emit('newHost', { playerId: '' });
    offer(next, transfer);
    transfer.asked = {
      playerId: next.playerId,
      stopWaiting: timers.after(PATIENCE, () => askNext(room, transfer)),
    };
  }

  function makeHost(room: Room, member: Member, method: Transfer['method']) {
    const before = room.host === member ? undefined : room.host;
    forget(room);
    if (room.largeVideo) room.setLargeVideo(false);
    room.hostId = member.playerId;
    member.canBroadcast = true;
    if (room.broadcasters.length > room.maxBroadcasters) {
      const yielding = before ?? room.broadcasters.findLast(one => one !== member);
      if (yielding) yielding.canBroadcast = false;
    }
    if (room.muted.delete(member.playerId)) room.emit('muteChange', { muted: [...room.muted] });
    room.announceBroadcasters();
    room.emit('newHost', { playerId: member.playerId, norvanId: member.norvanId, method });
    rooms.emit('change', room);
  }

  rooms.on('leave', (room, member) => {
    const transfer = transfers.get(room);
    if (transfer?.method === 'auto') {
      if (transfer.asked?.playerId === member.playerId) askNext(room, transfer);
      transfer.offered.delete(member.playerId);
    } else if (!room.host) {
      // Whoever the host had asked may still be looking at that question.
      const [wished, mayAccept] = [...(transfer?.offered ?? [])][0] ?? [];
      const automatic: Transfer = { method: 'auto', offered: new Map() };
      transfers.set(room, automatic);
      askNext(room, automatic, mayAccept ? room.members.get(wished ?? '') : undefined);
    }
  });
  // The host of an event is back, and nobody else needs to take over.
  rooms.on('join', (room, member) => {
    if (member === room.host && transfers.get(room)?.method === 'auto') makeHost(room, member, 'auto');
  });
  // Their phone may not have heard the question. One that still shows it shows no second.
  const remind = (room: Room, member: Member) => {
    const transfer = transfers.get(room);
    if (transfer?.method === 'auto' && transfer.offered.get(member.playerId)) offer(member, transfer);
  };
  rooms.on('resync', remind);
  rooms.on('join', remind);
  rooms.on('change', room => {
    const transfer = transfers.get(room);
    if (transfer?.method !== 'auto' || transfer.asked) return;
    // Somebody has come, or come back, into a room whose members have all declined.
    const isUnasked = ({ socket, playerId }: Member) => socket && !transfer.offered.has(playerId);
    if ([...room.members.values()].some(isUnasked)) askNext(room, transfer);
  });
  rooms.on('end', forget);

  return {
    commands: {
      makePlayerHost: fromMember(
        { targetPlayerId: playerId.optional(), repair: z.boolean().optional() },
        call => {
          const { room, body } = call;
          if (body.repair) return room.emit('multiplayerStateUpdate', room.progress);
          requireHost(room, call.playerId);
          const guest = guestOf(room, body.targetPlayerId);
          const transfer: Transfer = { method: 'manual', offered: new Map() };
          transfers.set(room, transfer);
          offer(guest, transfer);
        },
      ),

      makeSelfHost: fromMember({}, ({ room, member }) => {
        const transfer = transfers.get(room);
        if (!transfer?.offered.get(member.playerId)) throw refuse('Nobody has offered the role');
        makeHost(room, member, transfer.method);
      }),

      rejectHostTransfer: fromMember({}, ({ room, member }) => {
        const transfer = transfers.get(room);
        if (transfer?.offered.has(member.playerId)) transfer.offered.set(member.playerId, false);
        if (transfer?.asked?.playerId === member.playerId) askNext(room, transfer);
      }),
    },
  };
}) satisfies LivePart;
