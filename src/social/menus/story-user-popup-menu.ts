/*
 * Offers the report rows for one story and sends the choice to the recommender. Once the report is
 * taken, it thanks the reader, closes the sheet and refreshes the showcase if that is on screen.
 */
import type { BookId } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { STORY_USER_POPUP_MENU_ITEMS } from '../../config/texts';
import { ViewManagerPopupMenu } from './popup-menu';

export interface ReportedBook {
  bookUuid: BookId;
  title: string;
}

/** Reports a story, or hides it from the reader's feed. */
export class StoryUserPopupMenu extends ViewManagerPopupMenu {
  constructor(private readonly book: ReportedBook) {
    super(book.title);
    this.currentItems = STORY_USER_POPUP_MENU_ITEMS;
  }

  protected async performReporting(reason?: string) {
    const { recommender } = app.Managers;
    const { bookUuid } = this.book;
    // The row that merely hides the story gives no reason. A rejection ends the method here,
    // before any thanks.
    await (reason ? recommender.reportBookWithReason(bookUuid, reason) : recommender.reportBook(bookUuid));
    this.finish(
      'Game Reported',
      'Thank you for the feedback! We’ll review the game and take action if it violates our community guidelines. You won’t see it again.',
    );
    if (app.getInstance().screenClassName === 'showcase') void app.Views.showcase.reloadWithout(bookUuid);
  }
}
