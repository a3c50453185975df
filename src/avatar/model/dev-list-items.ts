/*
 * Prints the avatar items for female and male characters to the console as one text, with cells
 * divided by "|". Rows are collected for each type and property in turn, then joined in a single
 * call.
 */
import { UNAVAILABLE } from '../../config/enumerations';
import { getAvatarSystem } from '../system/load-avatar-system';

/**
 * The order here is the order of the printout. Each key must be a property of the avatar system,
 * since the lookup below relies on finding it.
 */
const LABELS = {
  skincolor: 'Skin',
  hairstyle: 'Hair',
  headwearstyle: 'Headwear',
  glassesstyle: 'Accessories',
  headshape: 'Head Shape',
  eyebrowshape: 'Eyebrow Shape',
  eyestyle: 'Eyes',
  facialcomplexion: 'Complexion',
  noseshape: 'Nose',
  lipcolor: 'Lips',
  scarfstyle: 'Scarves',
  necklacestyle: 'Necklaces',
  topinnerstyle: 'Tops',
  bottomstyle: 'Bottoms',
  outfitstyle: 'Outfits',
  topouterstyle: 'Coats',
  underwearstyle: 'Underwear',
  swimwearstyle: 'Swimear',
  stubblestyle: 'Stubble',
  facialhairupperstyle: 'Facial Hair Upper',
  facialhairlowerstyle: 'Facial Hair lower',
  bodyhairstyle: 'Body Hair',
};

/** Prints the closet as a table, for developers: id, label and price of every item. */
export function devListItems() {
  const { properties } = getAvatarSystem();
  const rows: (string | number)[][] = [];
  for (const type of ['female', 'male']) {
    for (const [name, label] of Object.entries(LABELS)) {
      const items = [...(properties.get(name)!.values[type]?.values() ?? [])];
      // A property without items for this type gets no heading either.
      if (items.length === 0) continue;
      rows.push([`[${type.toUpperCase()}] `, label]);
      for (const { id, label, availability, price } of items)
        rows.push([id, label, availability === UNAVAILABLE ? 'Unavailable' : price]);
      // An empty row prints as a blank line: one after each property, three more after each type.
      rows.push([]);
    }
    rows.push([], [], []);
  }
  // A row of "bob", "Bob" and 5 becomes the line "bob|Bob|5".
  console.log(`csv = ${rows.map(row => `${row.join('|')}\n`).join('')}`);
}
