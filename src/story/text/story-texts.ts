import { app } from '../../app/registry';
import { escapeText } from '../../core/markup';
import type { EpisodePlay } from '../episode-play';
import { insertPlayerName, namesThePlayer } from './player-names';
import type { PlayerNaming } from './player-naming';
import { storySanitizeText } from './story-sanitize-text';

/** Turns what an author has written into what this reader sees. */
export class StoryTexts {
  constructor(
    private readonly play: EpisodePlay,
    private readonly naming: PlayerNaming,
  ) {}

  /** Clean markup with the player's name and the present values of memories in it. */
  format(text: string): string {
    const named = insertPlayerName(text, escapeText(this.play.state.playerName));
    return app.Managers.choiceMemoryManager.substituteVariables(storySanitizeText(named));
  }

  /** Resolves when the text is in place; the first one that needs the player's name may ask for it. */
  async setStepText(text: string | undefined) {
    if (text && namesThePlayer(text)) await this.naming.askOnce();
    this.play.state.stepText = text ? this.format(text) : undefined;
  }
}
