import type { Call } from '../framework';

const KEPT = 100;

type Report = Record<string, unknown>;

/** Receives what the app reports of its failures, and shows the last ones. */
export const errorReports = {
  'POST /reports': ({ body, state }: Call<Report>) => {
    const reports = state.collection<Report>('error-reports');
    reports.set(`${Date.now()}-${reports.size}`, body);
    if (reports.size > KEPT) reports.delete(reports.keys().next().value as string);
    return {};
  },
  'GET /reports': ({ state }: Call) => [...state.collection<Report>('error-reports').values()].reverse(),
};
