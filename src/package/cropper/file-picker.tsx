import type { ChangeEvent, ReactNode } from 'react';
import { classNames } from '../kit/utilities/class-names';
import styles from './file-picker.module.css';

interface FilePickerProps {
  accept: string;
  disabled?: boolean;
  className?: string;
  children: ReactNode;
  /** Not called when the reader cancels. */
  onPick(file: File): void;
}

/** A label that opens the device's file picker. */
export function FilePicker({ accept, disabled, className, children, onPick }: FilePickerProps) {
  const pick = ({ target }: ChangeEvent<HTMLInputElement>) => {
    const file = target.files?.[0];
    // An input that keeps its value doesn't report the same file again.
    target.value = '';
    if (file) onPick(file);
  };
  return (
    <label className={classNames(styles.picker, className)}>
      {children}
      <input type="file" name="cover" accept={accept} disabled={disabled} onChange={pick} />
    </label>
  );
}
