/*
 * Lists the heart packs and the orders of the store's page. The names control and order_a are also
 * values of the store experiment among the flags, so both places must change together.
 */
import type { ClientConfiguration } from '../../../contracts/game-server/configuration';

/**
 * The order matters: few_packs drops the first two and begins with hearts3.
 */
const PACKS = [
  { name: 'hearts1' },
  { name: 'hearts2' },
  { name: 'hearts3' },
  { name: 'hearts4', label: 'Popular' },
  { name: 'hearts7' },
  { name: 'hearts8', premium: true, label: 'Best value' },
].map(pack => ({ ...pack, activeView: 'hearts' as const }));

/** What the store offers, and in which order its page shows it. */
export const store: Pick<ClientConfiguration, 'iap_sort_order' | 'iap_items'> = {
  iap_sort_order: {
    order_a: ['intro', 'heartsHeader', 'heartsIAP', 'invite', 'testimonial', 'merch'],
    order_b: ['testimonial', 'heartsHeader', 'heartsIAP', 'invite', 'merch'],
  },
  iap_items: {
    control: { testimonial: 'reader', iaps: PACKS },
    few_packs: { testimonial: 'creator', iaps: PACKS.slice(2) },
  },
};
