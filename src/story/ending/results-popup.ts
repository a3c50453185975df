/*
 * Ends an episode on screen: it awards experience, lets the level circle show the gain, and then
 * offers the creator and the ways out. Two paths start in `show`. One runs on timers from the
 * award through the circle to an optional level notice and the final buttons; the other loads the
 * author and fills the creator's card, which stays hidden with those buttons until the first path
 * arrives. Both take the episode's data from the play and bind their timers and listeners to its
 * scope.
 */
import { viewAuthor } from '../../catalog/books/view-author';
import { LEVEL_CAP, LEVEL_DATA } from '../../config/tables';
import { createElement, html, setMarkup } from '../../core/markup';
import { partsOf, setShown } from '../../core/ui/parts';
import { whileLocked } from '../../core/ui/while-locked';
import type { EpisodePlay } from '../episode-play';
import type { StoryExits } from '../leaving/story-exits';
import type { AuthorRecord } from '../state/screen-state';
import { creatorPicture } from './creator-picture';
import { LEVEL_CIRCLE_MS, LevelCircle } from './level-circle';
import { loadAuthor } from './load-author';
import { reportStats } from './report-stats';
import './results-popup.css';

const AWARD_DELAY = 500;

/**
 * Both inner blocks start hidden. Code finds the parts by class name, so a class renamed here must
 * be renamed in the lookups too.
 */
const template = html`
  <section class="chapter-results-popup">
    <h2 class="chapter-results-title">EPISODE COMPLETE</h2>
    <div class="level-up-notice removed" role="status">
      <h3>Player Level Up!</h3>
      <p>You did it! Another level behind you and many more ahead!</p>
      <button type="button" class="button button--primary level-up-continue-button">CONTINUE</button>
    </div>
    <div class="trait-adjustment-container removed">
      <div class="ending-creator"></div>
      <button type="button" class="button button--primary ending-next-button">NEXT</button>
      <button type="button" class="button button--primary ending-chat-button">HOME</button>
    </div>
  </section>`;

const creatorCard = ({ name, profileImage }: AuthorRecord) => html`
  <span class="ending-creator-image">${creatorPicture(name, profileImage)}</span>
  <strong class="line-clamp-2" dir="auto">${name}</strong>
  <button type="button" class="button button--secondary button--small ending-creator-profile-button">Play more by this creator</button>
  <button type="button" class="button button--secondary button--small ending-follow-creator-button">Follow this creator for updates</button>`;

/** The end of an episode in a room: the session's experience, then the creator and the ways out. */
export class ResultsPopup {
  /**
   * Must stay above `part`, because fields are initialised in order and `partsOf` needs the
   * element.
   */
  readonly el = createElement(template);
  private readonly part = partsOf(this.el);
  private readonly circle = new LevelCircle();

  constructor(
    private readonly play: Pick<EpisodePlay, 'scope' | 'live' | 'state' | 'content' | 'partners'>,
    private readonly exits: Pick<StoryExits, 'handleStoryLeave'>,
  ) {
    this.onTap('level-up-continue-button', () => this.transitionToTraitAdjustmentUI());
    this.onTap('ending-next-button', () => exits.handleStoryLeave({}, true));
    this.onTap('ending-chat-button', () => exits.handleStoryLeave());
  }

  /**
   * The circle first gets the level and progress from before the award, so that the later
   * animation starts at the old value.
   */
  async show(container: HTMLElement) {
    const { scope, state, content, partners } = this.play;
    const { playerLevel, serverGateway } = partners;
    this.part('chapter-results-title').after(this.circle.el);
    this.circle.setLevel(playerLevel.getData().playerLevel);
    this.circle.set(playerLevel.percentTowardsNextLevel());
    container.append(this.el);
    // Whoever leaves before the delay is over gets the experience all the same.
    scope.after(
      AWARD_DELAY,
      scope.add(() => this.awardExperience()),
    );

    // Runs beside the award timer, so a slow answer delays neither the experience nor the exits.
    // The result is kept in the state, where the follow prompt picks it up instead of loading it
    // again. Without an author the card stays empty.
    state.authorData = await loadAuthor(serverGateway, content, scope);
    if (state.authorData) this.showCreator(state.authorData);
  }

