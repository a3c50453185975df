export interface Experiment {
  /** The parameters of the player's group. */
  values: Record<string, unknown>;
  /** Names the group. */
  ruleId: string;
}

/** The feature-flag and experiment service's client. */
export interface FlagsPort {
  /** Takes the answers for one player; fails when the service can't be reached. */
  initialize(
    clientKey: string,
    user: { userID: string },
    options: { environment: { tier: string } },
  ): Promise<void>;
  /** Nothing when the service has no answer. */
  checkGate(name: string): boolean | undefined;
  /** Nothing when the service has no answer. */
  getExperiment(name: string): Experiment | undefined;
  logEvent(name: string, value?: string | number, metadata?: Record<string, unknown>): void;
}
