import { app } from '../../app/registry';
import { escapeText } from '../../core/markup';
import type { EpisodePlay } from '../episode-play';
import { insertPlayerName, namesThePlayer } from './player-names';
import type { PlayerNaming } from './player-naming';
import { storySanitizeText } from './story-sanitize-text';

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
    const named = insertPlayerName(text, escapeText(this.play.state.playerName));
    const clean = this.clean.get(named) ?? storySanitizeText(named);
    this.clean.set(named, clean);
    return app.Managers.choiceMemoryManager.substituteVariables(clean);
  }

  /** The player will be asked for his name before this shows. */
  needsNaming(text = ''): boolean {
    return this.naming.isDue && namesThePlayer(text);
  }

  /** Resolves when the text is in place; the first one that needs the player's name may ask for it. */
  async setStepText(text: string | undefined) {
    if (this.needsNaming(text)) await this.naming.askOnce();
    this.play.state.stepText = text ? this.format(text) : undefined;
  }
}
