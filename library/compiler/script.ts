import type { CheckOperator, FileAnswerType } from '../../contracts/story-content';

/** What a line of an episode's script says, before names are looked up. */
export type ScriptItem = { line: number } & (
  | { kind: 'step'; type: SpokenType; speech?: Speech; text: string; aside?: Aside }
  | { kind: 'choice'; speech: Speech; text: string; answers: ScriptAnswer[]; elimination?: Elimination }
  | { kind: 'scene'; scene: string }
  | { kind: 'remember'; change: 'set' | 'increase' | 'decrease'; memory: string; value: string }
  | { kind: 'show'; memory: string; places: string[] }
  | { kind: 'if'; condition: ScriptCondition; target: string }
  | { kind: 'else'; target: string }
  | { kind: 'when'; subject: WhenSubject; cases: WhenCase[] }
  | { kind: 'goto'; target: string }
);

export type SpokenType = 'Narrator' | 'Text' | 'Dialogue' | 'Thinking' | 'Texting' | 'Reaction' | 'Ending';

/** What happens besides while one line shows. */
export interface Aside {
  /** Another scene, for that line alone. */
  scene?: string;
  /** The game server may reward whoever gets here. */
  find?: string;
}

/** A round of a competition: every answer goes on to the same branch. */
export interface Elimination {
  target: string;
}

export interface Speech {
  alias: string;
  expression?: string;
  side?: 'left' | 'right';
}

export interface ScriptAnswer {
  line: number;
  text: string;
  target?: string;
  type: FileAnswerType;
  level?: number;
  bonus: boolean;
  /** In an elimination round: the answer survives, or it ends with these words. */
  isCorrect?: boolean;
  lastWords?: string;
  traits: string[];
  requirement?: { condition: ScriptCondition; otherwise: 'hide' | 'disable' };
}

export interface ScriptCondition {
  memory: string;
  operator: CheckOperator;
  value: string;
}

/** A memory whose value picks the case, or several of which the highest or lowest does. */
export type WhenSubject = { memory: string } | { extreme: 'max' | 'min'; memories: string[] };

export interface WhenCase {
  line: number;
  /** Absent for "else". */
  value?: string;
  target: string;
}

export interface ScriptBranch {
  line: number;
  name: string;
  scene?: string;
  items: ScriptItem[];
}
