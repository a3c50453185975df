/** Asks one of the local services that stand behind the simulated phone: a POST when there is a body. */
export async function askService<Answer>(path: string, body?: object, signal?: AbortSignal): Promise<Answer> {
  const post = body && {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  };
  const response = await fetch(path, { ...post, signal });
  if (!response.ok) throw new Error(`${path} answered ${response.status}.`);
  return response.json();
}