  /**
   * The async wrapper hands the action's promise to `whileLocked`, so the lock covers the whole
   * action and not just the click.
   */
  private onTap(className: string, action: () => unknown) {
    const button = this.part(className);
    this.play.scope.listen(button, 'click', () => whileLocked(button, async () => action()));
  }

  private awardExperience() {
    const { circle, play } = this;
    const { playerLevel } = play.partners;
    // Has to be read before the grant, as the comparison with `level` is the only sign of a level
    // gained.
    const before = playerLevel.getData().playerLevel;
    if (play.state.multiplayerSession) play.live.room.grantMultiplayerExperience();
    else playerLevel.grantExperience(play.state.episodeId!);
    const level = playerLevel.getData().playerLevel;

    // A gained level first fills the circle completely. From level 4 to level 5 with 20 percent
    // progress, it runs to 1, is set back to 0 after `LEVEL_CIRCLE_MS`, and then runs to the new
    // progress.
    circle.animate(level > before ? 1 : playerLevel.percentTowardsNextLevel());
    play.scope.after(LEVEL_CIRCLE_MS, () => {
      if (level === before) return this.transitionToTraitAdjustmentUI();
      // At the cap there is no next level to progress towards, so the circle stays full.
      if (level < LEVEL_CAP) {
        circle.set(0);
        circle.animate(playerLevel.percentTowardsNextLevel());
      }
      this.playerLevelUpUI(level);
    });
  }

  /**
   * A level without a `rewardType` in the table, or without an entry at all, gets no notice and
   * goes straight on to the exits.
   */
  private playerLevelUpUI(level: number) {
    if (!LEVEL_DATA[level]?.rewardType) return this.transitionToTraitAdjustmentUI();
    this.circle.setLevel(level);
    setShown(this.part('level-up-notice'), true);
  }

  /**
   * Reached by three ways: no level gained, a level without a reward, or the tap on CONTINUE.
   * Hiding the notice does no harm where it was never shown.
   */
  private transitionToTraitAdjustmentUI() {
    const { live, state, partners } = this.play;
    // They may have left the room meanwhile, but have played the episode in it.
    const { multiplayerSession: wasInRoom } = state;
    setShown(this.part('level-up-notice'), false);
    setShown(this.part('ending-next-button'), !wasInRoom);
    setShown(this.part('ending-chat-button'), wasInRoom);
    // Not awaited, since the buttons should not wait for the server; `reportStats` catches its own
    // errors.
    if (!wasInRoom) void reportStats(partners);
    else if (live.room.playing) live.room.logEvent('multiplayer_finish');
    setShown(this.part('trait-adjustment-container'), true);
  }

  /**
   * The markup has to be set first, because the two buttons that get listeners exist only after
   * that.
   */
  private showCreator(author: AuthorRecord) {
    setMarkup(this.part('ending-creator'), creatorCard(author));
    setShown(this.part('ending-follow-creator-button'), this.play.partners.follows.canFollow(author.id));
    this.onTap('ending-follow-creator-button', () => this.follow(author.id));
    // The author's page opens only once leaving the story has finished.
    this.onTap('ending-creator-profile-button', () =>
      this.exits.handleStoryLeave().then(() => viewAuthor(author)),
    );
  }

  private async follow(creatorId: number) {
    // Without a successful subscription the button stays, so the reader can try again.
    if (!(await this.play.partners.follows.subscribeToCreator(creatorId))) return;
    setShown(this.part('ending-follow-creator-button'), false);
    await this.play.partners.notificationPrompt.afterFollow({ location: 'schedule_follow', creatorId });
  }
}
