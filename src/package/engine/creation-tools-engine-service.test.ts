/*
 * Runs the creation tools client on a real engine service whose network is a scripted wire, and
 * judges it by the requests that reach the wire. The first scripted answer serves the sign-in, so
 * the counts set that request apart. Covered are the number of tries without a connection, a
 * refused sign-in and the branch cache.
 */
import { expect, it } from 'vitest';
import { EngineService } from '../../net/engine-service';
import { fakeWire } from '../../net/testing/fake-wire';
import { type CreationToolsEngineOptions, CreationToolsEngineService } from './creation-tools-engine-service';

const SIGNED_IN = { body: { success: true, token: 't', user: { id: 7 } } };

/**
 * Nothing is stored between runs, so each client has to sign in before its first request.
 */
function start(wire: ReturnType<typeof fakeWire>, options?: CreationToolsEngineOptions) {
  const engine = new EngineService({
    http: wire.client(),
    engineApiUrl: '',
    player: () => ({ id: 'p1', serverId: 's1', apiEnvironment: 'local' }),
    onAccountId() {},
    store: { get: () => null, set() {} },
    isPhone: false,
  });
  return new CreationToolsEngineService(engine, options);
}

// Reads and updates are tried three times, creations once. The first row also shows the spaces of
// a document name encoded in the path.
it.each<[string, number, (client: CreationToolsEngineService) => Promise<unknown>]>([
  ['GET /v1/documents/Independent%20Writer%20Agreement', 3, client => client.loadWriterAgreement()],
  ['PATCH /v1/stories/1/branches/2', 3, client => client.updateBranch(1, 2, { title: 'a' })],
  ['POST /v1/stories/1/branches/', 1, client => client.createBranch(1, {})],
  ['POST /v1/books', 1, client => client.cloneBook('template')],
])('without a connection %s is sent %i times', async (request, times, operation) => {
  const wire = fakeWire(SIGNED_IN, 'no connection');
  await expect(operation(start(wire))).rejects.toMatchObject({ status: 0 });
  // The sign-in is the first request and is cut off before comparing.
  expect(wire.requests.slice(1).map(({ method, url }) => `${method} ${url}`)).toEqual(
    Array(times).fill(request),
  );
});

it('fails when the sign-in is refused', async () => {
  const client = start(fakeWire({ body: { success: false } }));
  await expect(client.loadAllBooks()).rejects.toThrow(
    'cannot make authenticated engine get without a token set',
  );
  // The same failure that rejects loadAllBooks is caught inside this method and comes out as null.
  expect(await client.findInternalEpisodeUuidByPublicUuid('e')).toBeNull();
});

it.each([
  [false, 1],
  [true, 2],
])(
  'with the cache disabled: %s, a branch read twice is asked for %i times',
  async (isBranchDetailsCacheDisabled, times) => {
    const wire = fakeWire(SIGNED_IN, { body: { branch: { id: 2 } } });
    const client = start(wire, { isBranchDetailsCacheDisabled });
    await client.loadPreviewBranchData('e', 2);
    expect(await client.loadPreviewBranchData('e', 2)).toEqual({ id: 2 });
    // One request is the sign-in. With the cache on, the second read adds none, which makes two in
    // all; with it off there are three.
    expect(wire.requests).toHaveLength(1 + times);
  },
);
