/*
 * Checks how a model derives the worn look from chosen properties, when it reports changes and
 * what a reset leaves alone. The catalogue is static, so it is built once, before the tests, from
 * a small made-up configuration that they share.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { AvatarSystem } from '../system/avatar-system';
import { AvatarModel } from './avatar-model';

beforeAll(() => {
  // A look holds only properties that the catalogue names, so these get empty entries.
  // "expression" is left out: it acts through its override alone.
  const names =
    'type hairstyle haircolor skincolor skincolorapprox eyebrowcolor eyebrowstate facialhairlowerstyle facialhaircolor lipcolor';
  AvatarModel.build(
    new AvatarSystem({
      config: {
        url: 'https://assets.example',
        size: [843, 1200],
        types: ['female', 'male', 'girl'],
        layers: [],
        properties: {
          ...Object.fromEntries(names.split(' ').map(name => [name, {}])),
          lipcolor: { isConfigurable: true, isCustomizable: true, defaultValue: 'rose' },
        },
        overrides: { expression: { values: { rage: { eyebrowstate: 'angry' } } } },
      },
      assetManifest: {},
      localAssetManifest: {},
      localAssetURL: '',
    }),
  );
});

// The pairs cover colours taken from the hairstyle, a chosen eyebrow colour that wins over the
// derived one, and skin shades reduced to an approximate one, as "tan2" to "tan". In the last pair
// the default type, female, selects "tan1".
test.each([
  [{ hairstyle: 'bob_black' }, { haircolor: 'black', eyebrowcolor: 'black' }],
  [{ hairstyle: 'bob_lightblonde' }, { haircolor: 'lightblonde', eyebrowcolor: 'lightbrown' }],
  [{ hairstyle: 'bob_pink' }, { eyebrowcolor: 'black' }],
  [{ hairstyle: 'bob_pink', eyebrowcolor: 'taupe' }, { eyebrowcolor: 'taupe' }],
  [
    { skincolor: 'tan2', expression: 'rage' },
    { skincolorapprox: 'tan', eyebrowstate: 'angry_tan' },
  ],
  [
    { type: 'girl', expression: 'rage' },
    { skincolorapprox: 'darker', eyebrowstate: 'angry' },
  ],
  [{ hairstyle: 'crop_red', facialhairlowerstyle: 'goatee' }, { facialhaircolor: 'red' }],
  [{ hairstyle: 'crop_red' }, { facialhaircolor: undefined }],
  [{ skincolor: { female: 'tan1', male: 'dark1' } }, { skincolorapprox: 'tan' }],
])('%j is worn as %j', (chosen, worn) => {
  expect(new AvatarModel(chosen).properties()).toMatchObject(worn);
});

test('a model tells of changes, and a reset brings the defaults back', () => {
  const model = new AvatarModel({ skincolor: 'tan1' });
  const changed = vi.fn();
  model.addEventListener('change', changed);
  model.set('lipcolor', 'plum');
  model.set({ lipcolor: 'plum' });
  // The second call sets the value that is already there, so no event follows.
  expect(changed).toHaveBeenCalledTimes(1);
  model.reset();
  // The skin colour has no default here, so the reset keeps it.
  expect(model.toJSON()).toEqual({ type: 'female', lipcolor: 'rose', skincolor: 'tan1' });
  expect(Object.keys(AvatarModel.customizableProperties)).toEqual(['lipcolor']);
});

test('a value for each type stays in the record, and the model keeps its own', () => {
  const model = new AvatarModel({ lipcolor: { female: 'coral', male: 'natural' } });
  expect(model.properties().lipcolor).toEqual({ female: 'coral', male: 'natural' });
  // Holds because properties() ran first: it copies the record, then replaces the model's own
  // value by the one for its type. Before that call, get() would return the whole object.
  expect(model.get('lipcolor')).toBe('coral');
});
