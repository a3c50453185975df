import { app } from './registry';

/** Runs a step whose failure is reported and stops nothing. Tells whether it succeeded. */
export async function attempt(name: string, step: () => unknown): Promise<boolean> {
  try {
    await step();
    return true;
  } catch (error) {
    console.warn(`[START] ${name} failed`, error);
    app.Managers.bugTracking?.captureException(error);
    return false;
  }
}
