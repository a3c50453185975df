import { IS_LOCAL } from '../../config/environments';
import { askService } from './ask-service';

/** Whatever a phone would send goes to the stand-in's outbox. */
export async function sendToOutbox(item: Record<string, unknown>) {
  if (IS_LOCAL) await askService('/dev/outbox', item).catch(() => undefined);
}
