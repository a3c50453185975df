/*
 * Opens the panel of one event with four kinds of data, from a full contest to none. Each press
 * makes an inner scope that owns one popup and its container, so closing a popup ends that scope
 * and leaves the page and its buttons in place.
 */
import './package/package.css';
import { El } from '../../src/core/elements';
import { Toast } from '../../src/core/ui/toast';
import type { PopupEvent } from '../../src/package/events-popup/events-popup';
import type { DevelopmentPage } from '../development-page';
import { examples } from '../examples';

const PRIZES = ['500 hearts', '200 hearts', '100 hearts', '20 hearts'].map(label => ({
  label,
  imagePath: '/assets/img/ui/icon-heart.svg',
}));

/**
 * The end is counted from the moment of the press, in milliseconds: 74 * 3600 seconds is three
 * days and two hours ahead. A prize count above four would still give four.
 */
const contest = (seconds: number, prizes: number): PopupEvent => ({
  title: 'A story by lantern light',
  endTime: Date.now() + seconds * 1000,
  description: 'One night, one market, one secret.\nWrite the first episode.',
  specialRequirements: 'At least three choices and two endings.',
  prizes: PRIZES.slice(0, prizes),
});

export const page: DevelopmentPage = {
  title: 'Events popup',
  group: 'Declarative screens',
  intro: 'The side panel of one event, with its countdown, rules and prizes.',
  async open(host, scope) {
    const { renderEventsPopup } = await import('../../src/package/events-popup/render-events-popup');
    if (scope.isEnded) return;
    const show = (eventData?: PopupEvent) => {
      const popup = scope.inner();
      const container = host.appendChild(El('div', 'package-overlay'));
      popup.add(
        renderEventsPopup({
          container,
          eventData,
          clickCTAButtonCallback: ({ title }) => void Toast.show({ title: `Accepted: ${title}` }),
          // Ending the inner scope is what closes the popup: it runs the clean-up that rendering
          // returned and removes the container.
          clickCloseButtonCallback: () => popup.end(),
        }),
      );
      popup.add(() => container.remove());
    };
    examples(host, 'Events', {
      'Days left, four prizes': () => show(contest(74 * 3600, 4)),
      'Ending now, two prizes': () => show(contest(10, 2)),
      'Only a description': () => show({ title: 'Open stage', description: 'Anything goes.' }),
      'No event': () => show(),
    });
  },
};
