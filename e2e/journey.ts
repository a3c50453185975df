import { afterAll, onTestFinished } from 'vitest';
import type { ServicesOptions } from '../services/plumbing/start';
import { closeBrowsers } from './driver/browser';
import type { Phone, PhoneOptions } from './driver/phone';
import { StandIn } from './driver/stand-in';

afterAll(closeBrowsers);

/** Servers for this test alone. They and their phones end with it. */
export async function openStandIn(options?: ServicesOptions): Promise<StandIn> {
  const standIn = await StandIn.start(options);
  onTestFinished(async ({ task }) => {
    if (task.result?.state === 'fail') await standIn.keepEvidence(task.name);
    await standIn.stop();
  });
  return standIn;
}

/** One phone with servers of its own; `phone.standIn.phone()` adds another. */
export async function openPhone({
  services,
  ...options
}: PhoneOptions & { services?: ServicesOptions } = {}): Promise<Phone> {
  return (await openStandIn(services)).phone(options);
}
