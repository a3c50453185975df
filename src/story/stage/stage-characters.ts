import type { CharacterProperties, StepCharacter } from '../../../contracts/story-content';
import { defaultAvatarStyle } from '../../avatar/player/default-avatar';
import {
  getPlayerAvatarProps,
  getPlayerCharacterName,
  type ShownCharacter,
} from '../../avatar/player/player-character';
import { escapeText } from '../../core/markup';
import { SIDE } from '../../renderer/enumerations';
import type { GameplayRenderer } from '../../renderer/gameplay-renderer';
import type { EpisodePlay } from '../episode-play';
import { insertPlayerName } from '../text/player-names';

/** A character of the episode as a step shows it. */
export type StagedCharacter = ShownCharacter & StepCharacter;

const isSide = (side: unknown) => side === SIDE.LEFT || side === SIDE.RIGHT;

/** Where a character stands and its bubble points: the player right, everybody else left, unless the step says so. */
export function sideOf(character: StagedCharacter | undefined): typeof SIDE.LEFT | typeof SIDE.RIGHT {
  const side = character?.characterPlacementSide;
  if (isSide(side)) return side as typeof SIDE.LEFT;
  return character?.isPlayer ? SIDE.RIGHT : SIDE.LEFT;
}

/** Puts the characters of the steps on stage, one at a time. */
export class StageCharacters {
  constructor(
    private readonly play: EpisodePlay,
    private readonly renderer: GameplayRenderer,
  ) {}

  /** The step's character with all that the episode knows of it. */
  find(character: StepCharacter | undefined): StagedCharacter | undefined {
    if (!character) return undefined;
    const known = this.play.content.characters[character.alias];
    return { name: '', ...character, ...known } as StagedCharacter;
  }

  /** As story markup, in which the reader's own name is plain text. */
  nameOf(character: StagedCharacter): string {
    return character.isPlayer
      ? escapeText(getPlayerCharacterName({ character }))
      : insertPlayerName(character.name, escapeText(this.play.state.playerName));
  }

  /** False: a newer step has taken over, and this one is not to be shown. */
  async updateCharacterImages(character: StagedCharacter | undefined): Promise<boolean> {
    if (!character) return true;
    const properties = this.lookOf(character);
    if (!properties) return true;
    const side = sideOf(character);
    if (!(await this.renderer.updateAvatar(properties, side, true))) return false;
    this.renderer.leftAvatarEnabled = side === SIDE.LEFT;
    this.renderer.rightAvatarEnabled = side === SIDE.RIGHT;
    return true;
  }

  /** Prepares a character that comes next; resolves when it is there. One that was drawn lately costs nothing. */
  async preload(character: StepCharacter | undefined) {
    const staged = this.find(character);
    const properties = staged && this.lookOf(staged);
    if (properties && Object.keys(properties).length > 0)
      await this.renderer.preloadAvatarResources(properties);
  }

  private lookOf(character: StagedCharacter): CharacterProperties | undefined {
    const { state } = this.play;
    if (!character.isPlayer) return { ...character.properties, expression: character.expression };
    return getPlayerAvatarProps({
      character,
      bookId: state.bookId,
      isPrompt: state.isPrompt,
      isMultiplayerPlaying: state.isMultiplayer,
      defaultStyle: defaultAvatarStyle(this.play.content.characters),
    });
  }
}
