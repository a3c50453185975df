import { REQUEST_PATIENCE } from '../../config/timers';
import { addTimeout } from '../../core/timing/waits';
import { app } from '../registry';

/** An update is required, or the servers have a maintenance break. The server clients show the prompt. */
const REFUSALS = [499, 503];

/** Whether a story or a lobby may open. A check that merely fails stops nobody. */
export function passesBuildCheck(): Promise<boolean> {
  return addTimeout(app.Managers.serverGateway.checkBuildVersion(), REQUEST_PATIENCE).then(
    () => true,
    (error: { status?: number }) => !REFUSALS.includes(error.status ?? 0),
  );
}
