/** The heart packs, as the phone's store and the game server both know them. Prices are US dollars. */
export const PACKS = [
  { name: 'hearts1', title: 'A few hearts', amount: 50, price: 0.99 },
  { name: 'hearts2', title: 'A handful of hearts', amount: 160, price: 2.99 },
  { name: 'hearts3', title: 'A heap of hearts', amount: 280, price: 4.99 },
  { name: 'hearts4', title: 'A bowl of hearts', amount: 600, price: 9.99, multiplier: 1.2 },
  { name: 'hearts7', title: 'A basket of hearts', amount: 1400, price: 19.99, multiplier: 1.4 },
  { name: 'hearts8', title: 'A chest of hearts', amount: 4000, price: 49.99, multiplier: 1.6 },
].map(pack => ({ ...pack, storeId: `app.norvan.${pack.name}` }));

export const packOf = (id: string | undefined) => PACKS.find(({ storeId }) => storeId === id);
