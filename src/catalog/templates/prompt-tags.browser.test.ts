/*
 * Drives tag bar and popup together, as a screen would: it builds the tags, taps the last one,
 * compares the explanation and closes it.
 */
import { expect, it } from 'vitest';
import { type PromptTagSettings, PromptTags } from './prompt-tags';
import { PromptTagsPopup } from './prompt-tags-popup';

// Each row holds the settings, the expected tags and a part of the sentence. The share 0.145 tests
// rounding, since 0.145 * 100 lies just below 14.5 in binary.
it.each<[PromptTagSettings, string[], string | undefined]>([
  [{}, ['Template', 'Free'], 'You can use this template for free'],
  [{ spinOffRevenueShare: 0.145 }, ['Template', 'Royalty 15%'], 'template, 15% of Net Revenue'],
  [
    { spinOffRevenueShare: 0.2, premiumValue: 30 },
    ['Template', 'Royalty 20%', 'Premium 30'],
    'will cost 30 ❤',
  ],
  [{ spinOffRevenueShare: 0.2, skipRoyaltyRevenue: true }, ['Template'], undefined],
])('the terms %o', (settings, tags, sentence) => {
  const [bar, host] = [document.createElement('div'), document.createElement('div')];
  const popup = new PromptTagsPopup(host);
  new PromptTags(bar, host, settings).setClickCallback(() =>
    popup.displayPopup({ episodeTitle: 'A book', royaltyValue: settings.spinOffRevenueShare, ...settings }),
  );
  expect([...bar.children].map(tag => tag.textContent.replace(/\s+/g, ' '))).toEqual(tags);
  // In the row without a sentence the last tag is the plain "Template" label, so the tap opens
  // nothing.
  (bar.lastElementChild as HTMLElement).click();
  expect(host.textContent).toEqual(sentence ? expect.stringContaining(sentence) : '');
  host.querySelector('button')?.click();
  expect(host.hidden).toBe(true);
});
