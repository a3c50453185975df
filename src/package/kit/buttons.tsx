/*
 * Holds the buttons shared by the package's screens, none of which keeps state: the caller passes
 * in what is active and gets the taps. What inactive means differs between them. Publish and the
 * story controls are disabled and give no click, while Edit and Confirm just change their look and
 * still call back. Back and the card button take any button property and add the caller's class to
 * their own.
 */
import '../../core/ui/controls.css';
import type { ComponentProps, ReactNode } from 'react';
import styles from './buttons.module.css';
import { ChevronLeftIcon, ChevronNextIcon, ChevronPrevIcon } from './icons';
import { classNames } from './utilities/class-names';

type ButtonProps = ComponentProps<'button'>;

interface ActionProps {
  isActive: boolean;
  clickCallback(): void;
}

/**
 * The class follows the spread, so a className passed in gives way to this one.
 */
export const IconWrapper = (props: ComponentProps<'span'>) => (
  <span {...props} className={styles.iconWrapper} />
);

/**
 * className is taken out first, as the spread would otherwise replace the joined classes. The
 * other props come after the defaults, so a caller can give another aria-label.
 */
export const BackButton = ({ className, ...props }: ButtonProps) => (
  <button
    type="button"
    aria-label="Back"
    className={classNames('icon-button', styles.back, className)}
    {...props}
  >
    <IconWrapper>
      <ChevronLeftIcon color="currentColor" opacity={1} />
    </IconWrapper>
  </button>
);

interface ConfirmCancelProps {
  isActive: boolean;
  /** Called also while inactive: the caller decides what that tap does. */
  confirmClickCallback(): void;
  cancelClickCallback(): void;
}

export const ConfirmCancelButton = ({
  isActive,
  confirmClickCallback,
  cancelClickCallback,
}: ConfirmCancelProps) => (
  <div className={classNames(styles.pill, styles.pair)}>
    <button type="button" className={styles.cancel} onClick={cancelClickCallback}>
      Cancel
    </button>
    <button
      type="button"
      className={isActive ? styles.confirm : styles.inactive}
      onClick={confirmClickCallback}
    >
      Confirm
    </button>
  </div>
);

/**
 * Stays clickable while inactive, so a caller that wants no action then has to check for it in
 * clickCallback.
 */
export const EditButton = ({ isActive, clickCallback, children }: ActionProps & { children: ReactNode }) => (
  <button
    type="button"
    className={classNames(styles.pill, isActive ? styles.edit : styles.inactive)}
    onClick={clickCallback}
  >
    {children}
  </button>
);

/**
 * Truly disabled while inactive, unlike EditButton: the browser sends no click.
 */
export const PublishButton = ({ isActive, clickCallback }: ActionProps) => (
  <button type="button" className={styles.publish} disabled={!isActive} onClick={clickCallback}>
    Publish
  </button>
);

interface StoryControlProps extends ActionProps {
  isVisible: boolean;
  direction: 'previous' | 'next';
}

/**
 * The two flags are independent. Hiding adds a class and leaves the button in the document, while
 * disabling depends on isActive alone; a hidden control that should not act needs both set to
 * false.
 */
export const StoryControlButton = ({ clickCallback, isActive, isVisible, direction }: StoryControlProps) => (
  <button
    type="button"
    aria-label={direction === 'next' ? 'Next' : 'Previous'}
    className={classNames(styles.storyControl, !isVisible && styles.invisible)}
    disabled={!isActive}
    onClick={clickCallback}
  >
    {direction === 'next' ? <ChevronNextIcon /> : <ChevronPrevIcon />}
  </button>
);

export const StoryControlButtonsDiv = ({ className, ...props }: ComponentProps<'div'>) => (
  <div className={classNames(styles.storyControls, className)} {...props} />
);

/**
 * Its look comes from the app's global button classes, not from this module's styles.
 */
export const CardButton = ({ className, ...props }: ButtonProps) => (
  <button
    type="button"
    className={classNames('button button--secondary button--small', className)}
    {...props}
  />
);
