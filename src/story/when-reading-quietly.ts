import type { EpisodePlay } from './episode-play';

const QUIET_MS = 2000;

/** Runs the job once, between two taps, some time after the first step has appeared. */
export function whenReadingQuietly(play: EpisodePlay, job: () => void) {
  play.scope.after(QUIET_MS, () => {
    const { showLoadingCover, isAssetsLoading } = play.state;
    if (showLoadingCover || isAssetsLoading) whenReadingQuietly(play, job);
    else job();
  });
}
