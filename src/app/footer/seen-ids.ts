import { deviceStorage } from '../../platform/device-storage';
/** Ids that the player has seen, kept beside the player's own data on this device. */
export class SeenIds {
  constructor(private readonly key: 'eventIdsSeen' | 'dailyGoalsSeen') {}

  /** The first question makes the list. */
  read(): (number | string)[] {
    const text = deviceStorage.getItem(this.key);
    if (text === null) this.write([]);
    try {
      const ids: unknown = JSON.parse(text ?? '[]');
      return Array.isArray(ids) ? ids : [];
    } catch {
      return [];
    }
  }

  add(id: number | string) {
    this.write([...this.read(), id]);
  }

  private write(ids: (number | string)[]) {
    deviceStorage.setItem(this.key, JSON.stringify(ids));
  }
}
