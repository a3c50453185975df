import { randomUUID } from 'node:crypto';
import type { PhoneStoreApi, PhoneStoreOrder } from '../../contracts/phone-store';
import { checked, text } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import { table } from '../plumbing/state';
import { PACKS, packOf } from './packs';

/** By purchase token. */
export const ordersOf = table<PhoneStoreOrder>('phone-store-orders');

/** The store of the simulated phone: it prices the packs and records each order that it gives a receipt for. */
export const phoneStore = {
  'GET /products': () =>
    PACKS.map(({ storeId, title, price }) => ({ id: storeId, title, price: `$${price}`, currency: 'USD' })),

  '/orders': checked({ productId: text() }, ({ state, body: { productId } }) => {
    if (!packOf(productId)) throw new Refusal(404, { message: 'There is no such product' });
    const order = { orderId: `order-${state.nextId('order')}`, productId, purchaseToken: randomUUID() };
    ordersOf(state).set(order.purchaseToken, order);
    return order;
  }),
} satisfies Handlers<PhoneStoreApi>;
