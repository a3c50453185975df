/*
 * Loads the terms of a template and swaps the cover's plain TEMPLATE label for tags that open a
 * popup on a tap. The request can outlast the book's stay on the cover, so the scope is checked
 * after it and before any element is touched.
 */
import type { BookRecord } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { PromptTags } from '../../catalog/templates/prompt-tags';
import { PromptTagsPopup } from '../../catalog/templates/prompt-tags-popup';
import { runtime } from '../../config/runtime';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import type { Scope } from '../../core/scope';
import type { CoverView } from './cover-view';

/** Puts a template's terms on its cover, unless the cover has moved on to another book by then. */
export async function showTemplateTags(view: CoverView, book: BookRecord, showing: Scope) {
  const skipRoyaltyRevenue = runtime.HIDE_REVENUE_SPLIT_AUTHOR_IDS.some(id => sameId(id, book.author.id));
  // A failed request is logged and becomes null, so the tags still appear, with a royalty of 0.
  const details = await app.storyManager.getPromptDetails(book.id).catch(error => {
    log.error('[ShowcaseStoryItem] - addPromptTags bookData', error);
    return null;
  });
  if (showing.isEnded) return;
  // With spin-off revenue on, a share of 20 stays 20, while a missing or negative one becomes 0.
  // With it off, the share is ignored.
  const royalty = details?.spinOffRevenue ? Math.max(0, details.spinOffRevenueShare ?? 0) : 0;
  const bar = view.part('.cover__template-tags');
  const host = view.part('.cover__template-popup');
  const popup = new PromptTagsPopup(host);
  // An open popup closes when the cover gets another book.
  showing.add(() => popup.hidePopup());
  const tags = new PromptTags(bar, host, {
    spinOffRevenueShare: royalty,
    premiumValue: 0,
    skipRoyaltyRevenue,
  });
  tags.setClickCallback(({ tagType }) => {
    // For the authors listed in the settings, a tap on a tag opens nothing.
    if (skipRoyaltyRevenue) return;
    popup.displayPopup({
      episodeTitle: book.title,
      btnTitle: 'Got it',
      royaltyValue: royalty,
      premiumValue: 0,
      clickedTagType: tagType ?? null,
    });
  });
  // `showBadges` undoes this swap for the next book.
  bar.hidden = false;
  view.part('.cover__template-label').hidden = true;
}
