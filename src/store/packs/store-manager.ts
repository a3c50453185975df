import type { Currency, StoreCatalogue } from '../../../contracts/game-server/economy';
import { CLIENT_CONFIG } from '../../config/client-config';
import { IS_LOCAL } from '../../config/environments';
import { DISABLE_IAP, IAP_ITEMS_GROUP, IAP_SORT_ORDER } from '../../config/flags';
import { runtime } from '../../config/runtime';
import { StatsigVariables } from '../../config/statsig-variables';
import { log } from '../../core/log';
import { parsePrice } from '../../core/text/parse-price';
import type { Platform } from '../../platform/platform';
import type { PhoneProduct, StorePlatform } from '../../platform/ports/purchases-port';
import { getStrikeoutPrice, isListedUnder, readProducts, type StoreProduct, toStoreItem } from './products';
import type { PurchaseFlow } from './purchase-flow';
import type { StorePartners } from './store-partners';

declare module '../../app/registry' {
  interface Managers {
    store: StoreManager;
  }
}

const STORE_PLATFORMS: Record<string, StorePlatform> = { android: 'android-playstore', ios: 'ios-appstore' };
const TEST_PRICES: Record<string, string> = { hearts7: '$4.00', hearts4: '$2.00' };
const REFRESH_PAUSE_MS = 1000;

function priceForTests(products: StoreProduct[]) {
  for (const product of products) {
    product.validated = true;
    const price = TEST_PRICES[product.key];
    if (price) Object.assign(product, { price, discountLabel: '+100% BONUS' });
  }
}

/** The catalogue of heart packs, priced by the phone's store. `PurchaseFlow` does the buying. */
export class StoreManager {
  initialized = false;
  /** Cleared by an order: the resume that follows the payment sheet must not reset the purchase. */
  canRebuild = true;
  allowIAP = false;
  usesTestStore = false;
  iapSectionOrder: string[] | null = null;
  iapModulesConfig: StoreCatalogue['moduleConfigs'] | undefined;
  /** The working catalogue, in its order. */
  productDirectory: StoreProduct[] = [];
  /** Resolves when the latest build has ended. */
  built: Promise<void> = Promise.resolve();
  readonly storePlatform: StorePlatform;
  readonly platformName: string;
  /** As the server last sent them. */
  private IAP_PRODUCTS: StoreProduct[] = [];
  private flow: PurchaseFlow | undefined;

  constructor(
    readonly phone: Pick<Platform, 'device' | 'purchases'>,
    private readonly partners: StorePartners,
    private readonly hasServerOverride = Boolean(import.meta.env?.VITE_SERVER_OVERRIDE),
  ) {
    this.platformName = phone.device.platform.toLowerCase();
    this.storePlatform = STORE_PLATFORMS[this.platformName] ?? 'test';
  }

  get purchaseInProgress() {
    return this.flow?.isWaiting ?? false;
  }

  /** Loads the catalogue and registers it with the phone's store; runs at every start and resume. */
  build(): Promise<void> {
    const building = this.rebuild();
    this.built = building.catch(() => undefined);
    return building;
  }

  /** The packs that can be bought under a balance; null when none is listed there at all. */
  getItemsForType(type: Currency): StoreProduct[] | null {
    const listed = this.productDirectory.filter(product => isListedUnder(product, type));
    return listed.length ? listed.filter(product => product.validated) : null;
  }

  /** Every pack, priced or not. Fails as a whole for a pack that the page can't show. */
  getItems() {
    return this.productDirectory.map(toStoreItem);
  }

  findProduct(storeId: string | undefined) {
    return this.productDirectory.find(({ id }) => id === storeId);
  }

  /** Resolves with whether the hearts were granted. `buyProduct` puts the dialogs around it. */
  async purchaseItem(storeId: string): Promise<boolean> {
    return (this.flow ?? (await this.loadFlow())).purchaseItem(storeId);
  }

  /** Opens the store page. */
  async showMultiPurchasePopup() {
    (await import('../page/show-multi-purchase-popup')).showMultiPurchasePopup(this);
  }

  private async rebuild() {
    if (!this.canRebuild) {
      this.canRebuild = true;
      return;
    }
    if (this.purchaseInProgress) return;
    const [flow] = await Promise.all([this.loadFlow(), this.getIAPItems()]);
    // The reader may have tapped a pack while the catalogue was on its way.
    if (this.purchaseInProgress) return;
    this.productDirectory = DISABLE_IAP ? [] : structuredClone(this.IAP_PRODUCTS);
    flow.verifiedTransactions.clear();
    const { purchases } = this.phone;
    this.allowIAP = Boolean(purchases) && !runtime.INVESTOR_MODE && !DISABLE_IAP;
    this.usesTestStore =
      IS_LOCAL &&
      ((this.platformName === 'browser' && !purchases) ||
        (runtime.ENABLE_FAKE_STORE && this.hasServerOverride));
    if (IS_LOCAL && this.usesTestStore) priceForTests(this.productDirectory);
    await this.register(flow).catch(error => log.error('StoreManager registration error = ', error));
  }

  private async loadFlow() {
    const { PurchaseFlow } = await import('./purchase-flow');
    this.flow ??= new PurchaseFlow(this, this.partners);
    return this.flow;
  }

  private async getIAPItems() {
    const { server, flags, configuration } = this.partners;
    try {
      const orderGroup = (await flags.get(StatsigVariables.IAPTestimonialPlacement)) || IAP_SORT_ORDER;
      this.iapSectionOrder = configuration.getValue(CLIENT_CONFIG.IAPSortOrder, String(orderGroup)) ?? null;
      const itemGroup = (await flags.get(StatsigVariables.IAPItems)) || IAP_ITEMS_GROUP;
      const { iaps = [], testimonial } =
        configuration.getValue(CLIENT_CONFIG.IAPItems, String(itemGroup)) ?? {};
      const answer = await server.getIAPItems(
        iaps.map(({ name }) => name),
        testimonial,
      );
      this.iapModulesConfig = answer.moduleConfigs;
      this.IAP_PRODUCTS = [];
      this.IAP_PRODUCTS = readProducts(answer.productItems, iaps);
    } catch (error) {
      log.error('getIAPItems error: ', error);
    }
  }

  private async register(flow: PurchaseFlow) {
    const { purchases } = this.phone;
    if (!this.allowIAP || !purchases) return;
    const platform = this.storePlatform;
    purchases.register(this.productDirectory.map(({ id, storeType }) => ({ id, type: storeType, platform })));
    purchases.off('updated', this.onUpdated);
    purchases.on('updated', this.onUpdated);
    flow.listenTo(purchases);
    // The game server is the one that checks receipts.
    purchases.validator = (receipt, answer) => answer({ ok: true, data: receipt });
    await purchases.initialize(platform);
    purchases.minTimeBetweenUpdates = REFRESH_PAUSE_MS;
    if (this.initialized) await purchases.update();
    this.partners.analytics.logEvent('IAP_Register', {}, { initialized: this.initialized });
    this.initialized = true;
  }

  private readonly onUpdated = (record: PhoneProduct) => {
    const phase = record.offers[0]?.pricingPhases[0];
    const product = this.findProduct(record.id);
    if (!phase?.price || !product) return;
    const { price, currency } = phase;
    const multiplier = product.strikeoutMultiplier;
    product.validated = true;
    product.price = price;
    product.data = { ...record, price, currency };
    product.strikeoutprice = multiplier ? getStrikeoutPrice(parsePrice(price), multiplier, currency) : null;
  };
}
