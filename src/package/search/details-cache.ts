import { observable, runInAction } from 'mobx';
import type { Details, StoryBoxData } from './search-types';

/** The details of cards or rows, each asked for once however often it is drawn. */
export class DetailsCache {
  private readonly known = observable.map<string, StoryBoxData | null>(undefined, { deep: false });
  private readonly asked = new Set<string>();

  /** Nothing until the answer has come; null when there are no details or they could not be had. */
  get(key: string) {
    return this.known.get(key);
  }

  async load(key: string, ask: () => Details | undefined) {
    if (this.asked.has(key)) return;
    this.asked.add(key);
    const details = await ask()?.catch(() => null);
    runInAction(() => this.known.set(key, details ?? null));
    if (!details?.later) return;
    const all = { ...details, ...(await details.later) };
    runInAction(() => this.known.set(key, all));
  }
}
