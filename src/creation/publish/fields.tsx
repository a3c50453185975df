/*
 * Draws labelled fields with their error messages, and a line for general errors. The fields reach
 * their form through react-hook-form's context, so they have to stand inside a FormProvider. One
 * name ties together a field's registration, label and error.
 */
import type { ReactNode } from 'react';
import { useFormContext, useFormState } from 'react-hook-form';
import { classNames } from '../../package/kit/utilities/class-names';
import styles from './form.module.css';

interface FieldProps {
  /**
   * Serves as the element's id too, so it must be unique in the whole page: the publish form stays
   * there, hidden, while the e-mail forms show.
   */
  name: string;
  label: string;
  placeholder: string;
}

/** A field is framed as soon as it has an error; the message waits until the field has been touched. */
function useField(name: string) {
  const { errors, touchedFields, isSubmitted } = useFormState({ name });
  const message = errors[name]?.message as string | undefined;
  return {
    hasError: message !== undefined,
    message: isSubmitted || touchedFields[name] ? message : undefined,
  };
}

export function ErrorMessageLabel({ name }: { name: string }) {
  const { message } = useField(name);
  return (
    message && (
      <p role="alert" className={styles.error}>
        {message}
      </p>
    )
  );
}

const InputWrapper = ({
  name,
  label,
  children,
}: Omit<FieldProps, 'placeholder'> & { children: ReactNode }) => (
  <div className={classNames(styles.field, useField(name).hasError && styles.hasError)}>
    <label htmlFor={name} className={styles.label}>
      {label}
    </label>
    {children}
    <ErrorMessageLabel name={name} />
  </div>
);

/**
 * Enter in a single-line input would submit the form, so that key press is stopped. In the text
 * area below it stays free for new lines.
 */
export const TextField = ({
  name,
  label,
  ...props
}: FieldProps & { type?: string; autoComplete?: string }) => (
  <InputWrapper name={name} label={label}>
    <input
      id={name}
      {...props}
      {...useFormContext().register(name)}
      onKeyDown={event => event.key === 'Enter' && event.preventDefault()}
    />
  </InputWrapper>
);

export const TextAreaField = ({ name, label, placeholder }: FieldProps) => (
  <InputWrapper name={name} label={label}>
    <textarea id={name} rows={4} placeholder={placeholder} {...useFormContext().register(name)} />
  </InputWrapper>
);

export const ErrorLine = ({ text, onClear }: { text: string; onClear(): void }) =>
  text && (
    <div role="alert" className={styles.errorLine}>
      <p>{text}</p>
      <button type="button" aria-label="Dismiss the error" onClick={onClear}>
        (X)
      </button>
    </div>
  );
