import { app } from '../../app/registry';
import { runtime } from '../../config/runtime';
import { parsePrice } from '../../core/text/parse-price';
import type { Platform } from '../../platform/platform';
import type { LocalStore } from '../../storage/local-store';
import { withoutSecrets } from '../without-secrets';
import { AMPLITUDE_IGNORED } from './ignored-events';

declare module '../../app/registry' {
  interface Managers {
    analytics: AnalyticsManager;
  }
}

type Values = Record<string, unknown>;

/** What the deep-link service is told of a store product. */
export interface SoldProduct {
  id?: string;
  key?: string;
  /** The list price in US dollars. */
  priceUSD?: string | number;
  /** The price text of the phone's store. */
  price?: string;
  storeType?: string;
}

const EVENT_COUNTER = 'ih_event_id';
/** A longer pause between two events starts a new in-house session. */
const INHOUSE_SESSION_GAP = 300_000;
/** From this many parameters on, the build's version isn't added. */
const MANY_PARAMETERS = 10;

/** A failing receiver costs neither the caller nor the other receivers anything. */
function attempt(receiver: string, send: () => void) {
  try {
    send();
  } catch (error) {
    console.warn(`[ANALYTICS] ${receiver} failed`, error);
  }
}

const withLowerCaseKeys = (values: Values) =>
  Object.fromEntries(Object.entries(values).map(([key, value]) => [key.toLowerCase(), value]));

/** The one way in which the app tells what happens. Each event goes to every service that is there. */
export class AnalyticsManager {
  AMPLITUDE_ENABLED = true;

  private playerId = '';
  private eventId = 0;
  private lastTimestamp = 0;
  private clientSession = 0;

  constructor(
    private readonly platform: Platform,
    private readonly store: Pick<LocalStore, 'get' | 'set'>,
  ) {}

  /** `paramsData` travels as JSON text in the parameter "data". */
  logEvent(eventName: string, params?: Values | null, paramsData?: Values, excludeFacebook = false) {
    attempt('The breadcrumb', () => app.Managers.bugTracking?.addBreadcrumb(eventName));
    attempt('The event', () => {
      const name = eventName.toLowerCase();
      const parameters = withoutSecrets(
        withLowerCaseKeys(this.complete(params ?? {}, paramsData)),
        this.platform,
      );
      if (this.platformName !== 'browser') {
        attempt('Product analytics', () => this.logProductEvent(name, parameters));
        if (!excludeFacebook) attempt('The social network', () => this.logSocialEvent(name, parameters));
      }
      attempt('The in-house request', () => this.logInhouseEvent(name, parameters));
    });
  }

  /** An event that the social network defines; its name and parameters go out unchanged. */
  logFacebookAppEvent(eventName: string, params?: Values) {
    attempt('The social network', () => this.platform.social?.logAppEvent(eventName, params));
  }

  /** An event of the deep-link service. */
  logBranchEvent(eventName: string, props?: Values | null, custom?: Values) {
    if (!eventName || !runtime.BRANCHIO_ENABLED) return;
    const properties = { ...props, ...(custom && { customData: { ...custom } }) };
    attempt('The deep-link service', () => this.platform.attribution?.logEvent(eventName, properties));
  }

  /** Tells the deep-link service of a purchase that starts or has been granted. */
  logBranchCommerceEvent(eventName: string, product: SoldProduct, transactionId?: string | number) {
    if (!eventName || !runtime.BRANCHIO_ENABLED) return;
    const id = product.id || 'unknown';
    const key = product.key || 'unknown';
    const revenue = String(product.priceUSD || '0.00');
    const properties = {
      currency: 'USD',
      revenue,
      searchQuery: key,
      description: id,
      customData: { id, price: product.price || '0.00', storeType: product.storeType || 'unknown' },
      contentMetadata: [
        {
          $content_schema: 'COMMERCE_PRODUCT',
          $canonical_identifier: id,
          $price: revenue,
          $sku: id,
          $product_name: key,
          $product_category: 'Media',
          $creation_timestamp: Date.now(),
        },
      ],
      ...(transactionId && { transactionID: String(transactionId) }),
    };
    attempt('The deep-link service', () =>
      this.platform.attribution?.logCommerceEvent(eventName, properties),
    );
  }

  private get platformName() {
    return this.platform.device.platform.toLowerCase();
  }

  /** The caller's parameters with what every event carries; the caller's own records stay as they are. */
  private complete(params: Values, paramsData: Values = {}): Values {
    this.playerId ||= this.platform.device.sharedId.toLowerCase();
    const norvanId = app.user?.norvanId;
    const data = { ...paramsData, ...(norvanId && { norvan_id: norvanId }), player_id: this.playerId };
    const isShort = Object.keys(params).length < MANY_PARAMETERS;
    return {
      ...params,
      ...(isShort && { jsVersion: runtime.BUILD_VERSION ? String(runtime.BUILD_VERSION) : '-1' }),
      data: JSON.stringify(data),
    };
  }

  private logProductEvent(name: string, parameters: Values) {
    if (this.AMPLITUDE_ENABLED && !AMPLITUDE_IGNORED.has(name)) {
      this.platform.productAnalytics?.logEvent(name, parameters);
    }
  }

  private logSocialEvent(name: string, parameters: Values) {
    const { social } = this.platform;
    if (!social) return;
    social.logEvent(name, parameters);
    if (name !== 'iap_purchase' || this.platformName !== 'android') return;
    const { price, amount, currency, sale } = JSON.parse(String(parameters.productdata));
    social.logPurchase(typeof amount === 'number' ? amount : parsePrice(String(price ?? '')), currency, {
      sale,
      productid: parameters.productid,
      player_id: parameters.player_id,
    });
  }

  private logInhouseEvent(name: string, parameters: Values) {
    const { inhouseAnalytics } = app.Managers;
    if (!inhouseAnalytics) return;
    const { device, build } = this.platform;
    this.eventId ||= Number(this.store.get(EVENT_COUNTER)) || 0;
    this.eventId++;
    this.store.set(EVENT_COUNTER, this.eventId);
    const timestamp = Date.now();
    if (!this.clientSession || timestamp - this.lastTimestamp > INHOUSE_SESSION_GAP) {
      this.clientSession = timestamp;
    }
    this.lastTimestamp = timestamp;
    inhouseAnalytics.logEvent(name, {
      ...parameters,
      player_id: this.playerId,
      _user_device_tag: device.deviceTag || '',
      _platform: this.platformName,
      _form_factor: device.formFactor || '',
      _os_version: device.version || '',
      _client_version: build.version || '',
      _client_session: this.clientSession,
      _event_id: this.eventId,
      _timestamp: timestamp,
    });
  }
}
