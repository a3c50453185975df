import type { RunningServices } from '../plumbing/start';

export interface WireAnswer {
  status: number;
  // biome-ignore lint/suspicious/noExplicitAny: tests look into answers of every shape.
  body: any;
  headers: Headers;
}

/**
 * A signed-in player who talks to the stand-in without the app. Paths are whole and are POSTed unless a method
 * stands in front. An object is sent with the player's credentials added; a string is sent as it is.
 */
export async function wirePlayer({ address }: Pick<RunningServices, 'address'>, playerId: string) {
  const serverId = `secret of ${playerId}`;
  let authorization = '';
  let cookie = '';

  async function ask(key: string, body: object | string = {}, headers = {}): Promise<WireAnswer> {
    const [method, path] = key.includes(' ') ? key.split(' ') : ['POST', key];
    const sent = typeof body === 'string' ? body : JSON.stringify({ playerId, serverId, ...body });
    const response = await fetch(address + path, {
      method,
      headers: { 'content-type': 'application/json', authorization, cookie, ...headers },
      body: method === 'GET' ? undefined : sent,
    });
    cookie = response.headers.get('set-cookie') ?? cookie;
    const isJson = response.headers.get('content-type')?.includes('json');
    return {
      status: response.status,
      body: await (isJson ? response.json() : response.text()),
      headers: response.headers,
    };
  }

  const { token, user } = (await ask('/engine/v1/login', { deviceSecret: serverId })).body;
  authorization = token;
  await ask('PUT /game/v2/authenticate');

  /** Signs in with a mailed code. */
  async function proveAddress({ rehearsal }: Pick<RunningServices, 'rehearsal'>, email: string) {
    await ask('/engine/v1/registerEmail', { email });
    const answer = await ask('/engine/v1/users/resetDone', {
      login: email,
      token: rehearsal.outbox.at(-1)?.code,
    });
    authorization = answer.body.token;
    return answer;
  }

  return {
    playerId,
    serverId,
    accountId: user.uuid as string,
    authorId: user.id as number,
    ask,
    proveAddress,
  };
}

export type WirePlayer = Awaited<ReturnType<typeof wirePlayer>>;
