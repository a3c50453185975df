/*
 * Measures the real layout with the panel's styles loaded, at a width of 360 pixels, to see that a
 * long role text fits.
 */
import { expect, test } from 'vitest';
import '../../core/theme.css';
import '../../core/ui/controls.css';
import './story-top-panel.css';
import { createElement } from '../../core/markup';
import { partsOf } from '../../core/ui/parts';
import { storyTopPanel } from './story-top-panel.template';

test('a creator who hosts reads both shares, below a name on one line', () => {
  const panel = createElement(storyTopPanel);
  document.body.append(panel);
  const part = partsOf(panel);
  panel.style.width = '360px';
  part('story-top-panel-replay-button').hidden = true;
  part('stream-share-button').classList.remove('removed');
  part('host-name').textContent = 'Hana Montgomery Lee';
  const [name, role] = [part('player-host-name'), part('role')];
  // Taken before the role is filled in, to show afterwards that the longer text has not changed
  // the name's height.
  const oneLine = name.clientHeight;
  role.textContent = '70% to you / 30% to author';
  // Equal widths mean that nothing overflows sideways.
  expect(role.scrollWidth).toBe(role.clientWidth);
  // Less than a line: the last one's descenders.
  expect(role.scrollHeight - role.clientHeight).toBeLessThan(5);
  expect(name.clientHeight).toBe(oneLine);
  panel.remove();
});
