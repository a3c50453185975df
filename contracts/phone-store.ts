export interface PhoneStoreProduct {
  id: string;
  title: string;
  price: string;
  currency: string;
}

/** What a receipt of the simulated phone's store holds. */
export interface PhoneStoreOrder {
  orderId: string;
  productId: string;
  purchaseToken: string;
}

/** The store behind the simulated phone. */
export interface PhoneStoreApi {
  'GET /products': { request: undefined; answer: PhoneStoreProduct[] };
  '/orders': { request: { productId: string }; answer: PhoneStoreOrder };
}
