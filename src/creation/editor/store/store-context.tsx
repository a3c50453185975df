/*
 * Hands one EditorStore to the components below a provider. The factory makes it once per call,
 * unless one is given.
 */
import { createContext, type ReactNode, useContext } from 'react';
import { EditorStore } from './editor-store';

const StoreContext = createContext({} as EditorStore);

export const createEditStoreContextProvider =
  (store = new EditorStore()) =>
  ({ children }: { children: ReactNode }) => <StoreContext value={store}>{children}</StoreContext>;

export const useStore = () => useContext(StoreContext);
