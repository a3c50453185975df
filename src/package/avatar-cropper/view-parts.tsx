import type { ComponentProps, ReactNode } from 'react';
import { useBackButton } from '../kit/hooks/use-back-button';
import { classNames } from '../kit/utilities/class-names';
import styles from './avatar-cropper.module.css';

export const Title = ({ children }: { children: ReactNode }) => <h1 className={styles.title}>{children}</h1>;

export const ButtonsWrapper = ({ children }: { children: ReactNode }) => (
  <div className={styles.buttons}>{children}</div>
);

const Button = ({ className, ...props }: ComponentProps<'button'>) => (
  <button type="button" className={classNames(styles.button, className)} {...props} />
);

export const SaveButton = (props: ComponentProps<'button'>) => <Button className={styles.save} {...props} />;

/** The phone's back button does the same. */
export function CancelButton({ onClick, children }: { onClick(): void; children: ReactNode }) {
  useBackButton(onClick);
  return (
    <Button className={styles.cancel} onClick={() => onClick()}>
      {children}
    </Button>
  );
}
