/*
 * Works out which pictures make up an avatar and in which order they lie. Every picture is first
 * indexed by its path. A look is then completed with defaults, overrides and derived colours, and
 * the wardrobe's layers turn its values into paths, of which those without a picture drop out. A
 * portrait joins the drawings of the layers that remain.
 */
import { type Picture, pictures } from './catalogue';
import { type HeadShape, onFace } from './head';
import { avatarConfig } from './wardrobe';

/**
 * Undefined means not chosen and is filled with a default; null means deliberately nothing and
 * stays.
 */
export type Look = Record<string, string | null | undefined>;

export interface Shown {
  name: string;
  path: string;
  blend: string;
  rect: number[];
}

export const drawings = new Map<string, Picture>([...pictures()].map(picture => [picture.path, picture]));

const BROWS: Record<string, string> = {
  lightblonde: 'lightbrown',
  lightbrown: 'darkbrown',
  orange: 'darkbrown',
  darkblonde: 'darkblonde',
  darkbrown: 'darkbrown',
  taupe: 'taupe',
};

/**
 * A skin that is not listed counts as darker, and so does a missing one.
 */
const FAMILIES: Record<string, string> = { light1: 'lighter', light2: 'lighter', tan1: 'tan', tan2: 'tan' };

function complete(look: Look): Look {
  const full: Look = { ...look };
  const type = look.type ?? 'female';
  const properties = avatarConfig.properties as Record<
    string,
    { defaultValue?: string | Record<string, string | null> }
  >;
  for (const [name, { defaultValue }] of Object.entries(properties)) {
    if (full[name] === undefined && defaultValue)
      full[name] = typeof defaultValue === 'string' ? defaultValue : defaultValue[type];
  }
  for (const [name, { defaultValue, values }] of Object.entries(avatarConfig.overrides)) {
    // Overrides win even over values given in the look, and a later one already sees what an
    // earlier one has set.
    const chosen = (values as Record<string, Look>)[full[name] ?? defaultValue];
    if (chosen) Object.assign(full, chosen);
  }
  // The tint is the part behind the first underscore of the hairstyle, so the style's own name
  // must not contain one. It beats a hair colour given separately.
  const tint = full.hairstyle?.split('_')[1];
  full.haircolor = tint ?? full.haircolor;
  full.skincolorapprox = FAMILIES[full.skincolor ?? ''] ?? 'darker';
  full.eyebrowcolor ||= BROWS[tint ?? ''] ?? 'black';
  full.facialhaircolor ||= full.haircolor;
  if (full.outfitstyle) full.topinnerstyle = null;
  return full;
}

/** The pictures that show for a look, the lowest first, by the rules that the app follows. */
export function compose(look: Look): Shown[] {
  if (look.type === 'custom') {
    return [
      {
        name: 'body.torso',
        path: (look.image ?? '').replace('assets/img/', '').replace('.webp', ''),
        blend: 'source-over',
        rect: [0, 0, 843, 1200],
      },
    ];
  }
  const full = complete(look);
  const hidden = new Set<string>();
  const shown: Shown[] = [];
  // Goes from the top layer down, so that a layer can hide those beneath it before their turn
  // comes. Adding each at the front restores the order from the lowest up.
  for (const { name, src, rect, ...more } of [...avatarConfig.layers].reverse()) {
    let missing = false;
    const path = src.replace('.webp', '').replace(/\{(\w+)\}/g, (_, key: string) => {
      missing ||= !full[key];
      return full[key] ?? '';
    });
    // Leaving before the next line matters: a layer that does not show must not hide others.
    if (missing || hidden.has(name) || !drawings.has(path)) continue;
    for (const other of more.obscures ?? []) hidden.add(other);
    shown.unshift({ name, path, blend: more.blend ?? 'source-over', rect });
  }
  return shown;
}

/** The whole look as one drawing, in full light, for icons. */
export function portrait(look: Look): string {
  const shape = (look.headshape ?? 'oval') as HeadShape;
  return compose(look)
    .filter(({ name }) => name !== 'dusk')
    .map(({ path, blend }) => {
      const drawing = drawings.get(path)!.draw();
      // Joined markup has no blend for each layer, so what should stay on the head goes through
      // onFace with the head's shape instead.
      return blend === 'source-atop' ? onFace(shape, look.type === 'male', drawing) : drawing;
    })
    .join('');
}
