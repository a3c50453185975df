import type { FastifyInstance } from 'fastify';
import type { OutboxItem, Rehearsal } from '../plumbing/rehearsal';
import { escaped, HTML, webPage } from '../plumbing/web-page';

const SHOWN_MAILS = 50;

const mailItem = ({ to, purpose, code, link, time }: OutboxItem) => `<article>
<b>${escaped(to)}</b>, ${escaped(purpose)}, ${new Date(time).toLocaleTimeString('en')}<br><code>${escaped(code)}</code>
${/^https?:/.test(String(link)) ? `<a href="${escaped(link)}" target="_blank">Open in the app</a>` : ''}</article>`;

/** Does what a phone does with a universal link: hands it to the running app, else starts the app with it. */
const HAND_OVER = `<p>You can close this tab and go back to Norvan.</p><script type="module">
const name = 'norvan-universal-links', link = location.href;
history.replaceState(null, '', '/u/');
const start = () => { sessionStorage.setItem(name, link); location.replace('/'); };
if ((await navigator.locks.query()).held.some(lock => lock.name === name)) {
  const channel = new BroadcastChannel(name), patience = setTimeout(start, 5000);
  channel.onmessage = () => { clearTimeout(patience); close(); };
  channel.postMessage(link);
} else start();
</script>`;

/** The mailbox and the account links. Neither is a service, so their codes stay out of the request log. */
export function addMailbox(server: FastifyInstance, rehearsal: Rehearsal) {
  server.get('/dev/mailbox', (_request, reply) => {
    const mails = rehearsal.outbox.filter(({ kind }) => kind === 'mail').slice(-SHOWN_MAILS);
    const list = mails.reverse().map(mailItem).join('') || '<p>Nothing yet.</p>';
    return reply.type(HTML).send(webPage('Mailbox', `<p>What the local servers would have sent.</p>${list}`));
  });
  server.get('/u/*', (_request, reply) =>
    reply.type(HTML).header('referrer-policy', 'no-referrer').send(webPage('Norvan', HAND_OVER)),
  );
}
