import { startLowerCase } from '../../core/text/text-case';
import type { Views } from '../registry';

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
  update?(options: object): unknown;
  didOpen?(...parameters: unknown[]): unknown;
  didClose?(): unknown;
  /** Resolves when the screen shows its content, or a failure in its place; without it at once. */
  whenFilled?(): Promise<unknown>;
  remove?(): unknown;
  /** Draws a page-bound screen. */
  render?(...parameters: unknown[]): unknown;
  cleanup?(): unknown;
  pause?(): unknown;
  resume?(): unknown;
  offline?(): unknown;
  online?(): unknown;
  /** After each poll of the running sessions: the scheduled events that have a room now. */
  markStreamStarts?(eventIds: number[]): void;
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

/** The class that a screen has declared as its entry in `Views`. */
type Declared<Name extends ScreenClass> = NonNullable<Views[Uncapitalize<Name>]>;

/** What a screen is made and refreshed with: the argument of its `update`, else its field `options`. */
export type ScreenOptions<Name extends ScreenClass> =
  Declared<Name> extends { update(options: infer Options): unknown }
    ? Options & object
    : Declared<Name> extends { options: infer Options }
      ? Options & object
      : Record<string, never>;

/** What a screen is opened with: the arguments of its `didOpen`, else of its `render`. */
export type ScreenParameters<Name extends ScreenClass> =
  Declared<Name> extends { didOpen(...parameters: infer Parameters): unknown }
    ? Parameters
    : Declared<Name> extends { render(...parameters: infer Parameters): unknown }
      ? Parameters
      : [];

type Made<Name extends ScreenClass> = Declared<Name> & ShownScreen;

/** Makes a screen on its first use; its code may be loaded only then. */
export type ScreenFactories = {
  [Name in ScreenClass]: (options: ScreenOptions<Name>) => Made<Name> | Promise<Made<Name>>;
};

export const registryName = (name: ScreenClass) => startLowerCase(name);

/** A callback has no text: it counts as missing. */
const routeSegment = (value: unknown) =>
  typeof value === 'object' && value !== null
    ? JSON.stringify(value)
    : String(typeof value === 'function' ? undefined : value);

/** The screen's address: its name in snake case, then the value of each option. */
export const screenRoute = (name: ScreenClass, options: object = {}) =>
  [
    name.replace(/(?!^)[A-Z]/g, letter => `_${letter}`).toLowerCase(),
    ...Object.values(options).map(routeSegment),
  ].join('/');
