/*
 * Keeps the state of a request for a component, which moves it by hand with the setters.
 */
import { useMemo, useState } from 'react';

export type RequestState = 'None' | 'Loading' | 'Success' | 'Error';

/** The state of one asynchronous operation, with its controls. */
export function useAsyncOperationState() {
  const [state, setState] = useState<RequestState>('None');
  // Made once, so the setters can stand in dependency lists without causing reruns.
  const setters = useMemo(
    () => ({
      setToLoading: () => setState('Loading'),
      setToError: () => setState('Error'),
      setToSuccess: () => setState('Success'),
    }),
    [],
  );
  const flags = {
    isLoading: state === 'Loading',
    isError: state === 'Error',
    isSuccess: state === 'Success',
  };
  return [state, { ...flags, ...setters }] as const;
}
