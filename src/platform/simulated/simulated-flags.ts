import type { FlagAnswers, FlagServiceApi } from '../../../contracts/flag-service';
import { REPORTING_PATIENCE } from '../../config/timers';
import type { FlagsPort } from '../ports/flags-port';
import { askService } from './ask-service';

/** Events wait, so that they take no connection from the screen that caused them. */
const EVENT_DELAY = 2000;

const post = <Path extends keyof FlagServiceApi>(path: Path, body: FlagServiceApi[Path]['request']) =>
  askService<FlagServiceApi[Path]['answer']>(`/flags${path}`, body, AbortSignal.timeout(REPORTING_PATIENCE));

/** The flag service's client on a desktop browser's phone. */
export function simulatedFlags(): FlagsPort {
  let answers: FlagAnswers = { gates: {}, experiments: {} };
  return {
    async initialize(clientKey, user, { environment: { tier } }) {
      answers = await post('/initialize', { clientKey, user, tier });
    },
    checkGate: name => answers.gates[name],
    getExperiment: name => answers.experiments[name],
    logEvent: (name, value, metadata) =>
      void setTimeout(() => post('/event', { name, value, metadata }).catch(() => undefined), EVENT_DELAY),
  };
}
