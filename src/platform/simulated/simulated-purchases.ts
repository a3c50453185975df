/*
 * Plays a phone's store over the local store service. An order goes from payment to an approved
 * event, then through the app's validator to a verified one, and stays in native storage until the
 * app calls `finish`. Products must be registered and handlers attached before `initialize`, which
 * loads prices and approves again what an earlier run left unfinished.
 */
import type { PhoneStoreOrder, PhoneStoreProduct } from '../../../contracts/phone-store';
import type { NativeStorage } from '../platform';
import {
  type PhoneOffer,
  type PhoneProduct,
  type PhoneReceipt,
  PURCHASE_ERROR,
  type PurchaseEvents,
  type PurchaseHandler,
  type PurchasesPort,
} from '../ports/purchases-port';
import { askService } from './ask-service';

const UNFINISHED = 'phone.unfinishedPurchases';
const ALREADY_OWNED = 7;

/** A phone's store that takes no money. Like a real one, it keeps a purchase until the app finishes it. */
export class SimulatedPurchases implements PurchasesPort {
  validator: PurchasesPort['validator'];
  minTimeBetweenUpdates = 0;
  private registered: string[] = [];
  private products: PhoneStoreProduct[] = [];
  private pricedAt = 0;
  /**
   * Undefined until `initialize` has read the storage.
   */
  private unfinished: PhoneStoreOrder[] | undefined;
  private readonly verified = new Map<string, PhoneReceipt>();
  private readonly handlers: { [Name in keyof PurchaseEvents]: Set<PurchaseHandler<Name>> } = {
    updated: new Set(),
    approved: new Set(),
    verified: new Set(),
    error: new Set(),
  };

  constructor(private readonly storage: NativeStorage) {}

  get verifiedReceipts() {
    return [...this.verified.values()];
  }

  register(products: { id: string }[]) {
    this.registered = products.map(({ id }) => id);
  }

  on<Name extends keyof PurchaseEvents>(event: Name, handler: PurchaseHandler<Name>) {
    this.handlers[event].add(handler);
  }

  off<Name extends keyof PurchaseEvents>(event: Name, handler: PurchaseHandler<Name>) {
    this.handlers[event].delete(handler);
  }

  async initialize() {
    this.unfinished ??= JSON.parse((await this.storage.get(UNFINISHED)) ?? '[]') as PhoneStoreOrder[];
    await this.price();
    // `finish` may be called during this loop: `keep` puts a new array in place and leaves the one
    // being walked unchanged.
    for (const order of this.unfinished) if (this.registered.includes(order.productId)) this.approve(order);
  }

  async update() {
    // With the initial 0 each call asks for prices. With 60000, a call 20 seconds after the last
    // pricing does nothing.
    if (Date.now() - this.pricedAt >= this.minTimeBetweenUpdates) await this.price();
  }

  get(id: string): PhoneProduct | undefined {
    const product = this.products.find(product => product.id === id);
    return product && { id, offers: [{ productId: id, pricingPhases: [product] }] };
  }

  async order({ productId }: PhoneOffer) {
    // A product can't be bought again while an order for it is unfinished.
    if (this.unfinished?.some(order => order.productId === productId)) {
      return this.fail(ALREADY_OWNED, 'The item is already owned.');
    }
    try {
      const { askForPayment } = await import('./simulated-payment-sheet');
      // A product that was never loaded makes this throw, and the order ends as a purchase error.
      const isPaid = await askForPayment(this.products.find(({ id }) => id === productId)!);
      // A cancelled payment is only returned; no error event goes out.
      if (!isPaid) return { code: PURCHASE_ERROR.PAYMENT_CANCELLED };
      const order = await askService<PhoneStoreOrder>('/phone-store/orders', { productId });
      // Stored before it is announced, so that a page closed in between still finds the order at
      // the next start.
      await this.keep([...(this.unfinished ?? []), order]);
      this.approve(order);
      return undefined;
    } catch (error) {
      return this.fail(PURCHASE_ERROR.PURCHASE, String(error));
    }
  }

  private async price() {
    // A failed request keeps the former products, yet still counts as a pricing for `update`.
    this.products = await askService<PhoneStoreProduct[]>('/phone-store/products').catch(() => this.products);
    this.pricedAt = Date.now();
    for (const id of this.registered) {
      const product = this.get(id);
      if (product) this.emit('updated', product);
    }
  }

  private approve(order: PhoneStoreOrder) {
    const { orderId, productId } = order;
    const source = { products: [{ id: productId }], state: 'approved' as const };
    const finish = () => {
      this.verified.delete(orderId);
      void this.keep((this.unfinished ?? []).filter(other => other.orderId !== orderId));
    };
    const receipt = {
      nativeTransactions: [{ id: orderId, type: 'android-playstore', receipt: JSON.stringify(order) }],
      sourceReceipt: { transactions: [source] },
      finish,
    };
    // Without a validator nothing happens. A receipt that is not ok stays unfinished, so the next
    // start approves it again.
    const verify = () =>
      this.validator?.(receipt, ({ ok }) => {
        if (!ok) return;
        this.verified.set(orderId, receipt);
        this.emit('verified', receipt);
      });
    this.emit('approved', { ...source, transactionId: orderId, verify, finish });
  }

  private keep(orders: PhoneStoreOrder[]) {
    this.unfinished = orders;
    return this.storage.set(UNFINISHED, JSON.stringify(orders));
  }

  private fail(code: number, message: string) {
    this.emit('error', { code, message });
    return { code, message };
  }

  private emit<Name extends keyof PurchaseEvents>(event: Name, detail: PurchaseEvents[Name]) {
    for (const handler of this.handlers[event]) handler(detail);
  }
}
