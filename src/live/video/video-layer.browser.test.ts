/*
 * Checks by real hit testing who gets a tap where the host's switch lies: the switch while the
 * leaderboard's sheet is closed, the sheet once it is open. The stylesheets are imported because
 * the stacking order comes from them.
 */
import { expect, it, onTestFinished } from 'vitest';
import { El } from '../../core/elements';
import { html } from '../../core/markup';
import { Scope } from '../../core/scope';
import '../../core/theme.css';
import '../../core/ui/dialogs/modal.css';
import { RoomSheet } from '../cheers/room-sheet';
import '../leaderboard/leaderboard.css';
import { VideoLayer } from './video-layer';

it('lies over the leaderboard, and takes no tap from its open sheet', () => {
  const el = El('div', 'modal modal-leaderboard');
  const root = El('div', { id: 'app-view' }, El('div', 'modal-container', el));
  document.body.append(root);
  const scope = new Scope();
  onTestFinished(() => {
    scope.end();
    root.remove();
  });
  const layer = new VideoLayer(root);
  // Layer and switch both start hidden, and a hidden button has no box to hit.
  layer.el.classList.remove('removed');
  layer.hostSwitch.show(true);
  const button = layer.el.querySelector('button')!;
  const takesTap = () => {
    const { x, y } = button.getBoundingClientRect();
    // The point lies 9 pixels inside the corner and may hit a child of the button, hence
    // `contains`.
    return button.contains(document.elementFromPoint(x + 9, y + 9));
  };
  const sheet = new RoomSheet(scope, el, html`<section></section>`, () => {});
  expect(takesTap()).toBe(true);
  sheet.open();
  expect(takesTap()).toBe(false);
  sheet.close();
  expect(takesTap()).toBe(true);
});
