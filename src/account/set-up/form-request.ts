export type FormKind =
  | 'createAccount'
  | 'logIn'
  | 'resetPassword'
  | 'createPassword'
  | 'emailVerification'
  | 'emailVerificationSuccess';

/** Chooses a form's texts. */
export type FormState = 'default' | 'register' | 'nuf' | 'accountFound';

export interface FormData {
  state?: FormState;
  /** Where the code form returns to. */
  previousForm?: 'createAccount' | 'logIn' | 'resetPassword';
  previousFormState?: FormState;
  /** The sign-in form takes the held address into its field. */
  shouldPrefillEmail?: boolean;
}

export interface FormRequest {
  form: FormKind;
  data?: FormData;
}
