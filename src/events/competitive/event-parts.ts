/*
 * Holds what the row, the flyout and the tab have in common: the rules for the action button, its
 * drawing, and the list of winners. `drawButton` joins the state of the event, the configured
 * texts and the clock, so it must run again as time passes. Winners go from ids through
 * `winnersOf` to records, which `winnersList` turns into elements.
 */
import type { EventWinner, ScheduledEvent } from '../../../contracts/game-server/events';
import { El, updateText } from '../../core/elements';
import { log } from '../../core/log';
import { html } from '../../core/markup';
import { BasicUserItem } from '../../core/ui/components/basic-user-item';
import { hasPassed } from '../event-times';
import { isOwnEvent, type ListedEvent } from '../listed-event';
import { buttonState } from './button-state';
import { eventsConfig } from './events-config';

export type Winners = Map<string, EventWinner>;

/**
 * Without an address the value itself is returned in place of an image.
 */
export const picture = (address: string | undefined) =>
  address && html`<img loading="lazy" src="${address}" alt="">`;

export const togglesAttendance = (event: ListedEvent) => event.status === 0 && !isOwnEvent(event);

/** A host's own button rests until they may go live. */
export const isTooEarly = (event: ListedEvent) =>
  event.status === 0 && isOwnEvent(event) && !hasPassed(event.timeBefore);

/**
 * Sets the whole class, so a class added elsewhere is lost on the next call. It runs every second,
 * hence the comparison before writing. `disabled` is only a class here and stops no click.
 */
export function drawButton(button: HTMLElement, event: ListedEvent, place: 'row' | 'flyout') {
  const { text, flyout, class: look = '' } = eventsConfig('buttons')[buttonState(event, isOwnEvent(event))];
  const className = `button competitive-action ${look} ${isTooEarly(event) ? 'disabled' : ''}`;
  if (button.className !== className) button.className = className;
  // A button without a text of its own for the flyout shows the general one there.
  updateText(button, (place === 'flyout' && flyout) || text);
}

/** An id without a record is logged after `complaint` and left out. */
export const winnersOf = ({ winningPlayers }: ScheduledEvent, winners: Winners, complaint: string) =>
  Object.keys(winningPlayers ?? {}).flatMap(id => {
    // The empty list below vanishes in `flatMap`: of ids 7 and 8 with a record for 8 alone, one
    // winner remains.
    if (!winners.has(id)) log.error(`${complaint} ${id}`);
    return winners.get(id) ?? [];
  });

export const winnersList = (winners: EventWinner[]) =>
  El(
    'div',
    'winners-list',
    winners.map(winner => {
      const item = new BasicUserItem();
      item.update(winner);
      return item.el;
    }),
  );
