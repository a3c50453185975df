/*
 * Shows the hashtag switch with its save and tag picking actions, and then one terms bar for each
 * sample set of terms. The bars share a single popup, which a click fills with the terms of the
 * bar that was clicked. Signing in comes before all of it.
 */
import { HashtagsToggle } from '../../src/account/hashtags/hashtags-toggle';
import { viewUserHashtags } from '../../src/account/hashtags/view-user-hashtags';
import { PromptTags } from '../../src/catalog/templates/prompt-tags';
import { PromptTagsPopup } from '../../src/catalog/templates/prompt-tags-popup';
import { El } from '../../src/core/elements';
import type { DevelopmentPage } from '../development-page';
import { examples, section } from '../examples';
import { signIn } from '../sign-in';

/**
 * Covers the four combinations: no terms, a share alone, a value alone, and both.
 */
const TERMS = [
  {},
  { spinOffRevenueShare: 0.15 },
  { premiumValue: 30 },
  { spinOffRevenueShare: 0.2, premiumValue: 30 },
];

export const page: DevelopmentPage = {
  title: 'Preferences and template terms',
  group: 'Browse',
  intro: 'What is saved here holds for this phone’s player in the app, too.',
  async open(host, scope) {
    await signIn();
    const toggle = new HashtagsToggle();
    section(host, 'Steamy switch').append(toggle.el);
    examples(host, 'Preferences', {
      'Save the switch': () => toggle.saveNsfwSettings(),
      'Pick tags': viewUserHashtags,
    });

    // The popup's element hangs on the body, outside the page's host, so clearing the host
    // wouldn't remove it. The scope's cleanup does that.
    const popupHost = document.body.appendChild(El());
    const popup = new PromptTagsPopup(popupHost);
    scope.add(() => {
      popup.hidePopup();
      popupHost.remove();
    });
    const bars = section(host, 'Terms of templates');
    for (const terms of TERMS) {
      // The share goes in twice, as royaltyValue and under its own name: the second bar passes
      // 0.15 for both, the first passes undefined as royaltyValue.
      new PromptTags(bars.appendChild(El()), popupHost, terms).setClickCallback(() =>
        popup.displayPopup({ episodeTitle: 'A template', royaltyValue: terms.spinOffRevenueShare, ...terms }),
      );
    }
    await toggle.update();
  },
};
