import { autorun } from 'mobx';
import { expect, it } from 'vitest';
import { norvanStorage } from '../../storage/norvan-storage';
import { ChatStore } from './chat-store';

it('shows a text that returns after its reader has left the chat and come back', () => {
  norvanStorage.connect({} as never, { playerId: () => 'ann' } as never);
  const [left, open] = [new ChatStore(), new ChatStore()];
  const shown: string[] = [];
  autorun(() => shown.push(open.getEditMessageTextByChannel('lounge')));
  left.setEditMessageTextByChannel('lounge', 'Never sent');
  expect(shown).toEqual(['', 'Never sent']);
});
