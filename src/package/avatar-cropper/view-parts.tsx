/*
 * Small styled pieces for a screen: a heading, a row for buttons and the two buttons themselves.
 */
import type { ComponentProps, ReactNode } from 'react';
import { useBackButton } from '../kit/hooks/use-back-button';
import styles from './avatar-cropper.module.css';

export const Title = ({ children }: { children: ReactNode }) => <h1 className={styles.title}>{children}</h1>;

export const ButtonsWrapper = ({ children }: { children: ReactNode }) => (
  <div className={styles.buttons}>{children}</div>
);

/**
 * The caller's props come last, so they win over the defaults: a `className` passed here replaces
 * both button classes instead of adding to them.
 */
export const SaveButton = (props: ComponentProps<'button'>) => (
  <button type="button" className="button button--primary" {...props} />
);

/** The phone's back button does the same. */
export function CancelButton({ onClick, children }: { onClick(): void; children: ReactNode }) {
  useBackButton(onClick);
  return (
    <button type="button" className="button button--secondary" onClick={() => onClick()}>
      {children}
    </button>
  );
}
