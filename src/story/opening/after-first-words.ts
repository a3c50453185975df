import { afterwards } from '../../core/timing/afterwards';
import type { EpisodePlay } from '../episode-play';
import { watch } from '../state/observable';

/** Does what an opening story needn't wait for: once its words show, or when the reader leaves before that. */
export function afterFirstWords({ state, scope }: EpisodePlay, job: () => void) {
  if (!state.showLoadingCover || scope.isEnded) return afterwards(job);
  const stop = watch(state, 'showLoadingCover', () => begin());
  const begin = scope.add(() => {
    stop();
    afterwards(job);
  });
}
