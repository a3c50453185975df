import { hasPendingLink, whenLinkArrived } from '../../app/opening-link';
import { pageScope } from '../../app/page-scope';
import { app } from '../../app/registry';
import { StatsigVariables } from '../../config/statsig-variables';
import { loadImage } from '../../core/pictures/images';
import { askAhead } from '../../core/timing/ask-ahead';

/** What a newcomer picks from; the pictures are on their way before the page that shows them. */
export const suggestionsFor = askAhead(async (_playerId: string) => {
  const items = await app.Managers.serverGateway.getSuggestedContent();
  for (const { image } of items) if (image) loadImage(image).catch(() => undefined);
  return items;
});

/** Asks for what the first run's page shows as soon as there is a login, and not only once the page is there. */
export function askForSuggestions() {
  const ask = async () => {
    await whenLinkArrived();
    // A link or an address leads past them.
    if (hasPendingLink() || location.hash.includes('/') || app.user.isTutorialComplete('avatar')) return;
    suggestionsFor.ahead(pageScope, app.user.userData.id);
    await app.Managers.statsigManager.get(StatsigVariables.LandingPageSuggestedContentVsAccountSetup);
  };
  pageScope.listen(window, 'norvan_connected', () => void ask().catch(() => undefined), { once: true });
}
