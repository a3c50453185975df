/*
 * Renders an optional name form above a list of cards: one for each custom avatar, then a fixed
 * one for the transparent style. UserAvatarCards takes out the two name props for the form and
 * hands the rest to AvatarCardsSelect, which ties each card's click to an avatar's index. No state
 * is kept in these components; clicks and new names leave through the callbacks.
 */
import type { ReactNode } from 'react';
import type { CharacterProperties } from '../../../contracts/story-content';
import { AVATAR_STYLES } from '../../avatar/player/avatar-styles';
import type { PlayerAvatar } from '../../avatar/player/player-avatar-manager';
import { CardButton } from '../kit/buttons';
import { Character, type DrawAvatar } from '../kit/elements';
import { AvatarNameForm } from './avatar-name-form';
import { FigurePicture } from './figure-picture';
import styles from './user-avatar-cards.module.css';

interface CardsProps {
  avatars: readonly PlayerAvatar[];
  /** With the avatar's index in `avatars`. */
  onCustomAvatarCustomizeClick(index: number): void;
  drawAvatarIntoElement: DrawAvatar;
}

export interface UserAvatarCardsProps extends CardsProps {
  /**
   * Undefined or empty leaves out the whole name form.
   */
  initialAvatarName?: string;
  onAvatarNameChange(name: string): void;
}

const Card = ({
  image,
  title,
  subtitle,
  buttons,
}: {
  image: ReactNode;
  title: string;
  subtitle: string;
  buttons?: ReactNode;
}) => (
  <li className={styles.card}>
    <div className={styles.image}>{image}</div>
    <div className={styles.texts}>
      <h3>{title}</h3>
      <p>{subtitle}</p>
      {buttons && <div className={styles.buttons}>{buttons}</div>}
    </div>
  </li>
);

/**
 * The rest, `properties` and `drawAvatarIntoElement`, goes to Character as it is. Whether
 * `properties` has an image decides both the picture and the button's word.
 */
const CustomAvatarCard = ({
  onClick,
  ...avatar
}: {
  properties: CharacterProperties;
  drawAvatarIntoElement: DrawAvatar;
  onClick(): void;
}) => (
  <Card
    title="Custom"
    subtitle="Upload your own custom avatar art to use during gameplay."
    image={avatar.properties.image ? <Character {...avatar} /> : <FigurePicture kind="upload" />}
    buttons={<CardButton onClick={onClick}>{avatar.properties.image ? 'Customize' : 'Upload'}</CardButton>}
  />
);

const TransparentAvatarCard = () => (
  <Card
    title="Transparent"
    subtitle="Your avatar will be invisible during gameplay."
    image={<FigurePicture kind="transparent" />}
  />
);

/**
 * The indexes are paired with the avatars before the filter runs, so they still fit `avatars`
 * afterwards. If the avatar at 0 has another style and the one at 1 is custom, the only custom
 * card reports 1, not 0.
 */
const AvatarCardsSelect = ({ avatars, onCustomAvatarCustomizeClick, drawAvatarIntoElement }: CardsProps) => (
  <ul className={styles.cards}>
    {[...avatars.entries()]
      .filter(([, { style }]) => style === AVATAR_STYLES.CUSTOM)
      .map(([place, { properties }]) => (
        <CustomAvatarCard
          key={place}
          properties={properties}
          drawAvatarIntoElement={drawAvatarIntoElement}
          onClick={() => onCustomAvatarCustomizeClick(place)}
        />
      ))}
    <TransparentAvatarCard />
  </ul>
);

/** The avatar area of the player's own profile. */
export const UserAvatarCards = ({
  initialAvatarName,
  onAvatarNameChange,
  ...cards
}: UserAvatarCardsProps) => (
  <div className={styles.area}>
    {initialAvatarName && (
      <AvatarNameForm label="Avatar Name" initialValue={initialAvatarName} onSubmit={onAvatarNameChange} />
    )}
    <AvatarCardsSelect {...cards} />
  </div>
);
