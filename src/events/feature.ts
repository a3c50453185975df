/*
 * Offers the schedule's screen and imports its module only when the screen is asked for.
 */
import { feature } from '../app/feature';

export const events = feature({
  screens: { EventSchedule: async () => (await import('./schedule/event-schedule')).EventSchedule.create() },
});
