/*
 * Shows centred one-button alerts and keeps the open ones in a list, oldest first, so that they
 * can also be closed from elsewhere.
 */
import { NativeDialog } from './native-dialog';

const showing: NativeDialog[] = [];

/** A phone's native alert. */
export async function simulatedAlert(title: string, message: string, button: string): Promise<void> {
  const alert = new NativeDialog(title, 'centre');
  alert.add('h2', { textContent: title });
  alert.add('p', { textContent: message });
  alert.addAnswer(button, '', 'main');
  showing.push(alert);
  await alert.show();
  showing.splice(showing.indexOf(alert), 1);
}

export async function dismissSimulatedAlerts(which: 'newest' | 'all') {
  // Closing settles the alert's own call above, which then takes it off the list.
  for (const { el } of showing.slice(which === 'all' ? 0 : -1)) el.close();
}
