import { mountCards } from '../mount';
import type { MountOptions } from '../mount-types';
import { UserAvatarCards, type UserAvatarCardsProps } from './user-avatar-cards';

/** Only the development index opens it. */
export const renderUserAvatarCards = (options: MountOptions<UserAvatarCardsProps>) =>
  mountCards(UserAvatarCards, options);
