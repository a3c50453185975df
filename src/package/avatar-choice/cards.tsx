/*
 * Provides the three cards of the avatar choice, all built on one Card that holds the radio
 * button, the title and the check mark. Each variant fills in its texts and picture and passes
 * `isSelected` and `onSelect` through. The custom card is the exception: it puts its own function
 * in place of onSelect, since choosing it may first need an upload.
 */
import type { ComponentProps, ReactNode } from 'react';
import { FigurePicture } from '../avatar-cards/figure-picture';
import { CardButton } from '../kit/buttons';
import { Character } from '../kit/elements';
import { CheckIcon, RecommendedStarIcon } from '../kit/icons';
import styles from './cards.module.css';

interface Choice {
  isSelected: boolean;
  onSelect(): void;
}

interface AvatarChoice extends Choice {
  avatar: ComponentProps<typeof Character>;
}

/**
 * The radio button shows `isSelected` and nothing else; a click calls onSelect, and the mark moves
 * when the prop changes. As it listens for clicks and not for changes, a tap on the card that is
 * already selected calls onSelect again.
 */
const Card = ({
  title,
  subtitle,
  isSelected,
  onSelect,
  children,
}: Choice & { title: string; subtitle?: ReactNode; children: ReactNode }) => (
  <div className={styles.card}>
    <input
      type="radio"
      className={styles.choice}
      aria-label={title}
      checked={isSelected}
      readOnly
      onClick={onSelect}
    />
    <h2>{title}</h2>
    <div className={styles.box}>
      {children}
      {isSelected && <CheckIcon className={styles.check} color="currentColor" />}
    </div>
    {subtitle && <p>{subtitle}</p>}
  </div>
);

/**
 * A custom picture and a drawn character get different styles for their frame.
 */
const Bust = ({ avatar }: Pick<AvatarChoice, 'avatar'>) => (
  <div className={avatar.properties.type === 'custom' ? styles.picture : styles.bust}>
    <Character {...avatar} />
  </div>
);

const RecommendedBadge = () => (
  <div className={styles.badge}>
    <RecommendedStarIcon />
    Recommended
  </div>
);

/**
 * The recommendation changes the title and adds the badge, while the subtitle depends only on
 * `authorsName` being there.
 */
export const AuthorAvatarCard = ({
  avatar,
  authorsName,
  isRecommended,
  ...choice
}: AvatarChoice & { authorsName?: string; isRecommended: boolean }) => (
  <Card
    {...choice}
    title={isRecommended ? 'Author`s Choice' : 'Author`s Avatar'}
    subtitle={
      authorsName && (
        <>
          <b dir="auto">{authorsName}</b> recommends this option for the best experience.
        </>
      )
    }
  >
    <Bust avatar={avatar} />
    {isRecommended && <RecommendedBadge />}
  </Card>
);

export const TransparentAvatarCard = (choice: Choice) => (
  <Card {...choice} title="Transparent" subtitle="Use an invisible avatar in this game!">
    <FigurePicture kind="transparent" />
  </Card>
);

/** Without a picture the style is chosen only after the upload. Either button also acts as a tap on the card. */
export function CustomAvatarCard({
  avatar,
  isSelected,
  onSelect,
  onCustomize,
}: AvatarChoice & { onCustomize(options: { onSuccess?(): void }): void }) {
  const hasPicture = Boolean(avatar.properties.image);
  // Serves both the radio button and Upload, so either one starts the upload and leaves the
  // earlier choice in place until it succeeds.
  const select = hasPicture ? onSelect : () => onCustomize({ onSuccess: onSelect });
  // There is a picture already, so the style is selected at once. No onSuccess is passed, as that
  // would select it a second time.
  const customize = () => {
    onCustomize({});
    onSelect();
  };
  return (
    <Card
      title="Custom Art Avatar"
      subtitle="Insert your custom avatar in this game!"
      isSelected={isSelected}
      onSelect={select}
    >
      {hasPicture ? <Bust avatar={avatar} /> : <FigurePicture kind="empty" />}
      {hasPicture ? (
        <CardButton className={styles.customize} onClick={customize}>
          Customize
        </CardButton>
      ) : (
        <CardButton className={styles.upload} onClick={select}>
          Upload
        </CardButton>
      )}
    </Card>
  );
}
