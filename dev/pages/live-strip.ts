/*
 * Imports the strip examples when the page is opened, mounts them in a new container and leaves
 * their clean-up to the scope, unless that has ended.
 */
import './package/package.css';
import { El } from '../../src/core/elements';
import type { DevelopmentPage } from '../development-page';

export const page: DevelopmentPage = {
  title: 'Live-session strip',
  group: 'Declarative screens',
  intro:
    'Its three forms. Without sessions only the permanent one shows; a closed one on the feed leaves a pill.',
  async open(host, scope) {
    const { mountStrips } = await import('./package/strip-page');
    if (!scope.isEnded) scope.add(mountStrips(host.appendChild(El('div', 'package-page'))));
  },
};
