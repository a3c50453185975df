import type {
  BookId,
  CharacterProperties,
  EpisodeContent,
  StoryCharacter,
} from '../../../contracts/story-content';
import { log } from '../log';

type ShownCharacter = StoryCharacter & { expression?: string };

/** How the avatar system shows characters. */
export interface CharacterLooks {
  /** Nothing when the book doesn't show the reader's character. */
  getPlayerAvatarProps(character: ShownCharacter, bookId: BookId): CharacterProperties | undefined;
  getComposition(properties: CharacterProperties): readonly { src: string }[];
}

const count = (counts: Map<string, number>, key: string) => counts.set(key, (counts.get(key) ?? 0) + 1);

const byCount = (counts: Map<string, number>) => [...counts].sort(([, one], [, other]) => other - one);

/** A developer's tool: which avatar pictures and characters the steps of episodes show most often. */
export class StoryAssetsAnalyzer {
  private readonly imagesCountMap = new Map<string, number>();
  private readonly charactersCountMap = new Map<string, number>();

  constructor(private readonly looks: CharacterLooks) {}

  /** Starts afresh; until then the counts of all episodes add up. */
  init() {
    this.imagesCountMap.clear();
    this.charactersCountMap.clear();
  }

  /** Counts an episode in and prints what all episodes so far show, the most frequent first. */
  getCharactersRepeatedNum(bookId: BookId, episode: EpisodeContent) {
    try {
      for (const { steps } of Object.values(episode.branches)) {
        for (const { character: shown } of steps ?? []) {
          const character = shown && episode.characters[shown.alias];
          if (character) this.countStep(bookId, shown.alias, { ...character, ...shown });
        }
      }
    } catch (error) {
      log.error('StoryAssetsAnalyzer error', error);
      return;
    }
    console.log('%csortedImageList', 'color: green');
    console.table(byCount(this.imagesCountMap).map(([address, times]) => [address.split('/').at(-1), times]));
    console.log('%csortedCharacters', 'color: green');
    console.table(byCount(this.charactersCountMap));
  }

  private countStep(bookId: BookId, alias: string, character: ShownCharacter) {
    const properties = character.isPlayer
      ? this.looks.getPlayerAvatarProps(character, bookId)
      : { ...character.properties, expression: character.expression };
    for (const { src } of properties ? this.looks.getComposition(properties) : [])
      count(this.imagesCountMap, src);
    count(this.charactersCountMap, alias);
  }
}
