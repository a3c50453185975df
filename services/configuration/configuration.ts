import type { EngineClientConfig } from '../../contracts/engine/accounts';
import type { ConfigurationApi } from '../../contracts/game-server/configuration';
import { accountsOf } from '../accounts';
import type { Call, Handlers } from '../plumbing/framework';
import type { State } from '../plumbing/state';
import { clientConfiguration } from './client-configuration';
import { flagSources } from './flags';
import { hashtagSteps } from './hashtag-steps';

/** What a developer has changed, by name; it holds until it is taken back. */
const changesOf = (state: State, kind: 'sections' | 'flags') => state.collection<unknown>(`changed-${kind}`);

/** The game server's part. It answers players whom it doesn't know yet, too. */
export const remoteConfiguration: Handlers<ConfigurationApi> = {
  '/getClientConfigData': ({ address, state }) => {
    const usual = Object.entries(clientConfiguration(address, [...accountsOf(state).keys()]));
    return [...usual, ...changesOf(state, 'sections')].map(([k, v]) => ({ k, v }));
  },
  '/getHashtags': () => ({ groups: hashtagSteps }),
};

/** The story engine's part. A changed flag is a constant, which goes before all else. */
export const flagConfiguration = {
  'GET /v1/getClientConfig': ({ address, state }: Call): EngineClientConfig => {
    const { constants, ...sources } = flagSources(address);
    return { ...sources, constants: { ...constants, ...Object.fromEntries(changesOf(state, 'flags')) } };
  },
};

function change(kind: 'sections' | 'flags') {
  return ({ body, params, state }: Call<{ value?: unknown }>) => {
    const changes = changesOf(state, kind);
    if (body.value === undefined) changes.delete(params.name ?? '');
    else changes.set(params.name ?? '', body.value);
    return {};
  };
}

/** For developers: another value for a section or a flag; without a value the usual one returns. */
export const changes = {
  'PUT /sections/:name': change('sections'),
  'PUT /flags/:name': change('flags'),
};
