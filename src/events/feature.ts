import { feature } from '../app/feature';
import { competitiveModeManager } from './competitive/room/competitive-mode-manager';

export const events = feature({
  managers: { competitiveModeManager: () => competitiveModeManager },
  screens: { EventSchedule: async () => (await import('./schedule/event-schedule')).EventSchedule.create() },
});
