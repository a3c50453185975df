import type { LinkData } from '../../../contracts/links';
import type { LinksPort } from '../ports/links-port';
import { askService } from './ask-service';

/** A short link starts the app as "/?link=ID". */
export const simulatedLinks = (isNewInstall: boolean): LinksPort => ({
  createLinkObject: async content => (await import('./simulated-sharing')).createLinkObject(content),
  initSession() {
    const id = new URLSearchParams(location.search).get('link');
    if (!id) return;
    // A reload must not follow the link again.
    history.replaceState(null, '', location.pathname + location.hash);
    const asked = askService<LinkData>('/l/open', { id });
    return asked.then(data => ({ ...data, '+is_first_session': isNewInstall }));
  },
});
