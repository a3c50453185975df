/*
 * Loads the pictures module and signs in side by side, then mounts the pictures into the page.
 */
import './package/package.css';
import { El } from '../../src/core/elements';
import type { DevelopmentPage } from '../development-page';
import { signIn } from '../sign-in';

export const page: DevelopmentPage = {
  title: 'Character pictures',
  group: 'Declarative screens',
  intro:
    'Characters from the layers that the story engine prepares, their faces, and a portrait cut from a picture.',
  async open(host, scope) {
    const [{ mountPictures }] = await Promise.all([import('./package/pictures-page'), signIn()]);
    // Mounts only if the page is still open after the wait; what mounting returns is handed to the
    // scope for the end.
    if (!scope.isEnded) scope.add(mountPictures(host.appendChild(El('div', 'package-page'))));
  },
};
