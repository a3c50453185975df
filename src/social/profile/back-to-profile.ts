import { app } from '../../app/registry';
import { takeBackButton } from '../../core/ui/back-button';

/** Lets the back button lead to the own profile, from which the screen is reached. Returns the hook's remover. */
export const backToProfile = () => takeBackButton(() => app.getInstance().showProfileScreen());
