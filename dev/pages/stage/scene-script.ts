import { STORY_STATE } from '../../../src/config/enumerations';
import type { AnswerSettings, TextBubbleAnswer, TextBubbleDisplay } from '../../../src/renderer';

export interface DemoStep extends TextBubbleDisplay {
  title: string;
  place?: string;
  character?: string;
  settings?: AnswerSettings;
  /** The room's result, once somebody has answered. */
  votes?: boolean;
}

const answer = (num: number, text: string, look: Partial<TextBubbleAnswer> = {}): TextBubbleAnswer => ({
  num,
  text,
  type: 'free',
  costType: 'free',
  cost: 0,
  trait_color: '#2C2C2C',
  ...look,
});
const paid = { type: 'paid', costType: 'heart', gold_border: true } as const;
const romantic = {
  type: 'romantic',
  costType: 'heart',
  special_icon: 'yes',
  trait_color: '#F56969',
} as const;

export const steps: DemoStep[] = [
  {
    title: 'Narration',
    type: STORY_STATE.Narrator,
    place: 'marrow_ferry',
    text: 'The last ferry to Marrow runs once a year.\n\nYou are the only passenger.',
  },
  {
    title: 'Dialogue, left',
    type: STORY_STATE.Dialogue,
    character: 'Brannock',
    side: 'left',
    characterName: 'Brannock Teale',
    text: 'Back already? You said you would be gone for <i>good</i> this time.',
  },
  {
    title: 'Dialogue, right',
    type: STORY_STATE.Dialogue,
    character: 'You',
    side: 'right',
    characterName: 'You',
    text: 'I have never been here before.',
  },
  {
    title: 'Thinking',
    type: STORY_STATE.Thinking,
    character: 'You',
    side: 'right',
    characterName: 'You',
    text: 'So why do I know that the third step of the gangway is <b>loose</b>?',
  },
  {
    title: 'Thinking, left',
    type: STORY_STATE.Thinking,
    character: 'Wren',
    side: 'left',
    characterName: 'Wren',
    text: 'She has her grandmother’s hands.',
  },
  {
    title: 'Long dialogue',
    type: STORY_STATE.Dialogue,
    place: 'marrow_harbour',
    character: 'Wren',
    side: 'left',
    characterName: 'Wren Aldous',
    text: 'Eleven letters came for you since spring. I kept them all in order, and I only read the ones that were <c=#d0617c>already open</c>. Most of them.',
  },
  {
    title: 'Choice with prices',
    type: STORY_STATE.Choice,
    character: 'Wren',
    side: 'left',
    text: 'Wren holds out the bundle. Her eyes don’t leave yours.',
    commentsNum: 128,
    settings: { isTraitsHidden: true },
    answers: [
      answer(0, 'Thank her and put them away'),
      answer(1, 'Open the oldest one, here, in front of her', { ...paid, cost: 12 }),
      answer(2, 'Take her hand with the letters', { ...romantic, cost: 18 }),
    ],
  },
  {
    title: 'Choice, two answers and a hidden one',
    type: STORY_STATE.Choice,
    character: 'Wren',
    side: 'left',
    text: 'Who wrote them?',
    commentsNum: 7,
    settings: { isTraitsHidden: true },
    answers: [
      answer(0, 'Ask her'),
      answer(1, 'You already know', { isHidden: true }),
      answer(2, 'Keep it to yourself', { isDisabled: true }),
      answer(3, 'Let the sea have them', {
        type: 'paid',
        costType: 'heart',
        cost: 5,
        bonusContent: true,
        gold_border: true,
        trait_color: 'transparent',
      }),
    ],
  },
  {
    title: 'Message, left',
    type: STORY_STATE.Texting,
    place: 'marrow_lamp',
    side: 'left',
    characterName: 'Unknown number',
    text: 'don’t light the lamp tonight',
  },
  {
    title: 'Message, right',
    type: STORY_STATE.Texting,
    side: 'right',
    characterName: 'You',
    text: 'Who is this? And how do you know that I am up here? There is no signal on this island.',
  },
  {
    title: 'Two characters',
    type: STORY_STATE.Dialogue,
    place: 'marrow_kitchen',
    character: 'Hesper',
    side: 'left',
    characterName: 'Hesper',
    text: 'Sit. The tea is for whoever came back.',
  },
  {
    title: 'Ending',
    type: STORY_STATE.Ending,
    place: 'marrow_chapel',
    text: 'To be continued …',
  },
];
