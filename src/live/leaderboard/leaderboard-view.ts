/*
 * Fills the leaderboard for one opening: the top panel and session controls first, then the
 * standings from the server. The reply sets the room's cheer host and is shown either as a
 * tournament's winners or as a ranking with a podium; after that it goes to the next episode's
 * part, which puts its panel into the same strip as the podium. The scope passed in bounds all
 * this, and a reply that arrives after its end is dropped.
 */
import type { LeaderboardEntry, LeaderboardReply } from '../../../contracts/live/records';
import { app } from '../../app/registry';
import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import { log } from '../../core/log';
import { createElement, html, setMarkup } from '../../core/markup';
import type { Scope } from '../../core/scope';
import { counted } from '../../core/text/formats';
import { failureState, loadingShapes } from '../../core/ui/load-states';
import { partsOf, setShown } from '../../core/ui/parts';
import { competitiveModeManager as competition } from '../../multiplayer/competition/competitive-mode-manager';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import { CompetitiveModeBadge } from '../../multiplayer/widgets/competition/competitive-mode-badge';
import { StoryTopPanel } from '../../story/top-panel/story-top-panel';
import { SessionChrome } from '../session-chrome';
import { leaderboardPlayer, leaderboardPlayerTournament, topThree } from './leaderboard.template';
import { LeaderboardPanelSwitcher } from './leaderboard-panel-switcher';
import { NextEpisode } from './next-episode';
import { type RankedEntry, rank } from './ranking';

const { TOP_THREE, NEXT_STORY } = LeaderboardPanelSwitcher.TYPES;

/**
 * An entry may be the player's own by either id, so both are compared.
 */
const isOwn = ({ playerId, deviceId }: LeaderboardEntry) => room.isSelf(playerId) || room.isSelf(deviceId);

/** What the leaderboard shows during one opening. The way out is there before the standings are. */
export class LeaderboardView {
  readonly chrome: SessionChrome;
  readonly next: NextEpisode;
  private readonly part: ReturnType<typeof partsOf>;
  private readonly isTournament: boolean;
  private readonly switcher: LeaderboardPanelSwitcher;

  constructor(
    private readonly scope: Scope,
    el: HTMLElement,
    episode: EpisodeMetadata,
    leave: () => unknown,
  ) {
    const part = partsOf(el);
    this.part = part;
    // Either source is enough: the book's own mark or the mode the room is playing in.
    this.isTournament = Boolean(episode.book.tournament?.isTournament) || competition.isTournament;
    this.switcher = new LeaderboardPanelSwitcher(scope, part('lb-panel-strip'));
    this.next = new NextEpisode(scope, episode, this.isTournament, panel =>
      this.switcher.setPanel(NEXT_STORY, panel),
    );

    const topPanel = new StoryTopPanel({ live: app.liveSession! });
    scope.add(() => topPanel.destroy());
    part('lb-header').append(topPanel.el);
    topPanel.setOnClickBack(leave);
    void topPanel.initMultiplayer(false);
    this.chrome = new SessionChrome(scope, {
      screen: 'leaderboard',
      el,
      topPanel,
      episode,
      // A function, so that each cheer reads the host of that moment; the standings replace the
      // host later. Without one the id is '0'.
      getCheerContext: () => ({
        cheeredPlayerId: room.cheerHost?.id ?? '0',
        episodeUid: episode.id,
        nodeId: null,
        branchId: null,
        revision: episode.version,
        gameState: 'leaderboard',
      }),
      onNewHost: () => this.next.onSetNextEpisode(null),
    });
    scope.listen(this.chrome.controls.button('leave'), 'click', leave);
    // One listener on the list itself outlives its rows, which are replaced by loading shapes,
    // standings or the failure state.
    scope.listen(part('lb-players'), 'click', ({ target }) => {
      const playerId = target.closest('[data-player-id]')?.dataset.playerId;
      if (playerId) app.viewPlayerProfile(playerId);
    });
    // Not awaited, so both ways to leave work while the request is still running.
    void this.getPlayerList();
  }

  private async getPlayerList() {
    const list = this.part('lb-players');
    list.replaceChildren(loadingShapes('rows', 5));
    try {
      const reply = await room.server.getMultiplayerLeaderboard(room.multiplayerId ?? 0);
      // The leaderboard may have closed during the request. The reply must not then change the
      // cheer host, which the whole room shares.
      if (!this.scope.isEnded) this.showStandings(reply);
    } catch (error) {
      log.warn('[Leaderboard] The standings could not be loaded.', error);
      // Errors thrown while showing the standings end up here too. The callback runs the whole
      // load again, loading shapes included.
      list.replaceChildren(failureState(() => this.getPlayerList()));
    }
  }

  private showStandings(reply: LeaderboardReply) {
    // Set before the chrome updates. An empty object stands for no host and overwrites the one
    // from before.
    room.cheerHost = reply.cheerHost ?? {};
    this.chrome.update();
    if (this.isTournament) this.showWinners(reply);
    else this.showRanking(rank(reply.leaderboard.votes));
    void this.next.setNextStory(reply);
  }

  private showWinners({ leaderboard, scoreboard }: LeaderboardReply) {
    // A winner is whoever has an entry on the scoreboard, even a score of 0, as the test is
    // against undefined. Without a scoreboard nobody wins.
    const winners = leaderboard.votes.filter(({ playerId }) => scoreboard?.players?.[playerId] !== undefined);
    competition.setWinnersNorvanIds(winners.map(({ norvanId }) => norvanId));
    const count = competition.getCompetitorsNum();
    const rows = winners.map(entry => leaderboardPlayerTournament(entry, isOwn(entry)));
    setMarkup(this.part('lb-players'), html`<h3 class="lb-winners">${counted(count, 'Winner')}!</h3>${rows}`);
    new CompetitiveModeBadge(this.scope, this.part('session-chrome'));
    // The others need no new balance, and no result is logged for them.
    if (!winners.some(isOwn)) return;
    // The account has the prize by now.
    for (const balance of [app.hearts, app.coins]) balance.syncWithServer().catch(() => undefined);
    const tournament = { isTournament: true, userType: competition.userType };
    room.logEvent('multiplayer_leaderboard', { place: 0, correct_choices: 0, total_choices: 0, tournament });
  }

  private showRanking(ranked: RankedEntry[]) {
    // The podium starts its 2.5 seconds here. A next-episode panel that arrives within them joins
    // the strip without moving it.
    this.switcher.setPanel(TOP_THREE, createElement(topThree(ranked)));
    setMarkup(this.part('lb-players'), html`${ranked.map(entry => leaderboardPlayer(entry, isOwn(entry)))}`);
    // Someone who isn't in the ranking gets neither the two lines about their result nor the
    // logged event.
    const own = ranked.find(isOwn);
    if (own) this.showOwnResult(own, ranked.length);
  }

  private showOwnResult({ place, winningChoices, totalChoices }: RankedEntry, players: number) {
    const lines = {
      'lb-participants': html`<b>${players}</b> Players Joined The Stream!`,
      'lb-own-score': html`You guessed the winning vote <b>${winningChoices}</b> out of <b>${totalChoices}</b> times!`,
    };
    for (const [name, line] of Object.entries(lines)) {
      setMarkup(this.part(name), line);
      setShown(this.part(name), true);
    }
    const result = { place, correct_choices: winningChoices, total_choices: totalChoices, tournament: {} };
    room.logEvent('multiplayer_leaderboard', result);
  }
}
