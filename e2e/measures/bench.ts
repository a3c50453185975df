import type { ServicesOptions } from '../../services/plumbing/start';
import type { StandIn } from '../driver/stand-in';

export interface Row {
  name: string;
  value: number;
  /** The most that the value should be. */
  limit?: number;
}

/** What every file in e2e/benches exports under the name `bench`. */
export interface Bench {
  /** Measures the build that also has the development index, not the one that ships. */
  development?: boolean;
  services?: ServicesOptions;
  run(standIn: StandIn): Promise<Row[]>;
}

export const percentile = (values: number[], share: number) =>
  values.toSorted((a, b) => a - b)[Math.min(values.length - 1, Math.floor(values.length * share))] ??
  Number.NaN;

export const median = (values: number[]) => percentile(values, 0.5);
