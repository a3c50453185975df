import { useCallback, useState } from 'react';

/** Gives the value, then the functions that set it to true, set it to false and flip it. */
export function useToggle(initial = false) {
  const [value, setValue] = useState(initial);
  const turnOn = useCallback(() => setValue(true), []);
  const turnOff = useCallback(() => setValue(false), []);
  const flip = useCallback(() => setValue(current => !current), []);
  return [value, turnOn, turnOff, flip] as const;
}
