/** The flag service's answers for one player. */
export interface FlagAnswers {
  gates: Record<string, boolean>;
  /** The group that the player is in, and its parameters. */
  experiments: Record<string, { values: Record<string, unknown>; ruleId: string }>;
}

export interface FlagServiceApi {
  '/initialize': {
    request: { clientKey: string; user: { userID: string }; tier: string };
    answer: FlagAnswers;
  };
  '/event': {
    request: { name: string; value?: string | number; metadata?: Record<string, unknown> };
    answer: unknown;
  };
}
