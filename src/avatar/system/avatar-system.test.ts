/*
 * Checks how a look becomes a stack of pictures, using a small configuration and handwritten
 * manifests, so nothing is fetched or drawn. The table feeds records to getComposition and
 * compares the paths that come back, the lowest first; the later tests turn to placement,
 * refusals, custom pictures and addresses. The cases share one AvatarSystem, while getComposition
 * writes into the record it is given, so each case brings a record of its own.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { AvatarConfig } from '../../../contracts/avatar-config';
import type { CharacterProperties } from '../../../contracts/story-content';
import { AvatarSystem } from './avatar-system';

/**
 * outfitstyle has a default but isn't configurable, so defaultsOf skips it and a plain look wears
 * no outfit. The male hairstyle is empty and is skipped too, and the layer without a src yields no
 * path at all.
 */
const config: AvatarConfig = {
  url: 'https://assets.example/prod/',
  size: [843, 1200],
  types: ['female', 'male'],
  layers: [
    { name: 'hair.back', src: 'hair/{hairstyle}_back.png' },
    { name: 'top', src: 'top/{topinnerstyle}.png', rect: { female: [1, 2, 3, 4] } },
    { name: 'outfit', src: 'outfit/{outfitstyle}.png', obscures: ['hair.back'] },
    { name: 'head', src: 'head/{skincolorapprox}.png', rect: [5, 6, 7, 8, 9] },
    { name: 'mouth', src: 'mouth/{mouthstate}.png', blend: 'multiply' },
    { name: 'facialhairupper', src: 'beard/{facialhairupperstyle}_{facialhaircolor}.png' },
    { name: 'never' },
  ],
  properties: {
    hairstyle: { isConfigurable: true, defaultValue: { female: ['bob_black', 'bob_red'], male: '' } },
    skincolor: { isConfigurable: true, defaultValue: 'light1' },
    topinnerstyle: { isConfigurable: true, defaultValue: 'tshirt' },
    outfitstyle: { defaultValue: 'suit' },
    facialhaircolor: { compute: 'facialhaircolor' },
    skincolorapprox: { compute: 'skincolorapprox' },
  },
  overrides: {
    expression: {
      defaultValue: 'neutral',
      values: { neutral: { mouthstate: 'calm' }, smile: { mouthstate: 'smile' } },
    },
  },
};

const files = (names: string) => Object.fromEntries(names.split(' ').map(name => [`${name}.png`, {}]));
/**
 * head/lighter.png stands in both manifests and head/tan.png only in the host's, which is what the
 * address test tells apart.
 */
const assets = {
  config,
  assetManifest: {
    hair: files('bob_black_back afro_pink_back'),
    top: files('tshirt'),
    outfit: files('suit'),
    head: files('lighter tan darker'),
    mouth: files('calm smile'),
    beard: files('thin_all goatee_black'),
  },
  localAssetManifest: { head: files('lighter') },
  localAssetURL: '/assets/img/',
};
const system = new AvatarSystem(assets);

let warn: ReturnType<typeof vi.spyOn>;
beforeEach(() => {
  warn = vi.spyOn(console, 'warn').mockReturnValue();
});

