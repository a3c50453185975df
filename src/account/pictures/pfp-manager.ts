import { PROFILE_PIC_CACHE_ENABLED } from '../../config/flags';
import type { EngineService } from '../../net/engine-service';

declare module '../../app/registry' {
  interface Managers {
    pfpManager: PfpManager;
  }
}

/** Finds the profile pictures that creators have uploaded. */
export class PfpManager {
  private readonly pfpData = new Map<number, Promise<string>>();

  constructor(private readonly engine: Pick<EngineService, 'getUserProfile'>) {}

  /** The picture's address, or the empty text when the creator has none. Fails when nobody can tell. */
  async findAndSetImage(engineId?: number): Promise<string> {
    if (!engineId) return '';
    const known = PROFILE_PIC_CACHE_ENABLED ? this.pfpData.get(engineId) : undefined;
    if (known) return known;
    const lookup = this.engine.getUserProfile(engineId).then(profile => profile?.image?.imageUrl ?? '');
    this.pfpData.set(engineId, lookup);
    lookup.catch(() => this.pfpData.delete(engineId));
    return lookup;
  }
}
