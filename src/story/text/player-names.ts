/** Writers tell a player's name from a man's and a woman's; the player has one for all. */
const PLACEHOLDERS = /<PLAYER_?NAME(?:_?(?:FE)?MALE)?>/gi;

/** In any letter case and everywhere in the text. A name may hold what a replacement pattern would read as an order. */
export const insertPlayerName = (text: string, name: string) => text.replace(PLACEHOLDERS, () => name);

export const namesThePlayer = (text: string) => text.search(PLACEHOLDERS) >= 0;
