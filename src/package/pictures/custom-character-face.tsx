/*
 * Draws a square cut from a picture onto a canvas that fills its box, and draws again when the
 * address or the square changes.
 */
import { type ComponentProps, useEffect, useRef } from 'react';
import { clearCanvas } from '../../core/pictures/canvas';
import { loadImage } from '../../core/pictures/images';

interface CustomCharacterFaceProps extends ComponentProps<'canvas'> {
  expressionConfig: { imageURL: string; portraitCoordinates: { x: number; y: number; size: number } };
}

/** The portrait square of an uploaded character; it is undistorted in a square box. */
export function CustomCharacterFace({ expressionConfig, style, ...props }: CustomCharacterFaceProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const { imageURL } = expressionConfig;
  // Taken apart into plain numbers for the effect's dependencies: a new config object with equal
  // values draws nothing anew.
  const { x, y, size } = expressionConfig.portraitCoordinates;
  useEffect(() => {
    const context = canvas.current?.getContext('2d');
    if (!context) return;
    let isCurrent = true;
    // A failed load goes on as undefined, so the canvas is still cleared and the former portrait
    // doesn't stay under a new address. `isCurrent` keeps a late picture from painting over its
    // successor.
    void loadImage(imageURL)
      .catch(() => undefined)
      .then(picture => {
        if (!isCurrent) return;
        clearCanvas(context);
        if (picture)
          context.drawImage(picture, x, y, size, size, 0, 0, context.canvas.width, context.canvas.height);
      });
    return () => {
      isCurrent = false;
    };
  }, [imageURL, x, y, size]);
  return (
    <canvas {...props} ref={canvas} style={{ ...style, width: '100%', height: '100%' }}>
      Your browser does not support the HTML5 canvas tag.
    </canvas>
  );
}
