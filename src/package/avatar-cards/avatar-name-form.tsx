import { type SyntheticEvent, useEffect, useRef, useState } from 'react';
import { useToggle } from '../kit/hooks/use-toggle';
import { CheckIcon, PencilIcon } from '../kit/icons';
import { checkIfTextErased } from '../kit/utilities/texts';
import styles from './avatar-name-form.module.css';

interface AvatarNameFormProps {
  label: string;
  initialValue: string;
  /** With the text as typed; a text of blanks comes as the empty one. */
  onSubmit(name: string): void;
}

const LONGEST_NAME = 24;

const AvatarNameViewMode = ({ name, onEdit }: { name: string; onEdit(): void }) => (
  <div className={styles.box}>
    <span className={styles.name} dir="auto">
      {name}
    </span>
    <button type="button" className={styles.button} aria-label="Edit the name" onClick={onEdit}>
      <PencilIcon color="currentColor" />
    </button>
  </div>
);

function AvatarNameEditMode({ label, initialValue, onSubmit }: AvatarNameFormProps) {
  const [text, setText] = useState(initialValue);
  const field = useRef<HTMLInputElement>(null);
  const isConfirmed = useRef(false);
  const isEmpty = checkIfTextErased(text);
  useEffect(() => field.current?.focus(), []);
  const confirm = (event: SyntheticEvent) => {
    event.preventDefault();
    if (isConfirmed.current) return;
    isConfirmed.current = true;
    onSubmit(isEmpty ? '' : text);
  };
  return (
    <form className={styles.box} onSubmit={confirm}>
      <input
        ref={field}
        className={styles.name}
        dir="auto"
        aria-label={label}
        value={text}
        maxLength={LONGEST_NAME}
        enterKeyHint="done"
        onChange={event => setText(event.target.value)}
        onBlur={confirm}
      />
      {/* The field keeps the focus: else it would confirm first, and the tap would land on the pencil. */}
      <button
        type="submit"
        className={styles.button}
        aria-label="Confirm the name"
        disabled={isEmpty}
        onMouseDown={event => event.preventDefault()}
      >
        <CheckIcon color="currentColor" />
      </button>
    </form>
  );
}

/** Shows the name that is passed in: a new one appears only when the app passes it back. */
export function AvatarNameForm({ label, initialValue, onSubmit }: AvatarNameFormProps) {
  const [isEditing, edit, view] = useToggle();
  const submit = (name: string) => {
    view();
    onSubmit(name);
  };
  return (
    <div className={styles.form}>
      <p className={styles.label}>{label}</p>
      {isEditing ? (
        <AvatarNameEditMode label={label} initialValue={initialValue} onSubmit={submit} />
      ) : (
        <AvatarNameViewMode name={initialValue} onEdit={edit} />
      )}
    </div>
  );
}
