/** True: the press was handled. False: leave the app at once. Anything else: ask the user whether to leave. */
export type BackButtonAnswer = boolean | undefined;
// biome-ignore lint/suspicious/noConfusingVoidType: a hook without an answer leaves the question to the shell.
export type BackButtonHook = (isKey?: boolean) => BackButtonAnswer | void | Promise<BackButtonAnswer | void>;

let hooks: { hook: BackButtonHook; isLayer(): boolean }[] = [];

/** Whether a press would close something that lies over its screen without being an overlay. */
export const isLayerInFront = () => hooks.at(-1)?.isLayer() ?? false;

/** Puts a hook on top for as long as its owner is in front. Returns the remover of exactly this hook. */
export function pushBackButtonHook(hook: BackButtonHook, isLayer = () => false): () => void {
  const entry = { hook, isLayer };
  hooks.push(entry);
  globalThis.document?.addEventListener('keydown', onKeyDown);
  return () => {
    hooks = hooks.filter(other => other !== entry);
  };
}

/** As `pushBackButtonHook`, for an action that answers every press. */
export const takeBackButton = (act: () => unknown, isLayer?: () => boolean) =>
  pushBackButtonHook(() => {
    act();
    return true;
  }, isLayer);

/** What the top hook answers to a press; nothing when there is none. */
export async function askBackButtonHook(isKey = false): Promise<BackButtonAnswer> {
  return (await hooks.at(-1)?.hook(isKey)) ?? undefined;
}

/** Escape is the keyboard's back button, except that it never leaves the app and never means OK. */
function onKeyDown(event: KeyboardEvent) {
  if (event.key !== 'Escape' || event.defaultPrevented || event.repeat || event.isComposing) return;
  // The browser closes its own dialogs.
  if (!hooks.length || event.composedPath().some(target => target instanceof HTMLDialogElement)) return;
  event.preventDefault();
  void askBackButtonHook(true);
}
