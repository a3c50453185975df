/*
 * Opens each kind of dialog from a button and writes its answer into one line at the bottom of the
 * page. Nearly everything goes through `ask`, which takes the promise of an opened dialog, shows
 * that it is waiting and then shows what the promise gave. Entries are either a function alone or
 * a pair of a short remark and a function. Limits and handlers of a dialog are set before it is
 * opened.
 */
import { El } from '../../src/core/elements';
import { html } from '../../src/core/markup';
import { sleep } from '../../src/core/timing/waits';
import { AlertModal } from '../../src/core/ui/dialogs/alert-modal';
import { AlertModalForceClick } from '../../src/core/ui/dialogs/alert-modal-force-click';
import { ConfirmModal } from '../../src/core/ui/dialogs/confirm-modal';
import { CurrencyErrorModal } from '../../src/core/ui/dialogs/currency-error-modal';
import { LoadingModal } from '../../src/core/ui/dialogs/loading-modal';
import { modalManager } from '../../src/core/ui/dialogs/modal-manager';
import { notificationModalInstance } from '../../src/core/ui/dialogs/notification-modal';
import { TextInputModal } from '../../src/core/ui/dialogs/text-input-modal';
import type { DevelopmentPage } from '../development-page';
import { examples } from '../examples';
import './dialogs.css';

const COVER = '/images/covers/marrow-square-small.jpg';

/**
 * The keys are strings because `ask` turns an answer into text before looking it up: a boolean
 * true is found as “true”, and a missing answer as “undefined”.
 */
const NAMES: Record<string, string> = { true: 'OK', false: 'Cancel', undefined: 'nothing' };

export const page: DevelopmentPage = {
  title: 'Dialogs',
  group: 'Interface',
  intro: 'Escape and the back button leave a dialog, too. The last answer stands below.',
  open(host) {
    // Created first because `ask` writes to it, though it is added to the page last. The status
    // role lets assistive technology announce each change.
    const answer = El('p', { className: 'dialogs-answer', role: 'status' }, 'No answer yet');
    // Takes a dialog that is already opening, so the waiting text appears while it is on the
    // screen. An answer of true reads “Answered: OK”; a typed Mira is not among the names and is
    // shown in quotes.
    const ask = async (opening: Promise<unknown>) => {
      answer.textContent = 'Waiting for an answer…';
      const value = String(await opening);
      answer.textContent = `Answered: ${NAMES[value] ?? `“${value}”`}`;
    };

    examples(host, 'Questions', {
      'Plain question': () => ask(new ConfirmModal().open('Are you sure you want to EXIT the app?')),
      'With a title': [
        'and labels of its own',
        () =>
          ask(
            new ConfirmModal().open('Your choices so far are kept.\nYou can come back at any time.', {
              headerLabel: 'Leave the story?',
              okLabel: 'Leave',
              cancelLabel: 'Stay',
            }),
          ),
      ],
      'With a picture': () =>
        ask(
          new ConfirmModal().open('Read the first episode together?', {
            headerLabel: 'Mira invites you',
            okLabel: 'Join',
            cancelLabel: 'Not now',
            image: { src: COVER, alt: 'Cover of the book' },
          }),
        ),
    });

    // The last entry opens a plain record through the manager, which answers by a callback. The
    // promise around it passes its `resolve` as that callback, so `ask` can wait for it like for
    // the others.
    examples(host, 'Messages', {
      Alert: () => ask(new AlertModal().open('This story was taken down by its author.')),
      'Forced alert': [
        'only its button closes it',
        () =>
          ask(
            new AlertModalForceClick().open('This version of the app is too old to go on.', {
              headerLabel: 'Time for an update',
              okLabel: 'Update now',
            }),
          ),
      ],
      Notice: [
        'closes by itself after 2.5 seconds',
        () => ask(notificationModalInstance('The link was copied.').open()),
      ],
      'No hearts': () => ask(new CurrencyErrorModal('You need 12 more hearts for this choice.', true).open()),
      Loading: [
        'for two seconds',
        () => {
          // Kept in a variable because the timer closes this very dialog.
          const loading = new LoadingModal();
          // Not awaited: the promise settles only once the dialog closes, and waiting for it here
          // would keep the timer below from ever being set.
          void ask(loading.open());
          setTimeout(() => loading.close(undefined, true), 2000);
        },
      ],
      'From a record': [
        'markup in place of a class',
        () =>
          ask(
            new Promise(resolve =>
              modalManager.open(
                {
                  title: 'Purchase Complete',
                  body: html`<p>120 hearts are yours.</p>`,
                  cancelable: true,
                },
                resolve,
              ),
            ),
          ),
      ],
    });

    examples(host, 'Input', {
      'A name': [
        '1 to 24 letters',
        () => {
          // Both limits are in place before the dialog opens, giving a range from 1 to 24.
          const dialog = new TextInputModal();
          dialog.minLength = 1;
          dialog.maxLength = 24;
          return ask(dialog.open({ title: 'What is your name?', input: { placeholder: 'Your name' } }));
        },
      ],
      'A code': [
        'that the server refuses',
        () => {
          const dialog = new TextInputModal();
          dialog.minLength = 1;
          // Stands in for a server that refuses every code. The second of waiting leaves time to
          // see the dialog while it is submitting, and the thrown error then supplies the message
          // of the refusal.
          dialog.handleSubmit = async () => {
            await sleep(1000);
            throw new Error('This code has been used already.');
          };
          return ask(
            dialog.open({
              title: 'Redeem a code',
              message: 'You find it on your card.',
              label: { text: 'Code' },
              buttonPrimary: { text: 'Redeem' },
              buttonSecondary: { text: 'Not now' },
            }),
          );
        },
      ],
      'An e-mail address': [
        'with an error from the start',
        () =>
          ask(
            new TextInputModal().open(
              { title: 'Your e-mail', value: 'mira@', error: { text: 'This address is incomplete' } },
              'email',
            ),
          ),
      ],
    });
    // Added after the three groups, so the answer stands below all the buttons.
    host.append(answer);
  },
};
