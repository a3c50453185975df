/** Marks a picture that couldn't be loaded, until another address brings one. */
export const MISSING = 'data-missing';

/** When the network is back, it may not carry yet, and failures from before may still come in. */
const SETTLING = 3000;

function note({ type, target }: Event) {
  if (target instanceof HTMLImageElement) target.toggleAttribute(MISSING, type === 'error');
}

/** Which backgrounds are missing can't be asked. Those that are there come from the memory, without a flicker. */
function askAgain() {
  for (const image of document.querySelectorAll<HTMLImageElement>(`img[${MISSING}][src]`)) {
    // One that is on its way may take long.
    if (image.complete) image.src = image.getAttribute('src')!;
  }
  for (const { style } of document.querySelectorAll<HTMLElement>('[style*="url("]')) {
    const { backgroundImage } = style;
    style.backgroundImage = '';
    style.backgroundImage = backgroundImage;
  }
}

// Neither event bubbles, so the page captures them.
if (globalThis.document) {
  document.addEventListener('error', note, true);
  document.addEventListener('load', note, true);
  addEventListener('online', () => {
    askAgain();
    setTimeout(askAgain, SETTLING);
  });
}
