import { z } from 'zod';
import type { EngineClientConfig } from '../../contracts/engine/accounts';
import type { ConfigurationApi } from '../../contracts/game-server/configuration';
import { knownDevice } from '../accounts';
import { identityOf } from '../game-server/players';
import { checked } from '../plumbing/checks';
import type { Call, Handlers } from '../plumbing/framework';
import { table } from '../plumbing/state';
import { clientConfiguration } from './client-configuration';
import { flagSources } from './flags';
import { hashtagSteps } from './hashtag-steps';

/** What a developer has changed, by name; it holds until it is taken back. */
const changed = { sections: table<unknown>('changed-sections'), flags: table<unknown>('changed-flags') };

/** The game server's part. It answers players whom it doesn't know yet, too. */
export const remoteConfiguration = {
  '/getClientConfigData': call => {
    const { address, state } = call;
    // Everybody's errors are tracked here, but nobody learns of the other accounts.
    const device = knownDevice(state, identityOf(call).secret);
    const usual = Object.entries(clientConfiguration(address, device ? [device.accountId] : []));
    return [...usual, ...changed.sections(state).entries()].map(([k, v]) => ({ k, v }));
  },
  '/getHashtags': () => ({ groups: hashtagSteps }),
} satisfies Handlers<ConfigurationApi>;

/** The story engine's part. A changed flag is a constant, which goes before all else. */
export const flagConfiguration = {
  'GET /v1/getClientConfig': ({ address, state }: Call): EngineClientConfig => {
    const { constants, ...sources } = flagSources(address);
    return { ...sources, constants: { ...constants, ...Object.fromEntries(changed.flags(state).entries()) } };
  },
};

function change(kind: 'sections' | 'flags') {
  return checked({ value: z.unknown().optional() }, ({ body, params, state }) => {
    const changes = changed[kind](state);
    if (body.value === undefined) changes.delete(params.name ?? '');
    else changes.set(params.name ?? '', body.value);
    return {};
  });
}

/** For developers: another value for a section or a flag; without a value the usual one returns. */
export const changes = {
  'PUT /sections/:name': change('sections'),
  'PUT /flags/:name': change('flags'),
};
