/** Locks a button until its action has ended. A tap on the locked button does nothing and resolves undefined. */
export async function whileLocked<Result>(
  button: HTMLElement,
  action: () => Promise<Result>,
): Promise<Result | undefined> {
  // Not `disabled`, which would take the focus away and overrule what the action does with the button.
  if (button.getAttribute('aria-busy') === 'true') return undefined;
  button.setAttribute('aria-busy', 'true');
  try {
    return await action();
  } finally {
    button.removeAttribute('aria-busy');
  }
}
