/** One player of an e-mail address. */
export interface LinkedPlayer {
  player_id: string;
  id: number;
  /** May be empty. */
  username: string;
  avatar_url: string;
  email: string;
  experience: number;
  story_count: number;
  decision_count: number;
  updated_at: string;
  isPrimary: boolean;
}

/** An e-mail account after it was linked. */
export interface AccountLinkData {
  users?: LinkedPlayer[];
  creator: boolean;
  creatorId?: number;
  creatorEmail?: string;
  email?: string;
  /** The address has at most one player. */
  isNewUser: boolean;
  status?: number;
}

export interface AccountApi {
  '/setPrimaryUser': { request: { primaryId: string }; answer: unknown };
  /** Mails a code to the address; 409: another account has it. */
  '/requestUserChangeEmailAddress': { request: { emailAddress: string }; answer: unknown };
  '/authorizeEmailAddressChange': { request: { emailAddress: string; code: string }; answer: unknown };
  '/validateExistingEmail': {
    request: { email: string };
    answer: { creatorId: number | null; users: LinkedPlayer[] };
  };
  /** On the deletion host. A `status` of 467 inside the answer makes it an alert to show. */
  '/deleteAccountRequest': {
    request: undefined;
    answer: { status?: number; title?: string; message?: string; button?: string };
  };
}
