/*
 * Carries one purchase at a time from request to answer. A receipt comes from checkPurchaseState,
 * from the test store, or from an order at the phone's store. The first two go straight to verify,
 * while an order returns through the approved and verified events and ends in the same method.
 * There the game server decides, the balance is updated and the waiting purchase is answered.
 * Receipts may also arrive when nothing waits, so the handlers must work without a pending
 * purchase.
 */
import { updateCurrencies } from '../../account/update-currencies';
import { showHeartsBought } from '../../app/purchase/purchase-dialogs';
import { IS_LOCAL } from '../../config/environments';
import { log } from '../../core/log';
import { sleep } from '../../core/timing/waits';
import {
  type PhoneReceipt,
  type PhoneTransaction,
  PURCHASE_ERROR,
  type PurchaseError,
  type PurchasesPort,
} from '../../platform/ports/purchases-port';
import { maySucceedLater } from '../may-succeed-later';
import type { StoreProduct } from './products';
import { type FailureCode, logFailure, logPurchase } from './purchase-reports';
import { APP_RECEIPT, purchaseDataOf, testReceipt } from './receipts';
import type { StoreManager } from './store-manager';
import type { StorePartners } from './store-partners';

const ITEM_ALREADY_OWNED = 7;
const UNKNOWN_PRODUCT = 'unknown_product';
/** Before a receipt that no payment sheet preceded. */
const RECEIPT_DELAY_MS = 1000;

/**
 * The object itself identifies the purchase: fail and end compare references, so two attempts at
 * the same pack are never confused.
 */
interface Purchase {
  productId: string;
  answer(isGranted: boolean): void;
}

/**
 * Takes a purchase from the tap to the new balance. Every purchase is answered exactly once, and a receipt
 * stays open at the phone's store until the game server has granted or plainly refused it.
 */
export class PurchaseFlow {
  /** Granted since the last build. */
  readonly verifiedTransactions = new Set<string>();
  /**
   * Set only in purchaseItem and cleared only in end. StoreManager reads it through isWaiting and
   * does not rebuild the catalogue while it is set.
   */
  private pending: Purchase | undefined;

  constructor(
    private readonly store: StoreManager,
    private readonly partners: StorePartners,
  ) {}

  get isWaiting() {
    return this.pending !== undefined;
  }

  /** However often it is called, each handler is attached once. */
  listenTo(purchases: PurchasesPort) {
    // Removing a handler works only with the same function reference, which is why the handlers
    // are arrow function fields and not methods.
    purchases.off('approved', this.onPurchaseApproved);
    purchases.off('verified', this.onPurchaseVerified);
    purchases.off('error', this.onError);
    purchases.on('approved', this.onPurchaseApproved);
    purchases.on('verified', this.onPurchaseVerified);
    purchases.on('error', this.onError);
  }

  /**
   * Resolves with false at once while another purchase waits, and also for a pack outside the
   * catalogue. An error thrown on the way to the order is turned into failure 6007, so the caller
   * gets false and no rejection.
   */
  async purchaseItem(productId: string): Promise<boolean> {
    if (this.pending) return false;
    const product = this.store.findProduct(productId);
    if (!product) {
      logFailure(this.partners, 6001, productId);
      return false;
    }
    return new Promise(answer => {
      const purchase = { productId, answer };
      this.pending = purchase;
      this.buy(product, purchase).catch(error => {
        log.error('[Store] The purchase could not be started.', error);
        this.fail(purchase, 6007);
      });
    });
  }

