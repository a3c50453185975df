import { mountCards } from '../mount';
import type { MountOptions } from '../mount-types';
import { UserAvatarCards, type UserAvatarCardsProps } from './user-avatar-cards';

export const renderUserAvatarCards = (options: MountOptions<UserAvatarCardsProps>) =>
  mountCards(UserAvatarCards, options);