test.each<[string, CharacterProperties, string]>([
  [
    'what is left out takes the default of its type',
    { type: 'female' },
    'hair/bob_black_back top/tshirt head/lighter mouth/calm',
  ],
  ['an empty default is none', { type: 'male' }, 'top/tshirt head/lighter mouth/calm'],
  ['null is none', { type: 'female', hairstyle: null, topinnerstyle: null }, 'head/lighter mouth/calm'],
  [
    'an outfit replaces the top and hides what it names',
    { type: 'female', outfitstyle: 'suit' },
    'outfit/suit head/lighter mouth/calm',
  ],
  [
    'an outfit without a picture hides nothing',
    { type: 'female', outfitstyle: 'removed' },
    'hair/bob_black_back top/tshirt head/lighter mouth/calm',
  ],
  [
    'an expression wins over what the record says',
    { type: 'male', expression: 'smile', mouthstate: 'calm' },
    'top/tshirt head/lighter mouth/smile',
  ],
  [
    'colours follow from the rest',
    { type: 'male', skincolor: 'dark2', hairstyle: 'bob_black', facialhairupperstyle: 'goatee' },
    'hair/bob_black_back top/tshirt head/darker mouth/calm beard/goatee_black',
  ],
  [
    'a thin moustache has one drawing for all colours',
    { type: 'male', facialhairupperstyle: 'thin', facialhaircolor: 'red' },
    'top/tshirt head/lighter mouth/calm beard/thin_all',
  ],
])('%s', (_, look, shown) => {
  // The order counts. Layers are walked from the top down, so the outfit has named hair.back as
  // hidden before that layer's turn comes, while an outfit that no manifest holds is skipped
  // before it can hide anything.
  expect(system.getComposition(look).map(({ src }) => src.replace('.png', ''))).toEqual(shown.split(' '));
});

test('layers carry their place for the type, and the record holds what was decided', () => {
  const look: CharacterProperties = { type: 'female', outfitstyle: 'suit' };
  // The outfit gives no rect and so fills the whole size; of the head's five numbers the first
  // four count.
  expect(system.getComposition(look)).toMatchObject([
    { name: 'outfit', blend: 'source-over', rect: [0, 0, 843, 1200] },
    { name: 'head', rect: [5, 6, 7, 8] },
    { name: 'mouth', blend: 'multiply' },
  ]);
  // getComposition writes into the record it gets: topinnerstyle becomes null because an outfit is
  // worn, and skincolorapprox follows from the default light1.
  expect(look).toMatchObject({ topinnerstyle: null, skincolorapprox: 'lighter', expression: 'neutral' });
});

test('an unknown expression is reported, an unknown type refused', () => {
  // With no values for odd nothing is overridden, so the record's own calm gives the mouth; top
  // and head come from the defaults, which makes three.
  expect(system.getComposition({ type: 'male', expression: 'odd', mouthstate: 'calm' })).toHaveLength(3);
  expect(warn.mock.calls.flat().join()).toContain('Undefined override value: expression = odd');
  expect(() => system.getComposition({ type: 'cat' })).toThrow(
    'Bad avatar type. Got "cat", expected one of: "female", "male".',
  );
});

test('a custom picture is one layer, chosen by the expression', () => {
  const look = {
    type: 'custom',
    image: 'assets/img/me.png',
    expressions: { smile: { imageURL: 'data:image/png;base64,AA' } },
  };
  // Without an expression, or with one that expressions lacks, the picture falls back to image,
  // from which assets/img/ is cut.
  const picture = (expression?: string) => system.getComposition({ ...look, expression })[0]!.src;
  expect([picture(), picture('smile'), picture('rage')]).toEqual([
    'me.png',
    'data:image/png;base64,AA',
    'me.png',
  ]);
});

test('pictures that ship with the app come from there, others from the host', () => {
  expect(
    ['head/lighter.png', 'head/tan.png', 'data:image/png;base64,AA'].map(src => system.getImageURL(src)),
  ).toEqual([
    '/assets/img/head/lighter.png',
    'https://assets.example/prod/head/tan.png',
    'data:image/png;base64,AA',
  ]);
});

test.each([
  ['a relative address', { url: 'prod/' }],
  ['no types', { types: undefined }],
  ['no layers', { layers: undefined }],
  ['no size', { size: undefined }],
])('%s makes no avatar system', (_, fault) => {
  // The fault is laid over the good configuration, so an undefined value replaces a good one. A
  // relative address fails at new URL, which has no base to go by.
  expect(() => new AvatarSystem({ ...assets, config: { ...config, ...fault } as AvatarConfig })).toThrow();
});
