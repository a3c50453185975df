import type { CharacterProperties } from '../../../contracts/story-content';

/** A picture's path with `{property}` in it. */
export class PathTemplate {
  /** The properties that it needs. */
  readonly props: readonly string[];
  private readonly pieces: readonly string[];

  constructor(readonly text: string) {
    // Names stand at the odd places.
    this.pieces = text.split(/\{(\w+)\}/);
    this.props = this.pieces.filter((_, index) => index % 2);
  }

  /** No path unless the character has all that it needs. */
  fill(character: CharacterProperties): string | undefined {
    if (!this.props.every(name => character[name])) return undefined;
    return this.pieces.map((piece, index) => (index % 2 ? character[piece] : piece)).join('');
  }
}
