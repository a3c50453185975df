import type { LinksPort } from '../ports/links-port';

/** Short links that the local servers keep. */
export const simulatedLinks: LinksPort = {
  createLinkObject: async content => ({
    async generateShortUrl(analytics, properties) {
      const response = await fetch('/l/', {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({ content, analytics, properties }),
      });
      if (!response.ok) throw new Error(`The link service answered ${response.status}.`);
      return response.json();
    },
  }),
};
