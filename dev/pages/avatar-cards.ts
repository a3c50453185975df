/*
 * Mounts the avatar cards with two avatars and keeps their state in the props alone. `propsFor`
 * builds props whose callbacks remember the current name and picture, and each callback renders
 * the cards again with new props. The avatar system is loaded before the modules that draw with it
 * are imported.
 */
import './package/package.css';
import { AVATAR_STYLES } from '../../src/avatar/player/avatar-styles';
import { loadAvatarSystem } from '../../src/avatar/system/load-avatar-system';
import { El } from '../../src/core/elements';
import type { UserAvatarCardsProps } from '../../src/package/avatar-cards/user-avatar-cards';
import type { DevelopmentPage } from '../development-page';

const PICTURE = '/assets/img/ui/error-marker.jpg';

export const page: DevelopmentPage = {
  title: 'Avatar cards',
  group: 'Declarative screens',
  intro: 'The name form and the cards of the own profile. The button of a card adds or removes its picture.',
  async open(host, scope) {
    await loadAvatarSystem();
    const { AvatarCanvasElement } = await import('../../src/avatar/views/avatar-canvas-element');
    const { renderUserAvatarCards } = await import('../../src/package/avatar-cards/render-user-avatar-cards');
    // The page may have been left during the waits above; mounting now would come after its scope
    // has ended.
    if (scope.isEnded) return;
    const propsFor = (name: string, image: string): UserAvatarCardsProps => ({
      initialAvatarName: name,
      avatars: [
        { style: AVATAR_STYLES.NORVAN, properties: { type: 'female' } },
        { style: AVATAR_STYLES.CUSTOM, properties: { type: 'custom', image } },
      ],
      drawAvatarIntoElement: AvatarCanvasElement.drawAvatarIntoElement,
      // An empty name falls back to the one before. `cards` is assigned further down, so this
      // callback can run only once the first rendering has returned.
      onAvatarNameChange: next => cards.rerenderWithProps(propsFor(next || name, image)),
      // Switches between no picture and the sample one, keeping the name: after a change from Alex
      // to Sam, these props hold Sam.
      onCustomAvatarCustomizeClick: () =>
        cards.rerenderWithProps(propsFor(name, image ? '' : location.origin + PICTURE)),
    });
    const container = host.appendChild(El('div', 'package-page'));
    const cards = renderUserAvatarCards({ container, ...propsFor('Alex', '') });
    scope.add(cards.unmount);
  },
};
