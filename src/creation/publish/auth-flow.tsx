/*
 * Draws the two steps of proving an e-mail address: a form for name and address, then one for the
 * mailed code. The AuthStore's registered person decides between them, so the second form appears
 * once a code has been mailed. Both forms check their input against a zod schema before they call
 * the store, which answers through its observable fields.
 */
import { zodResolver } from '@hookform/resolvers/zod';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { FormProvider, useForm } from 'react-hook-form';
import { LoadingCurtain, LoadingSpinner } from '../../package/kit/loading';
import { type AuthOptions, AuthStore } from './auth-store';
import { ErrorLine, TextField } from './fields';
import styles from './form.module.css';
import { codeSchema, type Registration, registrationSchema } from './validation';

function ManualAuth({ submitForm }: { submitForm(person: Registration): Promise<void> }) {
  const form = useForm({
    resolver: zodResolver(registrationSchema),
    mode: 'all',
    defaultValues: { firstName: '', lastName: '', email: '' },
  });
  return (
    <FormProvider {...form}>
      <form noValidate className={styles.form} onSubmit={form.handleSubmit(submitForm)}>
        <TextField name="firstName" label="First Name" placeholder="First Name" autoComplete="given-name" />
        <TextField name="lastName" label="Last Name" placeholder="Last Name" autoComplete="family-name" />
        <TextField name="email" label="Email" placeholder="Email" type="email" autoComplete="email" />
        <button type="submit" className={styles.submit} disabled={form.formState.isSubmitting}>
          Verify
        </button>
      </form>
    </FormProvider>
  );
}

interface TokenAuthFormProps {
  email: string;
  isResent: boolean;
  /**
   * Receives the form's values as one object, which is why the code comes wrapped under its field
   * name.
   */
  verifyToken(code: { token: string }): Promise<void>;
  resendToken(): void;
}

/**
 * The status paragraph stays in the page while it is empty, so that a screen reader notices when
 * its text appears. The store clears isResent at the start of a resend, so a second success is
 * announced anew.
 */
function TokenAuthForm({ email, isResent, verifyToken, resendToken }: TokenAuthFormProps) {
  const form = useForm({ resolver: zodResolver(codeSchema), mode: 'all', defaultValues: { token: '' } });
  return (
    <FormProvider {...form}>
      <form noValidate className={styles.form} onSubmit={form.handleSubmit(verifyToken)}>
        <p>
          In order to further verify your identity, enter the verification code that was sent to{' '}
          <b>{email}</b>
        </p>
        <TextField
          name="token"
          label="Verification Code"
          placeholder="Enter verification code"
          autoComplete="one-time-code"
        />
        <button type="submit" className={styles.submit}>
          Submit
        </button>
        <button type="button" className={styles.link} onClick={resendToken}>
          Resend code
        </button>
        <p role="status" className={styles.resent}>
          {isResent && 'Resent Token'}
        </p>
      </form>
    </FormProvider>
  );
}

export const AuthFlow = observer((options: AuthOptions) => {
  // The store is made for the first render and kept until the flow is unmounted; options that
  // change later are not taken up. Unmounting drops the registered person, so the next visit
  // begins with the name form.
  const [store] = useState(() => new AuthStore(options));
  // The store binds its methods, so they still work when taken off it like this.
  const { registered, isResent, verifyToken, resendToken } = store;
  return (
    <div className={styles.scroller}>
      <ErrorLine text={store.error} onClear={() => store.set({ error: '' })} />
      {store.isAddressTaken && (
        <p role="alert" className={styles.errorLine}>
          Email Address Taken
        </p>
      )}
      {registered ? (
        <TokenAuthForm email={registered.email} {...{ isResent, verifyToken, resendToken }} />
      ) : (
        <ManualAuth submitForm={store.register} />
      )}
      {store.isBusy && (
        <LoadingCurtain>
          <LoadingSpinner />
        </LoadingCurtain>
      )}
    </div>
  );
});
