/*
 * Puts the name form, PLAY and the avatar cards on one screen. The styles come in as props and
 * every choice goes out through a callback; the one state kept here is the keyboard's. While the
 * keyboard is visible, its height is taken off the screen's: at 300 the screen is 100% less 300px
 * high.
 */
import { useState } from 'react';
import { AvatarNameForm } from '../avatar-cards/avatar-name-form';
import { KEYBOARD_HIDDEN } from '../kit/hooks/keyboard-service';
import { KeyboardWatcher } from '../kit/hooks/keyboard-watcher';
import { CloseGrayIcon } from '../kit/icons';
import { AvatarCardsSelect, type AvatarCardsSelectProps } from './avatar-cards-select';
import styles from './select-story-avatar-screen.module.css';

export interface SelectStoryAvatarProps extends AvatarCardsSelectProps {
  initialAvatarName: string;
  onAvatarNameChange(name: string): void;
  onPlay(): void;
  onClose(): void;
}

/** Asks how a book is to show the reader's character. */
export function SelectStoryAvatarScreen({
  initialAvatarName,
  onAvatarNameChange,
  onPlay,
  onClose,
  ...cards
}: SelectStoryAvatarProps) {
  const [keyboard, setKeyboard] = useState(KEYBOARD_HIDDEN);
  // Read from `cards` and not split off above, because the card list needs both as well.
  const { selectedAvatarStyle, defaultAvatarStyle } = cards;
  // A default is marked on its card but hasn't been reported, so it's reported now, before onPlay.
  // With a style already selected, onPlay runs alone.
  const play = () => {
    if (!selectedAvatarStyle && defaultAvatarStyle) cards.onAvatarStyleChange(defaultAvatarStyle);
    onPlay();
  };
  return (
    <div
      className={styles.screen}
      style={{ height: `calc(100% - ${keyboard.visible ? keyboard.height : 0}px)` }}
    >
      <button type="button" className={styles.close} aria-label="Close" onClick={onClose}>
        <CloseGrayIcon color="currentColor" />
      </button>
      <AvatarNameForm
        label="Your current Avatar Name"
        initialValue={initialAvatarName}
        onSubmit={onAvatarNameChange}
      />
      <button
        type="button"
        className={styles.play}
        disabled={!selectedAvatarStyle && !defaultAvatarStyle}
        onClick={play}
      >
        PLAY
      </button>
      <h1 className={styles.heading}>Pick Your Avatar For This Game!</h1>
      <AvatarCardsSelect {...cards} />
      <KeyboardWatcher window={window} onChange={setKeyboard} />
    </div>
  );
}
