/*
 * Holds the demo scene as an ordered list of steps, each a text bubble with extra fields for
 * place, sound and character. says fills in the speaker's part of a step, and answer builds a full
 * answer from a few arguments, with paid, romantic and bonus spread over its defaults. The order
 * matters: a place or sound carries over into the steps after it, so moving a step can change the
 * scenery of others.
 */
import { STORY_STATE } from '../../../src/config/enumerations';
import type { AnswerSettings, SIDE, TextBubbleAnswer, TextBubbleDisplay } from '../../../src/renderer';

/**
 * ScenePlayer spreads the whole step into displayTextBubble, so a field added here reaches the
 * renderer too. Steps without a speaker, such as the narration, leave the optional fields out.
 */
export interface DemoStep extends TextBubbleDisplay {
  title: string;
  /** Both hold until a later step names another. */
  place?: string;
  /**
   * The name of an mp3 in library/audio without its ending, as place is that of a jpg among the
   * backgrounds.
   */
  sound?: string;
  /** Who stands on the step's side. */
  character?: string;
  /**
   * Replaces the expression of the cast entry, even with undefined when it is left out.
   */
  expression?: string;
  settings?: AnswerSettings;
}

const { Narrator, Dialogue, Thinking, Texting, Text, Choice, Ending } = STORY_STATE;

/**
 * The id picks the displayed name from the table, so 'wren' gives 'Wren'; an id missing there
 * gives undefined. Fields named after the spread in a step win over these.
 */
const says = (
  character: string,
  side: SIDE,
  expression: string,
  text: string,
): Pick<DemoStep, 'character' | 'characterName' | 'side' | 'expression' | 'text'> => ({
  character,
  characterName: { player: 'You', brannock: 'Brannock Teale', wren: 'Wren', hesper: 'Hesper' }[character],
  side,
  expression,
  text,
});

/**
 * look is spread last and so wins over the free defaults: { ...paid, cost: 12 } gives type 'paid',
 * costType 'heart' and cost 12.
 */
const answer = (num: number, text: string, look: Partial<TextBubbleAnswer> = {}): TextBubbleAnswer => ({
  num,
  text,
  type: 'free',
  costType: 'free',
  cost: 0,
  trait_color: '#2C2C2C',
  ...look,
});

/**
 * as const keeps 'paid' and 'heart' from widening to string. No cost is set here, so an answer
 * that doesn't name one gets 0.
 */
const paid = { type: 'paid', costType: 'heart', gold_border: true } as const;
const romantic = {
  type: 'romantic',
  costType: 'heart',
  special_icon: 'yes',
  trait_color: '#F56969',
} as const;
/**
 * Without a costType of its own, such an answer stays 'free' at cost 0 unless the step overrides
 * both, as the one for 5 hearts does.
 */
const bonus = { type: 'paid', bonusContent: true, gold_border: true } as const;
/**
 * One object serves the choice steps, so it must not be changed in place; settingsOf copies it
 * before adding isEliminationChoice.
 */
const settings = { isTraitsHidden: true };

/** A short scene that uses every kind of bubble and answer. */
export const steps: DemoStep[] = [
  {
    title: 'Narration',
    type: Narrator,
    place: 'marrow_ferry',
    sound: 'fog-sea',
    text: 'The last ferry to Marrow runs once a year.\n\nYou are the only passenger.',
  },
  {
    title: 'Dialogue, left',
    type: Dialogue,
    ...says(
      'brannock',
      'left',
      'smile',
      'Back already? You said you would be gone for <i>good</i> this time.',
    ),
  },
  {
    title: 'Dialogue, right',
    type: Dialogue,
    ...says('player', 'right', 'doubt', 'I have never been here before.'),
  },
  {
    title: 'Thought, right',
    type: Thinking,
    ...says(
      'player',
      'right',
      'thinking',
      'So why do I know that the third step of the gangway is <b>loose</b>?',
    ),
  },
  {
    title: 'Thought, left',
    type: Thinking,
    place: 'marrow_harbour',
    ...says('wren', 'left', 'shock', 'She has her grandmother’s hands.'),
  },
  {
    title: 'Long dialogue',
    type: Dialogue,
    ...says(
      'wren',
      'left',
      'shy',
      'Eleven letters came for you since spring. I kept them in order, and I only read the ones that were <c=#b8406a>already open</c>. Most of them.',
    ),
  },
  {
    title: 'Choice with prices',
    type: Choice,
    ...says('wren', 'left', 'worried', 'Wren holds out the bundle. Her eyes don’t leave yours.'),
    commentsNum: 128,
    settings,
    answers: [
      answer(0, 'Thank her and put them away'),
      answer(1, 'Open the oldest one, here, in front of her', { ...paid, cost: 12 }),
      answer(2, 'Take her hand with the letters', { ...romantic, cost: 18 }),
    ],
  },
  {
    title: 'Choice with a bonus',
    type: Choice,
    ...says('wren', 'left', 'neutral', 'Who wrote them?'),
    commentsNum: 7,
    settings,
    answers: [
      answer(0, 'You already know', { isHidden: true }),
      answer(1, 'Ask her', { ...bonus, trait_color: 'var(--gradient-primary)' }),
      answer(2, 'Keep it to yourself', { isDisabled: true }),
      answer(3, 'Let the sea have them', {
        ...bonus,
        costType: 'heart',
        cost: 5,
        trait_color: 'transparent',
      }),
    ],
  },
  {
    title: 'Message, left',
    type: Texting,
    place: 'marrow_lamp',
    side: 'left',
    characterName: 'Unknown number',
    text: 'don’t light the lamp tonight',
  },
  {
    title: 'Message, right',
    type: Texting,
    side: 'right',
    characterName: 'You',
    text: 'Who is this? And how do you know that I am up here? There is no signal on this island.',
  },
  {
    title: 'Text',
    type: Text,
    text: 'The phone has no bars.\nIt has had none since the ferry.',
  },
  {
    title: 'Choice without a question',
    type: Choice,
    place: 'marrow_kitchen',
    sound: 'stove-room',
    ...says('hesper', 'left', 'smile', ''),
    commentsNum: 41,
    settings,
    answers: [answer(0, 'Sit. Drink the tea'), answer(1, 'Ask why she looks no older than her photograph')],
  },
  {
    title: 'Choice while it is tested',
    type: Choice,
    ...says('hesper', 'left', 'wink', 'Sugar?'),
    settings,
    answers: [
      answer(0, 'Two, as always', { isHidden: true, isChoiceMemoryDebug: true }),
      answer(1, 'None', { isDisabled: true, isChoiceMemoryDebug: true }),
      answer(2, 'You know how I take it'),
    ],
  },
  { title: 'Ending', type: Ending, place: 'marrow_chapel', text: 'To be continued …' },
];
