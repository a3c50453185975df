/*
 * Turns the raw entries of the avatar configuration into objects with their defaults filled in, so
 * that readers needn't handle missing fields again. Settings that a config may give once or per
 * body type are spread out into one record keyed by type. Layers describe the sheets to draw,
 * properties own the values that can be chosen, and overrides map a word to several properties.
 * Ownership of a value is looked up in the app's purchases when asked.
 */
import type {
  AvatarConfig,
  AvatarLayerEntry,
  AvatarOverrideEntry,
  AvatarPropertyEntry,
  AvatarValueEntry,
} from '../../../contracts/avatar-config';
import { app } from '../../app/registry';
import { isRecord } from '../../core/data/is-record';
import { COLOUR_RULES } from './colour-rules';
import { PathTemplate } from './path-template';

export type Rect = readonly [x: number, y: number, width: number, height: number];

/**
 * The result has a key for each listed type and no others, so looking up an unlisted type gives
 * undefined.
 */
const byType = <Value>(types: readonly string[], make: (type: string) => Value): Record<string, Value> =>
  Object.fromEntries(types.map(type => [type, make(type)]));

/** One sheet of the stack that makes a character. */
export class AvatarLayer {
  readonly name: string;
  readonly src: PathTemplate | undefined;
  readonly blend: GlobalCompositeOperation;
  readonly obscures: ReadonlySet<string>;
  /** By body type. */
  readonly rect: Readonly<Record<string, Rect>>;

  constructor({ name, src, blend, obscures, rect }: AvatarLayerEntry, { size, types }: AvatarConfig) {
    this.name = name;
    this.src = src ? new PathTemplate(src) : undefined;
    this.blend = blend ?? 'source-over';
    this.obscures = new Set(obscures);
    const place = (type: string) => {
      // A rect is either one for all types or a record by type. A type that the record leaves out
      // falls back to the full size: with a size of 400 by 600 it gets [0, 0, 400, 600].
      const own = isRecord(rect) ? rect[type] : rect;
      return (own ? own.slice(0, 4) : [0, 0, size[0], size[1]]) as unknown as Rect;
    };
    this.rect = byType(types, place);
  }
}

/** One item of the closet. */
export class AvatarPropertyValue {
  readonly id: string;
  readonly label: string;
  readonly price: number;
  readonly specialLabel: string;
  readonly discount: number;
  readonly hidden: boolean;
  readonly availability: number | undefined;

  constructor(
    readonly property: AvatarProperty,
    entry: AvatarValueEntry,
  ) {
    this.id = entry.id;
    this.label = entry.label ?? '';
    // A missing price becomes -1 and not 0, because isUserOwned takes 0 as free. Such an item is
    // owned only through a purchase.
    this.price = entry.price ?? -1;
    this.specialLabel = entry.specialLabel ?? '';
    this.discount = entry.discount ?? 0;
    this.hidden = entry.hidden ?? false;
    this.availability = entry.availability;
  }

  /** The key under which the player's purchases hold it. */
  get purchaseId() {
    return `${this.property.name}:${this.id}`;
  }

  get isUserOwned() {
    return this.price === 0 || app.purchases.has(this.purchaseId);
  }
}

/** What can be chosen about a character, such as its hair. */
export class AvatarProperty {
  readonly name: string;
  readonly title: string;
  readonly icon: string;
  readonly iconSrc: PathTemplate | undefined;
  readonly iconRect: Readonly<Record<string, number[]>>;
  readonly isRequired: boolean;
  readonly isCustomizable: boolean;
  readonly isConfigurable: boolean;
  readonly isHeadFeature: boolean;
  /** Derives the value from the rest of the look. */
  readonly compute: (typeof COLOUR_RULES)[string] | undefined;
  /** By body type, then by id. */
  readonly values: Readonly<Record<string, ReadonlyMap<string, AvatarPropertyValue>>>;
  /** By body type. */
  readonly defaultValue: Readonly<Record<string, string | null>>;

  constructor(key: string, entry: AvatarPropertyEntry, types: readonly string[]) {
    // Must be set before the title, which falls back to it.
    this.name = entry.name ?? key;
    this.title = entry.title ?? this.name;
    this.icon = entry.icon ?? '';
    this.iconSrc = entry.iconSrc ? new PathTemplate(entry.iconSrc) : undefined;
    this.iconRect = entry.iconRect ?? {};
    this.isRequired = entry.isRequired ?? false;
    this.isCustomizable = entry.isCustomizable ?? false;
    this.isConfigurable = entry.isConfigurable ?? false;
    this.isHeadFeature = entry.isHeadFeature ?? false;
    this.compute = entry.compute ? COLOUR_RULES[entry.compute] : undefined;
    // Each type gets value objects of its own, even for equal ids. A type without values gets an
    // empty map, and of two entries with the same id the later one stays.
    this.values = byType(
      types,
      type =>
        new Map(
          entry.values?.[type]?.map(value => [value.id, new AvatarPropertyValue(this, value)] as const),
        ),
    );
    const { defaultValue } = entry;
    this.defaultValue = byType(types, type => {
      const own = isRecord(defaultValue) ? defaultValue[type] : defaultValue;
      // A list gives its first entry, so ['bob', 'bun'] becomes 'bob'. An empty list, an empty
      // text and a type that is left out all become null.
      return (Array.isArray(own) ? own[0] : own) || null;
    });
  }
}

/** A word that sets several properties at once, such as an expression. */
export class AvatarOverride {
  readonly name: string;
  readonly defaultValue: string | null;
  readonly values: Readonly<Record<string, Record<string, string | null>>>;

  constructor(key: string, entry: AvatarOverrideEntry) {
    this.name = entry.name ?? key;
    // An empty text counts as no default, too.
    this.defaultValue = entry.defaultValue || null;
    this.values = entry.values ?? {};
  }
}
