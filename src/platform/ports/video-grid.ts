/** Fractions of the screen are decimal texts, as the video port takes them. */
export const DEFAULT_VIDEO_LAYOUT = {
  MAX_ITEMS_PER_ROW: 6,
  MARGIN_WIDTH_PERCENT: '0.02',
  X_BUFFER_PERCENT: '0.01',
  Y_BUFFER_PERCENT: '0.01',
  MAX_VIDEO_WIDTH: '0.25',
  VIDEO_HEIGHT_RATIO: '1.00',
  STARTING_Y: '0.11',
  LARGE_MARGIN_WIDTH_PERCENT: '0.02',
  LARGE_VIDEO_HEIGHT_RATIO: '1.00',
  MEDIUM_VIDEO_HEIGHT: '0.23',
  MEDIUM_VIDEO_HEIGHT_RATIO: '1.00',
};
export type VideoLayoutConfig = typeof DEFAULT_VIDEO_LAYOUT;

export interface ScreenSize {
  width: number;
  height: number;
}

/** On a wide window the app is narrower than the window. */
export function measureAppView(): ScreenSize {
  const { clientWidth, clientHeight } = document.getElementById('app-view') ?? document.documentElement;
  return { width: clientWidth, height: clientHeight };
}

const margin = (config: VideoLayoutConfig, screen: ScreenSize) =>
  Math.floor(Number(config.MARGIN_WIDTH_PERCENT) * screen.width);

/** In whole pixels. A single video is as small as one of a full row. */
export function tileSize(config: VideoLayoutConfig, screen: ScreenSize) {
  const share = Math.min(
    Number(config.MAX_VIDEO_WIDTH),
    1 / config.MAX_ITEMS_PER_ROW - Number(config.X_BUFFER_PERCENT),
  );
  const width = Math.floor(share * (screen.width - 2 * margin(config, screen)));
  return {
    width,
    height: Math.floor(width * Number(config.VIDEO_HEIGHT_RATIO)),
    xBuffer: Math.floor(Number(config.X_BUFFER_PERCENT) * screen.width),
    yBuffer: Math.floor(Number(config.Y_BUFFER_PERCENT) * screen.height),
    startY: Math.floor(Number(config.STARTING_Y) * screen.height),
  };
}

/** Where each of so many videos lies, as style values. The port's videos and the app's portraits share it. */
export function videoGrid(config: VideoLayoutConfig, screen: ScreenSize, count: number) {
  const { width, height, yBuffer, startY } = tileSize(config, screen);
  const side = margin(config, screen);
  const perRow = Math.min(count, config.MAX_ITEMS_PER_ROW);
  const gap = Math.floor((screen.width - 2 * side - width * perRow) / (perRow + 1));
  return Array.from({ length: count }, (_, index) => ({
    width: `${width}px`,
    height: `${height}px`,
    top: `${startY + Math.floor(index / perRow) * (height + yBuffer)}px`,
    left: `${side + gap + (index % perRow) * (width + gap)}px`,
  }));
}
export type TilePlace = ReturnType<typeof videoGrid>[number];
