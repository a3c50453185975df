/*
 * Draws the lobby's people as two rows of slots, worked out anew from the room's state on each
 * `update()`. `LobbyPlayers` turns the room's lists into places, taken or free, and gives them to
 * a `List`, which passes each place on to a `PlayerSlot`. A slot can show either kind of place,
 * whatever it showed before. Taps on free places go back to the owner through `taps`.
 */
import { app } from '../../app/registry';
import { createElement, html } from '../../core/markup';
import { List } from '../../core/ui/components/list';
import { portrait } from '../../core/ui/framed-picture';
import { partsOf, setShown } from '../../core/ui/parts';
import { multiplayerManager } from '../../multiplayer/multiplayer-manager';
import { sessionIcon } from '../../multiplayer/widgets/session-icons';
import { isSelf, type Participant, showParticipant } from '../../multiplayer/widgets/show-participant';

/** A free place; one that the player can't fill has no `onTap`. */
interface FreePlace {
  label: string;
  onTap: (() => void) | undefined;
}

/**
 * Holds both faces of a place; `update()` shows one and hides the other.
 */
const template = () => html`
  <div class="player-slot">
    <button type="button" class="lobby-player-li">
      ${portrait()}<span class="participant-name" dir="auto"></span><span class="participant-description"></span>
    </button>
    <button type="button" class="lobby-invite-slot">
      <span class="lobby-invite-slot-add">${sessionIcon('add')}</span>
      <span class="lobby-invite-slot-caption">invite</span>
    </button>
  </div>`;

/** A round place in one of the lobby's rows: a participant, whose profile a tap opens, or a free one. */
class PlayerSlot {
  readonly el = createElement(template());
  private readonly player = partsOf(this.el)('lobby-player-li');
  private readonly free = partsOf(this.el)<HTMLButtonElement>('lobby-invite-slot');

  update(place: Participant | FreePlace) {
    // Only a participant has a `playerId`, so its presence tells the two kinds apart and narrows
    // the type in both branches.
    const isTaken = 'playerId' in place;
    setShown(this.player, isTaken);
    setShown(this.free, !isTaken);
    if (isTaken) {
      showParticipant(this.player, place);
      // Set as a property, so that the next update replaces it. Added listeners would pile up and
      // open the profiles of earlier players too.
      this.player.onclick = () => app.viewPlayerProfile(place.playerId);
    } else {
      this.free.ariaLabel = place.label;
      this.free.disabled = !place.onTap;
      this.free.onclick = () => place.onTap?.();
    }
  }
}

function createRow(className: string) {
  const list = new List<Participant | FreePlace, PlayerSlot>(PlayerSlot, (slot, place) => slot.update(place));
  list.el.className = `lobby-players ${className}`;
  return list;
}

/**
 * Builds a new array, so the room's own list keeps its order, as do the others here: ada, me, bax
 * becomes me, ada, bax.
 */
const selfFirst = (players: Participant[]) => [
  ...players.filter(isSelf),
  ...players.filter(player => !isSelf(player)),
];

/** The lobby's two rows: the broadcasters with their free places, and the audience with one place to invite. */
export class LobbyPlayers {
  private readonly broadcastersList = createRow('lobby-broadcasters');
  private readonly audienceList = createRow('lobby-audience');

  constructor(
    container: HTMLElement,
    private readonly taps: { addBroadcaster(): void; invite(): void },
  ) {
    container.prepend(this.broadcastersList.el);
    container.append(this.audienceList.el);
  }

  update() {
    const { host, broadcasterPlayers, audiencePlayers, maxBroadcasters, maxPlayers } = multiplayerManager;
    const free = { label: 'Invite a broadcaster', onTap: host ? this.taps.addBroadcaster : undefined };
    // With 4 places and 1 broadcaster, 3 free ones follow. A negative length counts as 0, so a
    // surplus of broadcasters adds none.
    const freePlaces = Array.from({ length: maxBroadcasters - broadcasterPlayers.length }, () => free);
    this.broadcastersList.update([...selfFirst(broadcasterPlayers), ...freePlaces]);

    // The broadcasters' places are set aside even while they are free: of 10 players with 4
    // broadcasters, the audience has room while it counts fewer than 6.
    const hasRoom = audiencePlayers.length < maxPlayers - maxBroadcasters;
    const invite = hasRoom ? [{ label: 'Invite friends', onTap: this.taps.invite }] : [];
    this.audienceList.update([...invite, ...selfFirst(audiencePlayers)]);
  }
}
