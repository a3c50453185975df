import { escapeText } from '../../core/markup';
import type { EpisodePlay } from '../episode-play';
import type { StoryPartners } from '../story-partners';
import { insertPlayerName, namesThePlayer } from './player-names';
import type { PlayerNaming } from './player-naming';
import { storySanitizeText } from './story-sanitize-text';

/** Holds the name's place while tags and memories are worked on: whatever a name holds, it is only text. */
const NAME = '\uE002';

/** The story's whitelist applied, with a mark where the player's name belongs. */
export const cleanStoryText = (text: string) => storySanitizeText(insertPlayerName(text, NAME));

/** Puts the present values of memories and the player's name into a clean text. */
export const fillStoryText = (
  clean: string,
  playerName: string,
  memory: Pick<StoryPartners['choiceMemoryManager'], 'substituteVariables'>,
) => memory.substituteVariables(clean).replaceAll(NAME, () => escapeText(playerName));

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
    const clean = this.clean.get(text) ?? cleanStoryText(text);
    this.clean.set(text, clean);
    const { state, partners } = this.play;
    return fillStoryText(clean, state.playerName, partners.choiceMemoryManager);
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
