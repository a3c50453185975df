/*
 * Keeps characters by key in one stored JSON object, draws their faces and opens the avatar editor
 * on them. Reads and writes start from the whole stored object, which is filled with the default
 * friend when there is none yet. Saving a character drops its cached face, so the next request
 * draws the new look.
 */
import type { CharacterProperties } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { AvatarModel } from '../../avatar/model/avatar-model';
import { generateProfilePicture } from '../../avatar/views/generate-profile-picture';
import { norvanStorage } from '../../storage/norvan-storage';

const KEY = 'characters';
/** The second character of memes. */
export const FRIEND = 'memories_other';

const DEFAULTS: Record<string, CharacterProperties> = {
  [FRIEND]: {
    skincolor: 'light2',
    hairstyle: 'straight_lightblonde',
    headshape: 'heart',
    eyebrowshape: 'straight',
    eyebrowcolor: 'taupe',
    eyestyle: 'round_blue',
    noseshape: 'pointed',
    lipcolor: 'natural',
    topinnerstyle: 'tshirt_black',
    bottomstyle: 'pants_jeans',
  },
};

/** The named avatars that are kept on the device. */
class CharacterStore {
  private readonly pictures = new Map<string, Promise<string>>();

  get(key: string): CharacterProperties | undefined {
    return this.all[key];
  }

  /** The character's face on a disc. */
  async getPic(key: string): Promise<string> {
    const character = this.get(key);
    if (!character) throw new Error(`No character with the key: ${key}`);
    // The promise is cached rather than its result, so requests made during a drawing share it.
    const picture = this.pictures.get(key) ?? generateProfilePicture(character);
    this.pictures.set(key, picture);
    // A failed drawing is forgotten, so that the next request tries again; this caller still gets
    // the error.
    picture.catch(() => this.pictures.delete(key));
    return picture;
  }

  set(key: string, character: AvatarModel | CharacterProperties) {
    const properties = character instanceof AvatarModel ? character.toJSON() : character;
    norvanStorage.setJSON(KEY, { ...this.all, [key]: properties });
    this.pictures.delete(key);
  }

  /** Opens the avatar editor on a character; `done` is called when the reader leaves it. */
  edit(key: string, done: () => unknown) {
    return app.getInstance().showAvatarScreen({
      hideUnderwear: true,
      targetAvatar: new AvatarModel(this.get(key)),
      // Saves before calling back, so that a screen shown by `done` already finds the new look.
      returnFn: screen => {
        this.set(key, screen.avatarModel);
        done();
      },
    });
  }

  /** The same for the player's own avatar. */
  editSelf(done: () => unknown) {
    return app.getInstance().showAvatarScreen({
      hideUnderwear: true,
      // The player's avatar has no entry in this store, so the screen saves it itself.
      returnFn: screen => {
        screen.storeOwnAvatar();
        done();
      },
    });
  }

  private get all() {
    const stored = norvanStorage.readJSON<typeof DEFAULTS>(KEY);
    // Stored data is not merged with the defaults: a later change to them does not reach a device
    // that has already saved its characters.
    if (!stored) norvanStorage.setJSON(KEY, DEFAULTS);
    return stored ?? DEFAULTS;
  }
}

export const characterStore = new CharacterStore();
