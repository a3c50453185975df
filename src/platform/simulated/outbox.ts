import { IS_LOCAL } from '../../config/environments';

/** Whatever a phone would send goes to the stand-in's outbox. */
export async function sendToOutbox(item: Record<string, unknown>) {
  if (IS_LOCAL) await postJson('/dev/outbox', item).catch(() => undefined);
}

/** Asks one of the local services that stand behind the simulated phone. */
export async function postJson<Answer>(path: string, body: object): Promise<Answer> {
  const response = await fetch(path, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });
  if (!response.ok) throw new Error(`${path} answered ${response.status}.`);
  return response.json();
}
