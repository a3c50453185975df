/*
 * Registers a person by mailing a code, checks the code that comes back, and then hands over to
 * publishing. Requests run through one wrapper that lets a single one go at a time and turns a
 * thrown error into a text for the form. Registration comes first, because resending and checking
 * both use the person it remembers.
 */
import { makeAutoObservable } from 'mobx';
import { NETWORK_FAILURE } from '../../config/texts';
import { isRefusal } from '../../net/server-error';
import type { PublishDialogProps } from '../../package/creation-tools';
import type { CreationToolsEngineService } from '../../package/engine/creation-tools-engine-service';
import type { Registration } from './validation';

export interface AuthOptions extends Pick<PublishDialogProps, 'appEngineLogin' | 'processAppAccountLink'> {
  engineService: CreationToolsEngineService;
  userId: number;
  /**
   * Its result is not awaited, so the busy state here can end while publishing goes on.
   */
  postAuthPublish(email: string): unknown;
  setShowAuthFlow(isShown: boolean): void;
}

/** Proves the creator's address with a mailed code. */
export class AuthStore {
  /** Set once the code is on its way. */
  registered: Registration | undefined = undefined;
  isAddressTaken = false;
  isResent = false;
  isBusy = false;
  error = '';

  constructor(private readonly options: AuthOptions) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  set(changes: Partial<AuthStore>) {
    Object.assign(this, changes);
  }

  register(person: Registration) {
    return this.whileBusy(async () => {
      this.set({ isAddressTaken: false });
      // A falsy answer means that the address is taken. After a thrown error neither field is set,
      // and the first form stays with the error above it.
      this.set((await this.mailCode(person)) ? { registered: person } : { isAddressTaken: true });
    });
  }

  resendToken() {
    return this.whileBusy(async () => {
      this.set({ isResent: false });
      try {
        this.set({ isResent: this.registered && (await this.mailCode(this.registered)) });
      } finally {
        // Reached after a falsy answer and after a thrown error alike. The error then goes on to
        // whileBusy, which words it for the user.
        if (!this.isResent) console.error('Email failed to resend');
      }
    });
  }

  verifyToken({ token }: { token: string }) {
    const { engineService, processAppAccountLink, appEngineLogin, setShowAuthFlow, postAuthPublish } =
      this.options;
    const email = this.registered?.email ?? '';
    return this.whileBusy(async () => {
      const { appApiResponse } = await engineService.verifyEmail(email, token);
      // The code is used up, so publishing goes on whatever becomes of these.
      void inBackground(() => appApiResponse && processAppAccountLink({ ...appApiResponse, email }));
      void inBackground(appEngineLogin);
      // The flow is hidden before publishing starts, so a failure there finds the form in view
      // again.
      setShowAuthFlow(false);
      postAuthPublish(email);
    });
  }

  private mailCode({ firstName, lastName, email }: Registration) {
    return this.options.engineService.registerEmail(firstName, lastName, email, this.options.userId);
  }

  private async whileBusy(work: () => Promise<void>) {
    // Nothing is awaited between this check and setting the flag, so a quick second press starts
    // no second request.
    if (this.isBusy) return;
    this.set({ isBusy: true, error: '' });
    try {
      await work();
    } catch (error) {
      // Only a code is refused by a thrown error.
      this.set({ error: isRefusal(error) ? 'Incorrect Token' : NETWORK_FAILURE });
    }
    // Failures get here too, as the catch doesn't throw again. The forms therefore see a promise
    // that is fulfilled either way.
    this.set({ isBusy: false });
  }
}

/**
 * Awaiting inside the try catches a direct throw as well as a rejected promise, so a caller may
 * drop the result.
 */
async function inBackground(work: () => unknown) {
  try {
    await work();
  } catch (error) {
    console.error('[CT] The app could not take up the verified account.', error);
  }
}