  private async buy(product: StoreProduct, purchase: Purchase) {
    const { analytics, server, user } = this.partners;
    const { allowIAP, usesTestStore, phone } = this.store;
    analytics.logBranchCommerceEvent('INITIATE_PURCHASE', product);
    const supplied: PhoneReceipt = await server.checkPurchaseState(product);
    // An earlier payment for this pack may have been granted meanwhile.
    if (this.pending !== purchase) return;
    // A missing answer and an object without keys both mean that the server supplied no receipt.
    const isSupplied = Object.keys(supplied ?? {}).length > 0;
    const receipt = isSupplied ? supplied : IS_LOCAL && usesTestStore && testReceipt(product.id, user.id);
    if (receipt) {
      await sleep(RECEIPT_DELAY_MS);
      await this.verify(receipt, purchase);
      // Has no effect if verify has already ended the purchase. It covers the path on which verify
      // returns without an answer, as it does for the app's own receipt.
      this.fail(purchase, 6007);
    } else if (allowIAP && phone.purchases) {
      await this.order(phone.purchases, purchase);
    } else {
      log.warn('Unavailable on this device');
      this.end(purchase, false);
    }
  }

  private async order(purchases: PurchasesPort, purchase: Purchase) {
    const { productId } = purchase;
    this.partners.analytics.logEvent('IAP_Attempt', { productId });
    const offer = purchases.get(productId, this.store.storePlatform)?.offers[0];
    if (!offer) return this.fail(purchase, 6003);
    // Makes the next rebuild return early; that rebuild sets the flag back to true, so one order
    // skips at most one. Without it, a resume could replace the catalogue and clear
    // verifiedTransactions.
    this.store.canRebuild = false;
    const error = await purchases.order(offer);
    // Only a cancelled sheet is settled here. Otherwise the purchase stays pending until one of
    // the event handlers ends it.
    if (error?.code !== PURCHASE_ERROR.PAYMENT_CANCELLED) return;
    this.partners.rootView.resetViewport();
    this.partners.analytics.logEvent('IAP_Cancelled', { productId });
    // Ends before the clean-up, so the caller need not wait for old receipts, and a grant among
    // them can't answer the purchase that was just cancelled.
    this.end(purchase, false);
    await this.finishAllTransactions();
  }

  private readonly onPurchaseApproved = (transaction: PhoneTransaction) => {
    this.partners.rootView.resetViewport();
    const { transactionId, products, state } = transaction;
    const productId = products[0]?.id;
    if (state !== 'approved') return this.fail(this.pending, 6006, { transactionId, products, state });
    if (transactionId === APP_RECEIPT) return;
    // The server has granted this transaction already, so it is closed without a second check.
    // Only a purchase waiting for the same pack fails.
    if (this.verifiedTransactions.has(transactionId)) {
      transaction.finish();
      return this.fail(this.waitingFor(productId), 6005, { transactionId, products });
    }
    this.partners.analytics.logEvent('IAP_Approved', { productId }, { productId, transactionId });
    // The validator that StoreManager sets accepts every receipt; the real check follows in
    // verify.
    transaction.verify();
  };

  private readonly onPurchaseVerified = (receipt: PhoneReceipt) => void this.verify(receipt);

  private readonly onError = async ({ code = 0, message = '' }: PurchaseError) => {
    // Kept from before the awaits below, so that a purchase started meanwhile is not ended by this
    // error.
    const purchase = this.pending;
    this.partners.analytics.logEvent('IAP_Error', {
      productId: purchase?.productId,
      errorCode: code,
      errorMessage: message,
    });
    if (code === PURCHASE_ERROR.STILL_CONSUMING && this.store.platformName === 'android') return;
    // "Already owned" is a pack that was paid for and never granted: granting it now answers the purchase.
    if (code === ITEM_ALREADY_OWNED) await this.finishAllTransactions();
    // Does nothing if the clean-up above has already answered the purchase with a grant.
    this.end(purchase, false);
    if (code === PURCHASE_ERROR.PURCHASE) await this.finishAllTransactions();
  };

