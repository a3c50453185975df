import { html } from '../../src/core/markup';
import { AlertModal } from '../../src/core/ui/dialogs/alert-modal';
import { AlertModalForceClick } from '../../src/core/ui/dialogs/alert-modal-force-click';
import { ConfirmModal } from '../../src/core/ui/dialogs/confirm-modal';
import { CurrencyErrorModal } from '../../src/core/ui/dialogs/currency-error-modal';
import { LoadingModal } from '../../src/core/ui/dialogs/loading-modal';
import { modalManager } from '../../src/core/ui/dialogs/modal-manager';
import { notificationModalInstance } from '../../src/core/ui/dialogs/notification-modal';
import { TextInputModal } from '../../src/core/ui/dialogs/text-input-modal';
import type { DevelopmentPage } from '../development-page';
import { examples, section } from '../examples';

const PICTURE = '/assets/design-library/loading/loading_1024_lunetide.jpg';

export const page: DevelopmentPage = {
  title: 'Dialogs',
  group: 'Interface',
  open(host) {
    const answer = section(host, 'Last answer');
    const ask = async (opening: Promise<unknown>) => {
      answer.textContent = '…';
      answer.textContent = JSON.stringify((await opening) ?? 'none');
    };

    examples(host, 'Questions', {
      'Plain question': () => ask(new ConfirmModal().open('Are you sure you want to EXIT the app?')),
      'With a title': () =>
        ask(
          new ConfirmModal().open('Your choices so far are kept.\nYou can come back at any time.', {
            headerLabel: 'Leave the story?',
            okLabel: 'Leave',
            cancelLabel: 'Stay',
          }),
        ),
      'With a picture': () =>
        ask(
          new ConfirmModal().open('Play the next episode together?', {
            headerLabel: 'Mira invites you',
            image: { src: PICTURE },
          }),
        ),
    });

    examples(host, 'Messages', {
      Alert: () => ask(new AlertModal().open('This story was taken down by its author.')),
      'Forced alert': () =>
        ask(
          new AlertModalForceClick().open('This version of the app is too old to go on.', {
            headerLabel: 'Time for an update',
            okLabel: 'Update now',
          }),
        ),
      Notice: () => ask(notificationModalInstance('The link was copied.').open()),
      'No hearts': () => ask(new CurrencyErrorModal('You need 12 more hearts for this choice.', true).open()),
      Loading: () => {
        const loading = new LoadingModal();
        void ask(loading.open());
        setTimeout(() => loading.close(undefined, true), 2000);
      },
      'From a record': () =>
        modalManager.open(
          { title: 'Purchase complete', body: html`<p>120 hearts are yours.</p>`, cancelable: true },
          value => ask(Promise.resolve(value)),
        ),
    });

    examples(host, 'Input', {
      'Name, 1 to 24 letters': () => {
        const dialog = new TextInputModal();
        dialog.minLength = 1;
        dialog.maxLength = 24;
        return ask(dialog.open({ title: 'What is your name?', input: { placeholder: 'Your name' } }));
      },
      'Refused by a server': () => {
        const dialog = new TextInputModal();
        dialog.handleSubmit = async () => {
          await new Promise(resolve => setTimeout(resolve, 1000));
          throw new Error('This code has been used already.');
        };
        return ask(
          dialog.open({
            title: 'Redeem a code',
            message: 'You find it on your card.',
            label: { text: 'Code' },
          }),
        );
      },
      'E-mail': () => ask(new TextInputModal().open({ title: 'Your e-mail', value: 'mira@' }, 'email')),
    });
  },
};
