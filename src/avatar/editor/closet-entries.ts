import type { AvatarPropertyEntry, AvatarValueEntry } from '../../../contracts/avatar-config';
import type { EventScreen } from '../../../contracts/game-server/content';
import { FREE } from '../../config/enumerations';
import { PATH_TO_ASSETS } from '../../config/environments';
import type { AvatarModel } from '../model/avatar-model';

export type CategoryEntry = { type: 'category'; id: string; name: string; specialLabel?: string };
export type NoItemEntry = { type: 'noitem'; id: 'noitem'; equipped: boolean };
export type ItemEntry = {
  type: 'item';
  id: string;
  label?: string;
  category: string;
  price: number;
  availability?: number;
  specialLabel: string | null;
  discount: number | null;
  hidden: boolean;
  /** The item's place in the list, where a promotion gives one. */
  order?: number;
  image: string;
  /** As the list of owned items knows it. */
  purchaseId: string;
  equipped: boolean;
  owned: boolean;
  previewing: boolean;
};
export type ClosetItem = CategoryEntry | NoItemEntry | ItemEntry;

interface PromotedCategory {
  category: string;
  label?: string;
  /** By value id: the fields that take the place of the item's own. */
  items?: Record<string, Partial<AvatarValueEntry> & { order?: number }>;
}

/** What the closet has on offer. */
export interface Stock {
  properties: Readonly<Record<string, AvatarPropertyEntry>>;
  promotions: readonly Pick<EventScreen, 'type' | 'data'>[];
  hideUnderwear?: boolean;
  /** Whom the pictures show with the items on. */
  shownOn?: 'female' | 'male';
}

export const ICON_FOLDER = `${PATH_TO_ASSETS}img/avatar/icon`;
const UNDERWEAR = ['underwearstyle', 'swimwearstyle'];

/** Of several promotions for one category the last counts. */
const promotionOf = ({ promotions }: Stock, key: string) =>
  promotions
    .flatMap(({ type, data }) => (type === 'avatar' ? ((data.categories ?? []) as PromotedCategory[]) : []))
    .findLast(({ category }) => category.toLowerCase() === key.toLowerCase());

export function categoryEntries(stock: Stock): CategoryEntry[] {
  return Object.entries(stock.properties)
    .filter(([id]) => !(stock.hideUnderwear && UNDERWEAR.includes(id)))
    .map(([id, { title = id }]) => {
      const promotion = promotionOf(stock, id);
      return {
        type: 'category',
        id,
        name: title,
        specialLabel: promotion && (promotion.label || 'Event Special!'),
      };
    });
}

const BEARDS = ['stubblestyle', 'facialhairupperstyle', 'facialhairlowerstyle'];

/** The closet has one type of body for everybody, so a beard tells as well who is a man. */
export const likeness = (avatar: AvatarModel) =>
  avatar.get('type') === 'male' || BEARDS.some(name => avatar.get(name)) ? 'male' : 'female';

/** The entries of one category, for a reader who wears the value `worn` and owns these purchase ids. */
export function itemEntries(
  stock: Stock,
  category: string,
  worn: unknown,
  purchases: Readonly<Record<string, unknown>>,
): (NoItemEntry | ItemEntry)[] {
  const { isRequired, values } = stock.properties[category] ?? {};
  const overrides = promotionOf(stock, category)?.items;
  const items = (values?.female ?? []).map((value): ItemEntry => {
    const { id } = value;
    const offer = {
      price: 0,
      specialLabel: null,
      discount: null,
      hidden: false,
      ...value,
      ...overrides?.[id],
    };
    const purchaseId = `${category}:${id}`;
    const owned = offer.availability === FREE || Boolean(purchases[purchaseId]);
    const equipped = id === worn;
    return {
      image: `${ICON_FOLDER}/${stock.shownOn ?? 'female'}/${category}/${id}.jpg`,
      ...offer,
      type: 'item',
      id,
      category,
      purchaseId,
      owned,
      equipped,
      hidden: offer.hidden && !owned,
      previewing: equipped && !owned,
    };
  });
  const shown = items
    .filter(({ hidden }) => !hidden)
    .sort((one, other) => (one.order ?? 0) - (other.order ?? 0));
  return isRequired ? shown : [{ type: 'noitem', id: 'noitem', equipped: !worn }, ...shown];
}
