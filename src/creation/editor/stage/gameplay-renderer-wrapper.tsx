/*
 * Gives the shared renderer a place in the page and keeps it running for the current episode. A
 * first effect measures the width; a second takes the stage once there is a width, waits until the
 * renderer is ready, and then sets up clicks and `feedStage`. One scope per setup holds whatever
 * must be undone, so a changed dependency ends the old setup before the next begins.
 */
import { observer } from 'mobx-react-lite';
import { useContext, useEffect, useRef, useState } from 'react';
import { Scope } from '../../../core/scope';
import { ExternalCallbacksContext, ReadOnlyContext } from '../../../package/contexts';
import type { EditorProps } from '../../../package/creation-tools';
import { GameUIStyle, LetterboxRenderingType } from '../../../renderer/enumerations';
import { GameplayRenderer } from '../../../renderer/gameplay-renderer';
import { globalHandleClickNext } from '../navigation';
import type { EditorStore } from '../store/editor-store';
import { useStore } from '../store/store-context';
import { feedStage } from './feed-stage';
import { placementOf } from './placement';
import styles from './stage.module.css';

interface WrapperProps extends Pick<EditorProps, 'currentUserCharacterProps' | 'gameplayRendererOptions'> {
  onPassToPublishDialog(): void;
  /** Keeps its identity: a new one would set up the stage again. */
  onPlaceShown(): void;
}

/** Borrows the app's one stage until the scope ends. */
function takeStage(scope: Scope, parentElement: HTMLElement, store: EditorStore, hostOptions: object) {
  // Without episode data or a book style this is false, and the standard look is used.
  const isMirevale = store.episodeData?.episode.book.bookStyle?.alias === 'mirevale_style';
  const isLetterbox =
    store.isLetterboxForAllStoriesActive || (isMirevale && store.isLetterboxForMirevaleActive);
  const renderer = GameplayRenderer.getInstance();
  // The order of the keys matters: the host's options may replace the size, the frame rate and the
  // styles above them, but not the letterbox settings below them.
  renderer.init({
    canvasStyle: 'width: 100%;',
    parentElement,
    width: parentElement.clientWidth,
    height: parentElement.clientHeight,
    targetFpsRate: 30,
    maxHeightOfCanvas: 1500,
    styles: { alias: isMirevale ? GameUIStyle.Mirevale : undefined },
    ...hostOptions,
    letterboxRenderingType: isLetterbox ? LetterboxRenderingType.Letterbox : LetterboxRenderingType.Standard,
    letterboxViewportSettings: isLetterbox ? store.letterboxViewportSettings : undefined,
  });
  // Read after `init`, so that it identifies this setup's layer when the scope ends.
  const { domLayer } = renderer;
  scope.add(() => {
    // The next screen may have taken the stage already.
    if (renderer.domLayer === domLayer) renderer.destroy();
  });
  return renderer;
}

/** The episode as a reader would see it. */
export const GameplayRendererWrapper = observer((props: WrapperProps) => {
  const { currentUserCharacterProps, gameplayRendererOptions, onPassToPublishDialog, onPlaceShown } = props;
  const store = useStore();
  const isReadOnly = useContext(ReadOnlyContext);
  const callbacks = useContext(ExternalCallbacksContext);
  const area = useRef<HTMLDivElement>(null);
  // Zero means not measured yet, or not laid out; the stage isn't taken until it changes.
  const [width, setWidth] = useState(0);

  useEffect(() => {
    // Only the width counts: a keyboard changes the height on some phones.
    const resizes = new ResizeObserver(([entry]) => setWidth(entry?.contentRect.width ?? 0));
    resizes.observe(area.current!);
    return () => resizes.disconnect();
  }, []);

  useEffect(() => {
    const element = area.current;
    if (!width || !element) return;
    const scope = new Scope();
    const renderer = takeStage(scope, element, store, gameplayRendererOptions);
    void renderer.waitUntilReady().then(() => {
      // The component may have gone, or a dependency may have changed, during the wait. Feeding
      // the stage then would start reactions for a setup that is already over.
      if (scope.isEnded) return;
      // Stored before `feedStage` draws for the first time.
      store.layout.set({ canvasHeight: element.clientHeight });
      renderer.enableClickArea();
      // A tap on the stage leads on only in read-only mode.
      renderer.setClickAreaCallback(() => isReadOnly && globalHandleClickNext(store, onPassToPublishDialog));
      feedStage(scope, renderer, store, { isReadOnly, currentUserCharacterProps, callbacks, onPlaceShown });
    });
    // Stops the reactions and observers that `feedStage` added, and gives back the stage.
    return () => scope.end();
  }, [
    width,
    store,
    isReadOnly,
    callbacks,
    currentUserCharacterProps,
    gameplayRendererOptions,
    onPassToPublishDialog,
    onPlaceShown,
  ]);

  return (
    // While editing, the text fields over the stage are what takes taps and the focus.
    <div ref={area} className={styles.layer} inert={!isReadOnly} style={placementOf(store)} />
  );
});
