import type { CharacterProperties } from '../../../contracts/story-content';
import { getAvatarSystem } from '../../../src/avatar/system/load-avatar-system';
import { getRandomInt } from '../../../src/core/data/random';

const RARE = /complexion|glasses|earring|headwear|scarf|necklace|topouter|outfit/;
const BEARD = /facialhair|stubble/;

const pick = <Item>(items: readonly Item[]) => items[getRandomInt(0, items.length)]!;
const chance = (share: number) => Math.random() < share;

/** Somebody new, dressed as people are. */
export function randomLook(): CharacterProperties {
  const { types, properties, overrides } = getAvatarSystem();
  const type = pick(types);
  const look: CharacterProperties = { type };
  for (const { name, values, isCustomizable } of properties.values()) {
    const share = BEARD.test(name) ? (type === 'male' ? 0.3 : 0) : RARE.test(name) ? 0.3 : 1;
    if (isCustomizable && chance(share)) look[name] = pick([...values[type]!.keys()]);
  }
  return { ...look, expression: pick(Object.keys(overrides.get('expression')!.values)) };
}
