import { StatsigVariables } from '../../config/statsig-variables';
import { MULTIPLAYER_ONRESUME_RESTART_TRESHOLD } from '../../config/timers';
import { log } from '../../core/log';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import { isGone } from '../../multiplayer/room/is-gone';

/** A flag's number; the built-in one when the flag is missing, 0 or can't be read. */
export async function numberFlag(name: string, builtIn: number) {
  return Number(await room.partners.Managers.statsigManager.get(name).catch(() => 0)) || builtIn;
}

async function restoreMultiplayerSession(multiplayerId: number) {
  const { competition, partners, visit } = room;
  let hasEnded: boolean;
  try {
    hasEnded = isGone(await room.getMultiplayerStatus(multiplayerId));
  } catch (error) {
    log.warn('[Story] The room did not tell its status.', error);
    return room.resyncToLivestream();
  }
  if (visit.isEnded || !room.playing) return;
  if (hasEnded) {
    partners.leaderboard?.close();
    return void (await partners.getInstance().showDiscoveryNewScreen());
  }
  // A timed room has no place to join at, and the leaderboard would end the episode a second time.
  if (room.timed || room.leaderboardOpen) return room.resyncToLivestream();
  const { status } = await partners.enterRoom('resume', {
    multiplayerId,
    role: competition.isTournament ? competition.userType : undefined,
    // The episode may end meanwhile.
    isWanted: () => !room.leaderboardOpen,
  });
  if (status !== 'entered') room.resyncToLivestream();
}

/** Brings a phone back into its room's story after it was in the background for a while. */
export class SessionRestore {
  private paused: { multiplayerId: number; time: number } | undefined;

  pause() {
    const { playing, multiplayerId } = room;
    this.paused = playing && multiplayerId ? { multiplayerId, time: Date.now() } : undefined;
  }

  async resume() {
    const { paused } = this;
    this.paused = undefined;
    if (!paused) return;
    const away = Date.now() - paused.time;
    const seconds = await numberFlag(
      StatsigVariables.MultiplayerOnresumeRestartThreshold,
      MULTIPLAYER_ONRESUME_RESTART_TRESHOLD,
    );
    if (away > seconds * 1000 && room.multiplayerId === paused.multiplayerId)
      await restoreMultiplayerSession(paused.multiplayerId);
  }
}
