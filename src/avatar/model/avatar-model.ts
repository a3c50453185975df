import type { AvatarOverrideEntry, AvatarPropertyEntry } from '../../../contracts/avatar-config';
import type { CharacterProperties } from '../../../contracts/story-content';
import type { AvatarSystem } from '../system/avatar-system';
import { COLOUR_RULES } from '../system/colour-rules';

type Attributes = Record<string, unknown>;

/** A look that is being put together: it tells when it changes. The closet, memes and the player's own avatar use it. */
export class AvatarModel extends EventTarget {
  /** What the closet offers, in its order. */
  static customizableProperties: Readonly<Record<string, AvatarPropertyEntry>> = {};
  static properties: Readonly<Record<string, AvatarPropertyEntry>> = {};
  static overrides: Readonly<Record<string, AvatarOverrideEntry>> = {};
  static defaults: Readonly<CharacterProperties> = {};

  readonly isAvatarModel = true;
  private readonly attributes: Attributes;

  /** Takes the catalogue of the first avatar system; it stays the same for as long as the app runs. */
  static build({ config, defaults }: AvatarSystem) {
    AvatarModel.properties = config.properties;
    AvatarModel.overrides = config.overrides;
    AvatarModel.customizableProperties = Object.fromEntries(
      Object.entries(config.properties).filter(([, { isCustomizable }]) => isCustomizable),
    );
    AvatarModel.defaults = { ...defaults.female };
  }

  constructor(attributes: Attributes = {}) {
    super();
    this.attributes = { ...AvatarModel.defaults, ...attributes };
  }

  get(name: string): unknown {
    return this.attributes[name];
  }

  /** Sets one property or several; listeners of "change" hear of it when something is new. */
  set(name: string, value: unknown): void;
  set(attributes: Attributes): void;
  set(nameOrAttributes: string | Attributes, value?: unknown) {
    const changes =
      typeof nameOrAttributes === 'string' ? { [nameOrAttributes]: value } : { ...nameOrAttributes };
    const isNew = Object.entries(changes).some(([name, next]) => this.attributes[name] !== next);
    Object.assign(this.attributes, changes);
    if (isNew) this.dispatchEvent(new Event('change'));
  }

  /** Back to the defaults, with the given properties over them; others keep their values. */
  reset(attributes: Attributes = {}) {
    this.set({ ...AvatarModel.defaults, ...attributes });
  }

  toJSON(): CharacterProperties {
    return { ...this.attributes } as CharacterProperties;
  }

  /** Replaces values that are given for each body type by the one for the record's own. */
  cleanProperty<Fields extends Attributes>(record: Fields): Fields {
    for (const [name, value] of Object.entries(record)) {
      if (typeof value === 'object' && value !== null)
        Object.assign(record, { [name]: (value as Attributes)[String(record.type)] });
    }
    return record;
  }

  /** The whole look as a record to store or hand on, with what overrides and colour rules add. */
  properties(): CharacterProperties {
    const { attributes } = this;
    if (attributes.type === 'custom') return this.toJSON();
    const look = Object.fromEntries(
      Object.keys(AvatarModel.properties).map(name => [name, attributes[name]]),
    ) as CharacterProperties;
    for (const [name, { values = {} }] of Object.entries(AvatarModel.overrides)) {
      Object.assign(look, values[String(attributes[name])]);
    }
    this.cleanProperty(attributes);
    const worn = this.cleanProperty({ ...look });
    const colours = Object.entries(COLOUR_RULES).map(([name, rule]) => [name, rule(worn)]);
    return Object.assign(look, Object.fromEntries(colours));
  }
}
