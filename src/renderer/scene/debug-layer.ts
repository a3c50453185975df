/*
 * Draws a translucent panel with one line of text for each option that is switched on. Measuring
 * happens once, in the constructor: the panel's size and its place near the lower left corner then
 * stay fixed, while a frame watcher rewrites the lines that came with a `read` function.
 */
import type { CanvasStage } from '../canvas/canvas-stage';
import { Container } from '../canvas/container';
import { Label } from '../canvas/label';
import type { PictureCache } from '../canvas/picture-cache';
import { Rectangle } from '../canvas/rectangle';
import type { RendererDebugOptions } from '../renderer-options';

const LEFT = 20;
const BOTTOM = 40;
const MEBIBYTE = 1024 ** 2;

/** Frame rate, sizes and memory in the canvas's corner, for developers. */
export class DebugLayer extends Container {
  constructor(
    stage: CanvasStage,
    pictures: PictureCache,
    getDevicePixelRatio: () => number,
    { showFps, showResolution, showDPR, showTextureCacheSize }: RendererDebugOptions,
  ) {
    super();
    // On a stage 1080 wide the unit is 11 and the font 33, so lines start at y 11, 51 and 91.
    const unit = Math.round(0.01 * stage.width);
    const fontSize = Math.round(3 * unit);
    const lines: { label: Label; read?: (delta: number) => string }[] = [];
    const addLine = (text: string, read?: (delta: number) => string) => {
      const label = new Label(`${fontSize}px sans-serif`, '#aaaaaa');
      label.text = text;
      label.place({ x: unit, y: unit + lines.length * Math.round(1.2 * fontSize) });
      lines.push({ label, read });
    };
    if (showFps) addLine('FPS: 120', delta => `FPS: ${Math.floor(1000 / delta)}`);
    if (showResolution) addLine(`R: ${stage.width}×${stage.height}`);
    if (showDPR) addLine(`DPR: ${getDevicePixelRatio()}`);
    if (showTextureCacheSize) addLine('TCS: 0', () => `TCS: ${(pictures.bytes / MEBIBYTE).toFixed(2)}M`);

    // Without lines `Math.max` would give -Infinity, so at least one option must be on.
    const width = Math.max(...lines.map(({ label }) => label.measure(stage.context))) + 2 * unit;
    const height = (lines.at(-1)?.label.placement.y ?? 0) + fontSize + unit;
    this.add(new Rectangle(width, height, 'rgb(0 0 0 / 50%)'), ...lines.map(({ label }) => label));
    this.place({ x: LEFT, y: stage.height - height - BOTTOM });
    if (showFps) (lines[0] as { label: Label }).label.text = 'FPS: 0';
    stage.watchFrames((_time, delta) => {
      for (const { label, read } of lines) if (read) label.text = read(delta);
    });
  }
}
