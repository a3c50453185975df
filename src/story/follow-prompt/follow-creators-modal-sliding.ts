/*
 * Shows a sheet with one creator's name, picture and follower count, and a button to follow them.
 * The caller passes the creator's id in the options and the rest through `setCreatorData`;
 * `getContent` then builds the sheet from both. A click subscribes through the app's follows and
 * redraws only the count and the button. Opening and following are each reported to analytics.
 */
import { app } from '../../app/registry';
import { createElement, html, setMarkup } from '../../core/markup';
import { formatForTenThousand } from '../../core/text/formats';
import { icon } from '../../core/ui/icons';
import { partsOf } from '../../core/ui/parts';
import { ModalSliding, type SheetOptions } from '../../core/ui/sheets/modal-sliding';
import { whileLocked } from '../../core/ui/while-locked';
import { creatorPicture } from '../ending/creator-picture';
import { STORY_ICONS } from '../story-icons';
import './follow-creators-modal-sliding.css';

/**
 * These are values for `trigger_type`, not names of events; the event they go with is
 * `modal_follow_load`.
 */
export const ANALYTICS_EVENTS_TYPES = {
  STORY_END_FOLLOW_THRESHOLD_NOT_HIT: 'story end follow threshold not hit',
  STORY_END_FREQUENT_CREATOR: 'story end frequent creator',
  STREAM_END: 'stream end',
  STREAM_EXIT: 'stream exit',
} as const;

const TEXT = {
  SINGLE_PLAYER: {
    header: 'Enjoying the Story?',
    message:
      'Don’t forget to follow game creators to get updates on their latest games, exclusive FREE episodes, streams and more!',
  },
  MULTIPLAYER: {
    header: 'Enjoying the Stream?',
    message: 'Don’t forget to follow streamers to get updates on their latest streams, games and more!',
  },
};

interface FollowSheetOptions extends SheetOptions {
  creatorId: number;
  /**
   * Chooses the texts only. The trigger for analytics is passed to `open` separately.
   */
  isMultiplayer?: boolean;
}

/** Offers to follow one creator. Following leaves it open. */
export class FollowCreatorsModalSliding extends ModalSliding<FollowSheetOptions> {
  private creator = { name: '', followers: 0, picture: '' };

  /** Before `open`. */
  setCreatorData(name: string, followers: number, picture: string) {
    this.creator = { name, followers, picture };
  }

  override async open(triggerType?: string) {
    // Awaited first, so a sheet that fails to open is not logged as loaded.
    await super.open();
    this.container?.classList.add('follow-creator-modal-container');
    if (triggerType) this.logEvent('modal_follow_load', { trigger_type: triggerType });
  }

  override getContent() {
    const { header, message } = this.options.isMultiplayer ? TEXT.MULTIPLAYER : TEXT.SINGLE_PLAYER;
    const { name, picture } = this.creator;
    const content = createElement(html`
      <div class="follow-sheet">
        <h2>${header}</h2>
        <p>${message}</p>
        ${creatorPicture(name, picture)}
        <strong class="line-clamp-2" dir="auto">${name}</strong>
        <p class="follow-sheet__followers"></p>
        <button type="button" class="button button--primary button--wide follow-sheet__button"></button>
      </div>`);
    const part = partsOf(content);
    const button = part<HTMLButtonElement>('follow-sheet__button');
    // Redraws what a follow changes. It reads the count from `creator` each time, so the increase
    // made by `subscribeToCreator` shows up: 41 before the click, 42 after it.
    const draw = (isFollowed: boolean) => {
      part('follow-sheet__followers').textContent =
        `${formatForTenThousand(this.creator.followers)} followers`;
      button.classList.toggle('followed', isFollowed);
      button.disabled = isFollowed;
      setMarkup(button, isFollowed ? html`${icon('check')}Following` : html`${STORY_ICONS.plus}Follow`);
    };
    // Draws whatever state holds after the attempt, so after a failure the button offers Follow
    // again.
    button.onclick = () => whileLocked(button, async () => draw(await this.subscribeToCreator()));
    draw(false);
    return content;
  }

  /** Whether the reader follows the creator now; they have been told of a failure. */
  private async subscribeToCreator() {
    const { creatorId } = this.options;
    // The count is raised locally instead of asking the server again, and only for a subscription
    // that succeeded.
    if (await app.follows.subscribeToCreator(creatorId)) {
      this.creator.followers++;
      this.logEvent('modal_follow_followed');
    }
    // Asks for the actual state rather than returning the call's result, so a creator who is
    // followed already is shown as such even if this call did not succeed.
    return app.follows.isFollowing(creatorId);
  }

  private logEvent(name: string, parameters = {}) {
    // `creator_id` comes last, so no parameter can replace it.
    app.Managers.analytics.logEvent(name, { ...parameters, creator_id: this.options.creatorId });
  }
}
