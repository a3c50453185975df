import { PATH_TO_ASSETS } from '../../config/environments';
import { getAvatarSystem } from '../system/load-avatar-system';

export interface AvatarItemInfo {
  /** The title of the property. */
  category: string;
  label: string;
  /** In coins. */
  price: number;
  /** Address of the icon. */
  image: string;
}

/** What rewards and mails show of an item; fails for one that the characters don't have. */
export function getItemInfo(type: string, property: string, itemId: string): AvatarItemInfo {
  const item = getAvatarSystem().properties.get(property)?.values[type]?.get(itemId);
  if (!item) throw new Error(`There is no avatar item "${property}:${itemId}" for "${type}".`);
  return {
    category: item.property.title,
    label: item.label,
    price: item.price,
    image: `${PATH_TO_ASSETS}img/avatar/icon/${type}/${property}/${itemId}.jpg`,
  };
}
