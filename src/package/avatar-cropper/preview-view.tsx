/*
 * Shows the cropped picture as a character on the game's own renderer, with a background and a
 * sample line of dialogue. PreviewView starts the scene once when it mounts and ends its scope
 * when it unmounts. The scene loads in several waits, so showScene checks the scope after the
 * import and again once the renderer is ready.
 */
import { useEffect, useRef } from 'react';
import { STORY_STATE } from '../../config/enumerations';
import { Scope } from '../../core/scope';
import { SIDE } from '../../renderer/enumerations';
import type { AvatarResolver } from '../../renderer/renderer-options';
import styles from './avatar-cropper.module.css';
import { ButtonsWrapper, CancelButton, SaveButton, Title } from './view-parts';

export interface PreviewOptions {
  avatarResolver: AvatarResolver;
  characterName: string;
  backgroundURL: string;
}

type Scene = PreviewOptions & { picture: string };

const SIZE = { width: 300, height: 400 };

/** Borrows the app's one stage until the scope ends. */
async function showScene(
  parentElement: HTMLElement,
  scope: Scope,
  { avatarResolver, characterName, backgroundURL, picture }: Scene,
) {
  const { GameplayRenderer } = await import('../../renderer/gameplay-renderer');
  // The reader may have left during the import; going on would set up the stage in an element that
  // is gone.
  if (scope.isEnded) return;
  const renderer = GameplayRenderer.getInstance();
  // Registered before init, so that leaving while the renderer gets ready still releases it.
  scope.add(() => renderer.destroy());
  renderer.init({
    parentElement,
    ...SIZE,
    viewPortSize: SIZE,
    canvasStyle: 'width: 100%;',
    targetFpsRate: 30,
    maxHeightOfCanvas: 1500,
    avatarResolver,
    backgroundColor: getComputedStyle(parentElement).backgroundColor,
  });
  await renderer.waitUntilReady();
  if (scope.isEnded) return;
  await Promise.all([
    renderer.showAvatar(SIDE.RIGHT, true),
    renderer.setBackgroundImage(backgroundURL),
    renderer.updateAvatar({ type: 'custom', image: picture }, SIDE.RIGHT, true),
    renderer.displayTextBubble({
      type: STORY_STATE.Dialogue,
      side: SIDE.RIGHT,
      text: 'Example of your character saying some line.',
      characterName,
    }),
  ]);
}

export function PreviewView({
  onConfirm,
  onCancel,
  ...scene
}: Scene & { onConfirm(): void; onCancel(): void }) {
  const box = useRef<HTMLDivElement>(null);
  // `scene` is a new object on each render, while the effect runs once and needs just the first.
  const firstScene = useRef(scene);
  useEffect(() => {
    const scope = new Scope();
    // An incomplete preview doesn't keep the reader from confirming.
    showScene(box.current!, scope, firstScene.current).catch(() => undefined);
    return () => scope.end();
  }, []);
  return (
    <>
      <Title>Custom Avatar Preview</Title>
      <div ref={box} className={styles.stage} style={SIZE} />
      <ButtonsWrapper>
        <SaveButton onClick={onConfirm}>Confirm</SaveButton>
        <CancelButton onClick={onCancel}>Cancel</CancelButton>
      </ButtonsWrapper>
    </>
  );
}
