/** Runs in the page. Marks the story when something new shows on its stage, until the next tap or other cause. */
export function markNewTexts(cause = 'click') {
  const story = document.querySelector<HTMLElement>('.story')!;
  const mark = (hasNewText: boolean) => Object.assign(story, { hasNewText });
  addEventListener(cause, () => mark(false), { capture: true });
  new MutationObserver(changes => {
    // A text that was prepared is there already, and only becomes visible.
    const isNew = changes.some(({ type, target, addedNodes }) => {
      const group = target as HTMLElement;
      return type === 'attributes'
        ? group.style.opacity === '1' && group.querySelector('nrv-dialogue, nrv-choice') !== null
        : !group.inert && [...addedNodes].some(({ nodeName }) => nodeName.startsWith('NRV-'));
    });
    if (isNew) mark(true);
  }).observe(story, { childList: true, attributeFilter: ['style'], subtree: true });
}

export const hasNewText = () => Reflect.get(document.querySelector('.story') ?? {}, 'hasNewText') === true;
