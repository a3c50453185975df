/*
 * Puts together a random look from the values the avatar system offers for a random type. All
 * chance comes from the function passed in, so a repeatable one gives repeatable looks.
 */
import type { CharacterProperties } from '../../../contracts/story-content';
import { getAvatarSystem } from '../../../src/avatar/system/load-avatar-system';

const RARE = /complexion|glasses|earring|headwear|scarf|necklace|topouter|outfit/;
const BEARD = /facialhair|stubble/;

/** Somebody new, dressed as people are. */
export function randomLook(random = Math.random): CharacterProperties {
  const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)]!;
  const { types, properties, overrides } = getAvatarSystem();
  const type = pick(types);
  const look: CharacterProperties = { type };
  for (const { name, values, isCustomizable } of properties.values()) {
    // Beards are tested first: 0.3 for male, 0 for others. Rare items get 0.3, and the rest 1,
    // which a number below 1 always passes.
    const share = BEARD.test(name) ? (type === 'male' ? 0.3 : 0) : RARE.test(name) ? 0.3 : 1;
    if (isCustomizable && random() < share) look[name] = pick([...values[type]!.keys()]);
  }
  return { ...look, expression: pick(Object.keys(overrides.get('expression')!.values)) };
}
