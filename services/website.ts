import type { Call } from './plumbing/framework';
import { pageReply } from './plumbing/web-page';

const PAGES: Record<string, string> = {
  privacy: 'Privacy policy',
  terms: 'Terms of use',
  copyright: 'Copyright law',
  contact: 'Contact',
  writers: 'Write for Norvan',
  'how-to-write': 'How to write a story',
  community: 'Community',
  competitions: 'Competitions',
  news: 'What’s new',
  merchandise: 'Merchandise',
  'web-view': 'Update your web view',
};

const page = ({ params }: Call) =>
  pageReply(
    PAGES[params['*'] ?? ''] ?? 'Norvan',
    '<p>The product’s web site answers here. This is its local stand-in.</p>',
  );

/** The web pages that the app opens outside itself. The home page's address ends without a slash. */
export const website = { 'GET ': page, 'GET /*': page };
