/*
 * Imports the kit when the page is opened, mounts it in a container of its own and leaves its
 * clean-up to the scope.
 */
import './package/package.css';
import { El } from '../../src/core/elements';
import type { DevelopmentPage } from '../development-page';

export const page: DevelopmentPage = {
  title: 'Declarative kit',
  group: 'Declarative screens',
  intro: 'Buttons, popups, the loading curtain and icons of the declarative screens.',
  async open(host, scope) {
    const { mountKit } = await import('./package/kit-page');
    if (!scope.isEnded) scope.add(mountKit(host.appendChild(El('div', 'package-page'))));
  },
};
