import type { AssetManifest, AvatarConfig } from '../../../contracts/avatar-config';
import type { CharacterProperties } from '../../../contracts/story-content';
import { log } from '../../core/log';
import { LostPicture } from '../looks/look-painter';
import { lookStudio } from '../looks/look-studio';
import { holdsPath } from './asset-manifest';
import { AvatarLayer, AvatarOverride, AvatarProperty, type Rect } from './avatar-entries';

export interface AvatarSystemConfig {
  config: AvatarConfig;
  /** The pictures of the asset host. */
  assetManifest: AssetManifest;
  /** The pictures that ship with the app. */
  localAssetManifest: AssetManifest;
  localAssetURL: string;
}

/** One picture of a character, as it is drawn. */
export interface ComposedLayer {
  name: string;
  /** A path, or the address of a custom picture. */
  src: string;
  blend: GlobalCompositeOperation;
  rect: Rect;
}

export interface DrawOptions {
  signal?: AbortSignal;
}

const throwIfAborted = (signal?: AbortSignal) => {
  if (signal?.aborted) throw new Error('Aborted');
};

/** Turns looks into stacks of pictures, and those into one bitmap each. */
export class AvatarSystem {
  readonly config: AvatarConfig;
  readonly url: URL;
  readonly size: readonly [width: number, height: number];
  readonly types: readonly string[];
  /** The lowest first. */
  readonly layers: readonly AvatarLayer[];
  readonly properties: ReadonlyMap<string, AvatarProperty>;
  readonly overrides: ReadonlyMap<string, AvatarOverride>;
  /** The look of each body type for which nothing is chosen. */
  readonly defaults: Readonly<Record<string, CharacterProperties>>;
  /** Pictures that a manifest names, but the host doesn't have. */
  private readonly lost = new Set<string>();

  constructor(private readonly assets: AvatarSystemConfig) {
    const { config } = assets;
    this.config = config;
    this.url = new URL(config.url);
    this.size = config.size;
    this.types = [...config.types];
    this.layers = config.layers.map(entry => new AvatarLayer(entry, config));
    const properties = Object.entries(config.properties).map(
      ([key, entry]) => new AvatarProperty(key, entry, this.types),
    );
    this.properties = new Map(properties.map(property => [property.name, property]));
    const overrides = Object.entries(config.overrides).map(([key, entry]) => new AvatarOverride(key, entry));
    this.overrides = new Map(overrides.map(override => [override.name, override]));
    this.defaults = Object.fromEntries(this.types.map(type => [type, this.defaultsOf(type)]));
  }

  /** Completes the record in place: defaults for what it leaves out, overrides, then what follows from all that. */
  resolvePropertyValues(character: CharacterProperties): CharacterProperties {
    const defaults = this.defaults[character.type ?? ''];
    if (!defaults) {
      const known = this.types.map(type => `"${type}"`).join(', ');
      throw new Error(`Bad avatar type. Got "${character.type}", expected one of: ${known}.`);
    }
    for (const [name, value] of Object.entries(defaults)) {
      if (character[name] === undefined) character[name] = value;
    }
    for (const { name, values } of this.overrides.values()) {
      const chosen = String(character[name]);
      if (Object.hasOwn(values, chosen)) Object.assign(character, values[chosen]);
      else log.warn(`Undefined override value: ${name} = ${chosen}`);
    }
    const derived: CharacterProperties = {};
    for (const { name, compute } of this.properties.values()) {
      if (compute) derived[name] = compute(character);
    }
    return Object.assign(character, derived);
  }

  /** The pictures that show, the lowest first. Completes the record in place, so pass a copy of one that is kept. */
  getComposition(character: CharacterProperties): ComposedLayer[] {
    if (character.type === 'custom') return [this.customPicture(character)];
    this.resolvePropertyValues(character);
    const { type = '', outfitstyle, facialhairupperstyle } = character;
    if (outfitstyle && outfitstyle !== 'removed') character.topinnerstyle = null;
    const isPlainMoustache = facialhairupperstyle === 'thick' || facialhairupperstyle === 'thin';

    const obscured = new Set<string>();
    const shown: ComposedLayer[] = [];
    for (const { name, src: path, blend, obscures, rect } of this.layers.toReversed()) {
      // Some moustaches have one drawing for all colours.
      const isForAll = isPlainMoustache && name === 'facialhairupper';
      const src = path?.fill(isForAll ? { ...character, facialhaircolor: 'all' } : character);
      if (!src || obscured.has(name) || !this.isKnownImageSrc(src)) continue;
      for (const other of obscures) obscured.add(other);
      shown.unshift({ name, src, blend, rect: rect[type]! });
    }
    return shown;
  }

  isKnownImageSrc(src: string): boolean {
    const { localAssetManifest, assetManifest } = this.assets;
    return !this.lost.has(src) && (holdsPath(localAssetManifest, src) || holdsPath(assetManifest, src));
  }

  /** Pictures that ship with the app come from there; a full address stays as it is. */
  getImageURL(src: string): string {
    // To parse a photograph as an address takes a slow phone longer than a frame.
    if (src.startsWith('data:')) return src;
    const { localAssetManifest, localAssetURL } = this.assets;
    return holdsPath(localAssetManifest, src) ? `${localAssetURL}${src}` : new URL(src, this.url).href;
  }

  /**
   * The whole character as one bitmap of the system's size, a custom picture in its own. It is shared by all who
   * show this look: never close it or draw on it.
   */
  async composeAvatar(character: CharacterProperties): Promise<ImageBitmap> {
    const shown = this.getComposition({ ...character }).filter(({ src }) => src);
    const layers = shown.map(({ src, ...place }) => ({ ...place, address: this.getImageURL(src) }));
    const isCustom = character.type === 'custom';
    const ownSize = isCustom ? undefined : this.size;
    try {
      return await lookStudio.compose(layers, layers.length > 0 ? ownSize : [1, 1]);
    } catch (error) {
      if (isCustom || !(error instanceof LostPicture)) throw error;
      // The character is dressed anew without it: what it hid shows.
      this.lost.add(shown[layers.findIndex(({ address }) => address === error.address)]!.src);
      return this.composeAvatar(character);
    }
  }

  /** Draws a part of the character's space into a part of the context; what was there goes. */
  async draw(
    context: CanvasRenderingContext2D,
    character: CharacterProperties,
    source: Rect = [0, 0, ...this.size],
    target: Rect = [0, 0, ...this.size],
    { signal }: DrawOptions = {},
  ): Promise<void> {
    throwIfAborted(signal);
    const look = await this.composeAvatar(character);
    throwIfAborted(signal);
    context.save();
    context.clearRect(...target);
    context.globalCompositeOperation = 'source-over';
    context.imageSmoothingQuality = 'high';
    context.drawImage(look, ...source, ...target);
    context.restore();
  }

  private customPicture({ image, expression, expressions }: CharacterProperties): ComposedLayer {
    const own =
      expression && expressions && Object.hasOwn(expressions, expression) && expressions[expression];
    const src = (own ? own.imageURL : image) ?? '';
    return {
      name: 'body.torso',
      src: src.replace('assets/img/', ''),
      blend: 'source-over',
      rect: [0, 0, ...this.size],
    };
  }

  private defaultsOf(type: string): CharacterProperties {
    const defaults: CharacterProperties = { type };
    for (const { name, isConfigurable, defaultValue } of this.properties.values()) {
      if (isConfigurable && defaultValue[type]) defaults[name] = defaultValue[type];
    }
    for (const { name, defaultValue } of this.overrides.values()) {
      if (defaultValue) defaults[name] = defaultValue;
    }
    return defaults;
  }
}