  /** `owner`: the purchase that the receipt was made for; else it answers the one that waits for its pack. */
  private async verify(receipt: PhoneReceipt, owner?: Purchase) {
    const transaction = receipt?.nativeTransactions?.[0];
    const { product, state } = this.getProductInfoFromReceipt(receipt);
    const productId = product?.id ?? UNKNOWN_PRODUCT;
    // A function, not a value, because the pending purchase can change while the server is asked.
    // With a known product only a purchase of that pack matches; with none, whichever is pending
    // is taken.
    const waiting = () => owner ?? (product ? this.waitingFor(product.id) : this.pending);
    if (!transaction) return this.fail(waiting(), 6007);
    const transactionId = transaction.id;
    if (transactionId === APP_RECEIPT) return;
    if (this.verifiedTransactions.has(transactionId)) return this.fail(waiting(), 6005, { transactionId });

    this.partners.analytics.logEvent('IAP_Verified', { productId }, { productId, transactionId, state });
    const purchaseData = purchaseDataOf(transaction);
    if (!purchaseData) return this.fail(waiting(), 6007, { transactionId });
    let staysOpen = false;
    const answer = await this.partners.server.verifyIAP({ purchaseData }).catch(error => {
      log.warn('[Store] The receipt was not accepted.', error);
      staysOpen = maySucceedLater(error);
    });

    const grant = answer && product ? { ...answer, product, fake: !this.store.allowIAP } : undefined;
    if (grant) {
      updateCurrencies(this.partners.hearts, grant);
      // Must be worked out before the id is added below, or it would always be false. Two checks
      // of one transaction can overlap during the server call, and then only the first counts as
      // news.
      const isNews = !this.verifiedTransactions.has(transactionId) && grant.heartsGained > 0;
      if (transactionId) this.verifiedTransactions.add(transactionId);
      // With a purchase waiting, its caller learns of the grant from the answer, so the dialog is
      // kept for hearts that arrive unasked.
      if (isNews && !waiting()) showHeartsBought(grant.heartsGained);
      this.end(waiting(), true);
    } else {
      this.fail(waiting(), 6007, { transactionId });
    }
    logPurchase(this.partners, productId, transactionId, grant);
    if (!staysOpen) receipt.finish?.();
    this.store.canRebuild = true;
  }

  /**
   * Takes the first transaction whose first product is in the catalogue, and skips the others.
   */
  private getProductInfoFromReceipt(receipt: PhoneReceipt) {
    for (const { products, state } of receipt?.sourceReceipt?.transactions ?? []) {
      const product = this.store.findProduct(products[0]?.id);
      if (product) return { product, state };
    }
    return { product: undefined, state: '' };
  }

  /** Clears what the phone's store still holds; a payment that was never granted goes to the server first. */
  private async finishAllTransactions() {
    // Loops over a copy, since finishing a receipt may change the list. The receipts are handled
    // one after another, so a grant made early in the loop already counts when the next one is
    // judged.
    for (const receipt of [...(this.store.phone.purchases?.verifiedReceipts ?? [])]) {
      const states = receipt.sourceReceipt?.transactions?.map(({ state }) => state) ?? [];
      const id = receipt.nativeTransactions?.[0]?.id;
      const isOwed = id !== undefined && id !== APP_RECEIPT && !this.verifiedTransactions.has(id);
      // verify decides for itself whether to finish the receipt. Receipts with neither state are
      // left alone.
      if (states.includes('approved') && isOwed) await this.verify(receipt);
      else if (states.includes('approved') || states.includes('cancelled')) receipt.finish?.();
    }
  }

  private waitingFor(productId: string | undefined) {
    return this.pending?.productId === productId ? this.pending : undefined;
  }

  /**
   * The guard comes before the log, so a late receipt neither reports a failure for a purchase
   * that has ended nor closes a newer one.
   */
  private fail(purchase: Purchase | undefined, code: FailureCode, details?: object) {
    if (!purchase || purchase !== this.pending) return;
    logFailure(this.partners, code, purchase.productId, details);
    this.end(purchase, false);
  }

  /** Does nothing for a purchase that has ended already. */
  private end(purchase: Purchase | undefined, isGranted: boolean) {
    if (!purchase || purchase !== this.pending) return;
    // Cleared first, so isWaiting is already false when the caller resumes and a new purchase can
    // start.
    this.pending = undefined;
    purchase.answer(isGranted);
  }
}
