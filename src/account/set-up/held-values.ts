import { app } from '../../app/registry';
import { norvanStorage } from '../../storage/norvan-storage';

const EMAIL = 'accountSetupEmail';
const PASSWORD = 'accountSetupPassword';

/** What a later form needs of an earlier one, also after a restart. A successful sign-in removes both. */
export const held = {
  get email() {
    return norvanStorage.get(EMAIL) ?? '';
  },

  set email(address: string) {
    if (address) norvanStorage.set(EMAIL, address);
    else norvanStorage.delete(EMAIL);
  },

  readPassword: () => app.nativeUtils.getNativeStorageItem(PASSWORD, app.user.serverId),

  async keep(email: string, password: string) {
    held.email = email;
    await app.nativeUtils.setNativeStorageItem(PASSWORD, password, app.user.serverId);
  },
};
