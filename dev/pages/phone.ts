/*
 * Prints the device and build details of the current platform and offers a button that calls its
 * native alert.
 */
import { html, setMarkup } from '../../src/core/markup';
import { platform } from '../../src/platform/platform';
import type { DevelopmentPage } from '../development-page';

export const page: DevelopmentPage = {
  title: 'The simulated phone',
  group: 'Ground',
  open(host, scope) {
    const { device, build } = platform;
    setMarkup(
      host,
      html`<p>${device.model}, player ${device.sharedId}, version ${build.version}</p>
        <button type="button">Show a native alert</button>`,
    );
    // The button exists once setMarkup has run, so the listener comes after it. On a platform
    // without alert the tap does nothing.
    scope.listen(host.querySelector('button') as HTMLElement, 'click', () =>
      platform.alert?.('Norvan', 'Your story is waiting.', 'OK'),
    );
  },
};
