import { Toast } from '../core/ui/toast';

/** The answer to a tap that leads to something that this build lacks. */
export function tellNotAvailable() {
  void Toast.show({ title: 'Not available yet' });
}
