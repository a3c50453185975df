type Options = Record<string, unknown>;

/**
 * What the root view asks of a screen: a component with an element of its own that comes and goes, or one of
 * the older screens that are bound to an element of the page.
 */
export interface ShownScreen {
  el: HTMLElement;
  isScreenComponent?: boolean;
  showsHeader?: boolean;
  showsFooter?: boolean;
  /** New options for an existing screen, before it is shown again. */
  update?(options: Options): unknown;
  didOpen?(...parameters: unknown[]): unknown;
  didClose?(): unknown;
  remove?(): unknown;
  /** Draws a page-bound screen. */
  render?(...parameters: unknown[]): unknown;
  cleanup?(): unknown;
  pause?(): unknown;
  resume?(): unknown;
  offline?(): unknown;
  online?(): unknown;
}

export const SCREEN_CLASSES = [
  'Showcase',
  'Discovery',
  'FilteredStories',
  'PromptSearch',
  'EventSchedule',
  'Rewards',
  'Friends',
  'Memories',
  'Snapshot',
  'Profile',
  'MessageCenter',
  'Avatar',
  'Story',
  'Lobby',
  'ChatSystem',
  'CreationTools',
  'ProfileImageCropper',
  'CustomUserAvatarCropper',
  'SelectStoryAvatarScreen',
  'MusicLicenseAttribution',
] as const;
export type ScreenClass = (typeof SCREEN_CLASSES)[number];

/** Makes a screen on its first use; its code may be loaded only then. */
export type ScreenFactories = Partial<
  Record<ScreenClass, (options: Options) => ShownScreen | Promise<ShownScreen>>
>;

export const registryName = (name: ScreenClass) => name.charAt(0).toLowerCase() + name.slice(1);

/** A callback has no text: it counts as missing. */
const routeSegment = (value: unknown) =>
  typeof value === 'object' && value !== null
    ? JSON.stringify(value)
    : String(typeof value === 'function' ? undefined : value);

/** The screen's address: its name in snake case, then the value of each option. */
export const screenRoute = (name: ScreenClass, options: Options = {}) =>
  [
    name.replace(/(?!^)[A-Z]/g, letter => `_${letter}`).toLowerCase(),
    ...Object.values(options).map(routeSegment),
  ].join('/');
