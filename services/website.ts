import { type Call, Reply } from './plumbing/framework';

const PAGES: Record<string, string> = {
  privacy: 'Privacy policy',
  terms: 'Terms of use',
  contact: 'Contact',
  writers: 'Write for Norvan',
  'how-to-write': 'How to write a story',
  community: 'Community',
  competitions: 'Competitions',
  news: 'What’s new',
  merchandise: 'Merchandise',
  'web-view': 'Update your web view',
};

const page = (title: string) => `<!doctype html><html lang="en"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><title>${title}</title>
<style>body{max-width:36rem;margin:4rem auto;padding:0 1.5rem;font:18px/1.6 system-ui;color:#17132b}</style>
<h1>${title}</h1><p>The product's web site answers here. This is its local stand-in.</p></html>`;

/** The web pages that the app opens outside itself. */
export const website = {
  'GET /*': ({ params }: Call) =>
    new Reply(200, page(PAGES[params['*'] ?? ''] ?? 'Norvan'), {
      'content-type': 'text/html; charset=utf-8',
    }),
};
