/** The asset host's document "AvatarConfig": which layers make a character, and what selects them. */
export interface AvatarConfig {
  /** Absolute address; paths that the app doesn't ship lie below it. */
  url: string;
  size: [width: number, height: number];
  types: string[];
  /** The lowest first. */
  layers: AvatarLayerEntry[];
  /** In the order of the closet. */
  properties: Record<string, AvatarPropertyEntry>;
  /** In the order in which they apply. */
  overrides: Record<string, AvatarOverrideEntry>;
}

export interface AvatarLayerEntry {
  name: string;
  /** A path with `{property}` in it; without one the layer never shows. */
  src?: string;
  blend?: GlobalCompositeOperation;
  /** Layers that this one hides while it shows. */
  obscures?: string[];
  /** x, y, width, height, for all body types or for each; the whole drawing when left out. */
  rect?: number[] | Record<string, number[]>;
}

export interface AvatarPropertyEntry {
  name?: string;
  title?: string;
  icon?: string;
  iconSrc?: string;
  iconRect?: Record<string, number[]>;
  isRequired?: boolean;
  isCustomizable?: boolean;
  isConfigurable?: boolean;
  isHeadFeature?: boolean;
  /** For all body types or for each; of a list the first counts. */
  defaultValue?: string | null | Record<string, string | string[] | null>;
  /** By body type. */
  values?: Record<string, AvatarValueEntry[]>;
  /** Names the rule that computes the value from all others. */
  compute?: string;
}

export interface AvatarValueEntry {
  id: string;
  label?: string;
  /** In coins. */
  price?: number;
  specialLabel?: string;
  discount?: number;
  hidden?: boolean;
  /** -1 not to be had, 0 free, 1 paid. */
  availability?: number;
}

export interface AvatarOverrideEntry {
  name?: string;
  defaultValue?: string | null;
  /** What each value sets. */
  values?: Record<string, Record<string, string | null>>;
}

/** Which pictures a host has: folders hold their entries, a file is an empty record. */
export interface AssetManifest {
  [segment: string]: AssetManifest;
}
