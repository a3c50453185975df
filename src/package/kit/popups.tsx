/*
 * Builds modal popups from a backdrop, a box, a header and buttons. `PopupContainer` handles focus
 * and dismissal, and the ready-made popups fill it with content. None of them holds an open state:
 * the handlers only tell the caller, who must stop drawing the popup to close it.
 */
import '../../core/ui/controls.css';
import '../../core/ui/dialogs/modal.css';
import { type ComponentProps, type ReactNode, useEffect, useRef } from 'react';
import { nameDialog } from '../../core/ui/name-dialog';
import { focusedElement, keepFocus } from '../../core/ui/overlay';
import { useBackButton } from './hooks/use-back-button';
import { NetworkErrorIcon } from './icons';
import styles from './popups.module.css';

interface PopupContainerProps {
  children: ReactNode;
  /** What Escape and the back button do. */
  onDismiss?(): void;
  /** The popup stands in place of its screen, and ends with it. */
  isWholeScreen?: boolean;
}

/** The dimmed backdrop of a popup. It takes the focus, and gives it back when it goes. */
export function PopupContainer({ children, onDismiss, isWholeScreen }: PopupContainerProps) {
  const backdrop = useRef<HTMLDivElement>(null);
  useBackButton(onDismiss, !isWholeScreen);
  // Runs once for each mounting, when the backdrop is already in the document; that is why
  // `current` can be taken as set.
  useEffect(() => {
    // Must be read before the backdrop takes the focus, or the backdrop itself would be
    // remembered.
    const former = focusedElement();
    nameDialog(backdrop.current!);
    backdrop.current!.focus();
    // Without `preventScroll`, giving the focus back could make the page behind jump to that
    // element.
    return () => {
      if (former instanceof HTMLElement) former.focus({ preventScroll: true });
    };
  }, []);
  // The `tabIndex` of -1 lets a script focus the backdrop without making it a stop for the Tab
  // key. Tab presses from anything inside bubble up to this one handler.
  return (
    <div
      ref={backdrop}
      role="dialog"
      aria-modal="true"
      tabIndex={-1}
      className={styles.container}
      onKeyDown={event => event.key === 'Tab' && keepFocus(event.currentTarget, event.nativeEvent)}
    >
      {children}
    </div>
  );
}

/**
 * The class follows the props, so a caller's own class is dropped; the header and the buttons
 * below do the same.
 */
export const Popup = (props: ComponentProps<'div'>) => <div {...props} className={`modal ${styles.popup}`} />;

/**
 * The empty `alt` marks the picture as decoration, which screen readers skip.
 */
export const PopupIcon = ({ iconData }: { iconData?: string }) =>
  iconData ? <img className={styles.icon} src={iconData} alt="" /> : null;

export const PopupHeader = (props: ComponentProps<'div'>) => (
  <div {...props} className={`modal-message ${styles.header}`} />
);

/**
 * `type` stands before the props, so a form can still pass "submit"; by default a press submits
 * nothing.
 */
export const PopupPrimaryButton = (props: ComponentProps<'button'>) => (
  <button type="button" {...props} className="button button--primary button--wide" />
);

export const PopupSecondaryButton = (props: ComponentProps<'button'>) => (
  <button type="button" {...props} className="button button--secondary button--wide" />
);

interface GenericConfirmPopupProps {
  iconData?: string;
  mainText: ReactNode;
  confirmButtonText: string;
  onConfirm(): void;
}

/** Goes into the caller's `PopupContainer`. */
export const GenericConfirmPopup = ({
  iconData,
  mainText,
  confirmButtonText,
  onConfirm,
}: GenericConfirmPopupProps) => (
  <Popup>
    <PopupIcon iconData={iconData} />
    <PopupHeader>{mainText}</PopupHeader>
    <PopupPrimaryButton onClick={onConfirm}>{confirmButtonText}</PopupPrimaryButton>
  </Popup>
);

/** A message with "OK", in its own container; nothing without a message. */
export const ErrorPopup = ({ message, onClose }: { message?: string; onClose(): void }) =>
  message ? (
    <PopupContainer onDismiss={onClose}>
      <GenericConfirmPopup mainText={message} confirmButtonText="OK" onConfirm={onClose} />
    </PopupContainer>
  ) : null;

interface GenericPopupProps {
  iconData?: string;
  text: ReactNode;
  primaryButtonText?: string;
  onPrimaryButtonClick?(): void;
  secondaryButtonText?: string;
  onSecondaryButtonClick?(): void;
  onDismiss?(): void;
}

/**
 * A button appears when its handler is given, not its text: a `primaryButtonText` alone draws
 * nothing. `onDismiss` goes to the container only, so a button that should also close the popup
 * must do so in its own handler.
 */
export const GenericPopup = (props: GenericPopupProps) => (
  <PopupContainer onDismiss={props.onDismiss}>
    <Popup>
      <PopupIcon iconData={props.iconData} />
      <PopupHeader>{props.text}</PopupHeader>
      {props.onPrimaryButtonClick && (
        <PopupPrimaryButton onClick={props.onPrimaryButtonClick}>
          {props.primaryButtonText}
        </PopupPrimaryButton>
      )}
      {props.onSecondaryButtonClick && (
        <PopupSecondaryButton onClick={props.onSecondaryButtonClick}>
          {props.secondaryButtonText}
        </PopupSecondaryButton>
      )}
    </Popup>
  </PopupContainer>
);

/**
 * Trying again does not dismiss the popup by itself; `onTryAgain` has to see to that.
 */
export const NoConnectionPopup = ({ onTryAgain, onDismiss }: { onTryAgain(): void; onDismiss?(): void }) => (
  <PopupContainer onDismiss={onDismiss}>
    <Popup>
      <NetworkErrorIcon className={styles.icon} />
      <PopupHeader>Network error, please check your internet connection</PopupHeader>
      <PopupPrimaryButton onClick={onTryAgain}>Try again</PopupPrimaryButton>
    </Popup>
  </PopupContainer>
);
