/*
 * Turns the offered avatar styles into a radio group of cards, or shows two placeholders while
 * there are none. The choice itself stays with the caller: cardOf reads from the props which card
 * is marked, and a selection only reports its style through onAvatarStyleChange. The mark moves
 * once new props arrive.
 */
import type { CharacterProperties } from '../../../contracts/story-content';
import { AVATAR_STYLES, type AvatarStyle } from '../../avatar/player/avatar-styles';
import type { DrawAvatar } from '../kit/elements';
import { AuthorAvatarCard, CustomAvatarCard, TransparentAvatarCard } from './cards';
import styles from './cards.module.css';

export interface AvatarStyleOption {
  /**
   * Also the card's React key, so a list may hold each style only once.
   */
  style: AvatarStyle;
  properties?: CharacterProperties;
}

export interface AvatarCardsSelectProps {
  /** Empty, and without a default, while the book's characters are on their way. */
  avatarStyleOptions: readonly AvatarStyleOption[];
  defaultAvatarStyle?: AvatarStyle;
  /**
   * Affects the author's card alone; any other style here changes nothing on screen.
   */
  recommendedAvatarStyle?: AvatarStyle;
  selectedAvatarStyle?: AvatarStyle;
  authorsName?: string;
  drawAvatarIntoElement: DrawAvatar;
  onAvatarStyleChange(style: AvatarStyle): void;
  /** `onSuccess` runs after a picture has been uploaded. */
  onCustomAvatarCustomizeClick(options: { onSuccess?(): void }): void;
}

export function AvatarCardsSelect(props: AvatarCardsSelectProps) {
  const { avatarStyleOptions, drawAvatarIntoElement } = props;
  // The empty default lets the cards read `properties.image` without a check.
  const cardOf = ({ style, properties = {} }: AvatarStyleOption) => {
    // A selected style wins over the default. With TRANSPARENT as the default and CUSTOM selected,
    // the custom card is marked; with nothing selected, the transparent one is, though no change
    // has been reported yet.
    const choice = {
      isSelected: style === (props.selectedAvatarStyle || props.defaultAvatarStyle),
      onSelect: () => props.onAvatarStyleChange(style),
    };
    const avatar = { properties, drawAvatarIntoElement };
    switch (style) {
      case AVATAR_STYLES.AUTHORS:
        return (
          <AuthorAvatarCard
            key={style}
            {...choice}
            avatar={avatar}
            authorsName={props.authorsName}
            isRecommended={style === props.recommendedAvatarStyle}
          />
        );
      case AVATAR_STYLES.TRANSPARENT:
        return <TransparentAvatarCard key={style} {...choice} />;
      case AVATAR_STYLES.CUSTOM:
        return (
          <CustomAvatarCard
            key={style}
            {...choice}
            avatar={avatar}
            onCustomize={props.onCustomAvatarCustomizeClick}
          />
        );
      // A style without a card is left out, and the rest still show.
      default:
        return null;
    }
  };
  if (avatarStyleOptions.length === 0)
    return (
      <div className={styles.loading} role="status" aria-label="Loading">
        <i />
        <i />
      </div>
    );
  return (
    <div className={styles.grid} role="radiogroup" aria-label="Avatar">
      {avatarStyleOptions.map(cardOf)}
    </div>
  );
}
