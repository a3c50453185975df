import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join, parse } from 'node:path';
import type { CharacterProperties, CoverPaths, PortraitPaths } from '../../contracts/story-content';

/** The pictures, sounds and looks that books may name, found in the folders beside them. */
export class LibraryAssets {
  /** Background aliases. */
  readonly backgrounds: ReadonlySet<string>;
  /** File names of the memories' icons. */
  readonly icons: ReadonlySet<string>;
  /** Looks by "book/character". */
  readonly looks: Readonly<Record<string, CharacterProperties>>;
  private readonly sounds: ReadonlyMap<string, string>;
  private readonly covers: string[];

  constructor(folder: string) {
    this.backgrounds = new Set(filesIn(folder, 'scenery/backgrounds').map(file => parse(file).name));
    this.icons = new Set(filesIn(folder, 'books/icons'));
    this.sounds = new Map(filesIn(folder, 'audio').map(file => [parse(file).name, file]));
    this.covers = filesIn(folder, 'scenery/covers');
    const cast = join(folder, 'avatars/cast.json');
    this.looks = existsSync(cast) ? JSON.parse(readFileSync(cast, 'utf8')) : {};
  }

  /** File name of a sound. */
  sound(name: string): string | undefined {
    return this.sounds.get(name);
  }

  /** False until the covers have been drawn; books can be read without them. */
  get hasCovers(): boolean {
    return this.covers.length > 0;
  }

  /** Paths of a book's covers by size, square and upright. */
  cover(name: string): { square: CoverPaths; upright: PortraitPaths } {
    const paths = (shape: string) => {
      const start = `${name}-${shape}-`;
      const files = this.covers.filter(file => file.startsWith(start));
      return Object.fromEntries(files.map(file => [parse(file).name.slice(start.length), `/covers/${file}`]));
    };
    return { square: paths('square'), upright: paths('portrait') };
  }
}

function filesIn(folder: string, name: string): string[] {
  const path = join(folder, name);
  if (!existsSync(path)) return [];
  return readdirSync(path, { withFileTypes: true })
    .filter(entry => entry.isFile() && /\.(jpe?g|png|svg|webp|mp3|ogg|wav|m4a)$/.test(entry.name))
    .map(entry => entry.name)
    .sort();
}
