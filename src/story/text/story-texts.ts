import { app } from '../../app/registry';
import { escapeText } from '../../core/markup';
import type { EpisodePlay } from '../episode-play';
import { insertPlayerName, namesThePlayer } from './player-names';
import type { PlayerNaming } from './player-naming';
import { storySanitizeText } from './story-sanitize-text';

/** Holds the name's place while tags and memories are worked on: whatever a name holds, it is only text. */
const NAME = '\uE002';

/** Turns what an author has written into what this reader sees. */
export class StoryTexts {
  /** A text is prepared before it shows, and is cleaned only once. */
  private readonly clean = new Map<string, string>();

  constructor(
    private readonly play: EpisodePlay,
    private readonly naming: PlayerNaming,
  ) {}

  /** Clean markup with the player's name and the present values of memories in it. */
  format(text: string): string {
    const clean = this.clean.get(text) ?? storySanitizeText(insertPlayerName(text, NAME));
    this.clean.set(text, clean);
    const filled = app.Managers.choiceMemoryManager.substituteVariables(clean);
    return filled.replaceAll(NAME, () => escapeText(this.play.state.playerName));
  }

  /** The player will be asked for their name before this shows. */
  needsNaming(text = ''): boolean {
    return this.naming.isDue && namesThePlayer(text);
  }

  /** Resolves when the text is in place; the first one that needs the player's name may ask for it. */
  async setStepText(text: string | undefined) {
    if (this.needsNaming(text)) await this.naming.askOnce();
    this.play.state.stepText = text ? this.format(text) : undefined;
  }
}
