/*
 * Makes short links, holds a temporary file, and shows the dialogs for sharing and for a text
 * message. Module state joins the calls: generateShortUrl leaves the link's content and
 * writeTempFile the file's name, and a later share reads both. A cancelled share still resolves,
 * with completed false, while a cancelled message rejects.
 */
import type { LinkContent } from '../../../contracts/links';
import { IS_LOCAL } from '../../config/environments';
import type { ShareContent, ShareResult } from '../platform';
import type { LinkObject } from '../ports/links-port';
import { askService } from './ask-service';
import { NativeDialog } from './native-dialog';
import { sendToOutbox } from './outbox';

/** The link that was made last, for the sheet's preview. */
let lastLink: { url: string; content: LinkContent } | undefined;
let lastFile: { address: string; name: string } | undefined;

export const createLinkObject = async (content: LinkContent): Promise<LinkObject> => ({
  async generateShortUrl(analytics, properties) {
    const { url } = await askService<{ url: string }>('/l/', { content, analytics, properties });
    lastLink = { url, content };
    return { url };
  },
});

/** The temporary storage holds one file: the next one takes its place. */
export async function writeTempFile(blob: Blob, name: string) {
  // An object URL keeps its blob in memory until it is revoked. The address handed out before
  // stops working here.
  if (lastFile) URL.revokeObjectURL(lastFile.address);
  lastFile = { address: URL.createObjectURL(blob), name };
  return lastFile.address;
}

/** Each host name is another phone. */
function onOtherPhone(link: string) {
  const address = new URL(link);
  // From localhost the link goes to player2.localhost, and from there back to localhost. Port,
  // path and query stay as they are.
  address.hostname = location.hostname === 'localhost' ? 'player2.localhost' : 'localhost';
  return address.href;
}

function offerLink(sheet: NativeDialog, url: string) {
  const link = sheet.add('input', { readOnly: true, value: url, ariaLabel: 'Link' });
  const copy = sheet.add('button', { textContent: 'Copy', className: 'main', autofocus: true });
  copy.addEventListener('click', async () => {
    link.select();
    try {
      await navigator.clipboard.writeText(url);
      sheet.el.close('clipboard');
    } catch {
      copy.textContent = 'Copy the selected link by hand';
    }
  });
  // The slash matters: without it, a page on port 300 would also match a link to port 3000.
  if (!IS_LOCAL || !url.startsWith(`${location.origin}/`)) return;
  sheet
    .addAnswer('Open as the second reader', 'browser')
    .addEventListener('click', () => window.open(onOtherPhone(url), '_blank', 'noopener'));
}

/** The share sheet: it shows what is shared, and copies, opens or saves it. */
export async function share(shared: ShareContent): Promise<ShareResult> {
  // Not awaited, so the sheet opens without waiting for the outbox.
  void sendToOutbox({ kind: 'share', ...shared });
  // Without a url the text takes its place, in the link field too. Of several files only the first
  // is used.
  const { url = shared.text, files: [file] = [] } = shared;
  // The stored content counts only for exactly the link made last; with another one, the heading
  // falls back to the given title or "Share".
  const content = lastLink && lastLink.url === url ? lastLink.content : undefined;
  const picture = file ?? content?.contentImageUrl;
  const sheet = new NativeDialog('Share');
  if (picture) sheet.add('img', { src: picture, alt: '' });
  sheet.add('h2', { textContent: shared.title ?? content?.title ?? 'Share' });
  sheet.add('p', { textContent: content?.contentDescription ?? '' });
  if (url) offerLink(sheet, url);
  if (file) {
    const download = Object.assign(document.createElement('a'), {
      href: file,
      download: lastFile?.name ?? '',
    });
    sheet.addAnswer('Download', 'files', 'main').addEventListener('click', () => download.click());
  }
  sheet.addAnswer('Cancel');
  const app = await sheet.show();
  return app ? { app, completed: true } : { completed: false };
}

/** The SMS composer. Nothing is sent without the reader. */
export async function composeMessage(numbers: string[], text: string) {
  const sheet = new NativeDialog('New message');
  sheet.add('h2', { textContent: `To: ${numbers.join(', ')}` });
  sheet.add('p', { textContent: text });
  sheet.addAnswer('Send', 'send', 'main');
  sheet.addAnswer('Cancel');
  // This stands before the outbox call, so a cancelled message never gets there.
  if (!(await sheet.show())) throw new Error('The message was cancelled.');
  await sendToOutbox({ kind: 'sms', numbers, text });
}
