/*
 * Drives `Lifecycle` with a stubbed view but the real page stack and dialogs. The first test puts
 * one obstacle after another before a requested sync, until a clear way lets it reload; the second
 * counts session polls after two quick returns.
 */
import { expect, it, vi } from 'vitest';
import { raise } from '../../core/raise';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import { viewManager } from '../../core/ui/pages/view-manager';
import { app } from '../registry';
import type { AppView } from './app-view';
import { Lifecycle } from './lifecycle';

it('reloads for newer data only once nothing lies over the feed and no room is on its way', async () => {
  Object.assign(app, { user: { isTutorialComplete: () => true } });
  const reload = vi.fn();
  const navigation = { isBrowsing: false };
  const storage = { fetchUserGameData: vi.fn(async () => {}) };
  const lifecycle = new Lifecycle({
    initialized: true,
    navigation,
    options: { storage },
    reload,
  } as object as AppView);
  lifecycle.requestSync();

  navigation.isBrowsing = true;
  // The listener defers its check by a timeout, so the page pushed next already lies over the feed
  // by then.
  raise('norvan_screenchange');
  void viewManager.push(document.createElement('div'));
  lifecycle.requestSync();
  await new Promise(resolve => setTimeout(resolve, 20));
  expect(reload).not.toHaveBeenCalled();

  const dialog = new AlertModal();
  void dialog.open('An alert');
  viewManager.pop();
  lifecycle.requestSync();
  // Set before the dialog closes, so that no check finds the way free in between.
  app.isJoiningMultiplayer = true;
  dialog.close(undefined, true);
  lifecycle.requestSync();
  await new Promise(resolve => setTimeout(resolve, 20));
  expect(storage.fetchUserGameData).not.toHaveBeenCalled();

  // The next tap comes while the data is on its way.
  storage.fetchUserGameData.mockImplementationOnce(async () => {
    // The way was free when the pull began, so only the second look after it holds the reload
    // back; the request stays open.
    app.isJoiningMultiplayer = true;
  });
  app.isJoiningMultiplayer = false;
  await vi.waitFor(() => expect(app.isJoiningMultiplayer).toBe(true), 3000);
  await new Promise(resolve => setTimeout(resolve, 20));
  expect(reload).not.toHaveBeenCalled();

  app.isJoiningMultiplayer = false;
  await vi.waitFor(() => expect(reload).toHaveBeenCalledOnce(), 3000);
});

it.each([
  ['showcase', [[true]]],
  ['story', []],
  ['lobby', []],
])('polls the running sessions when the app comes back to the %s, as %j', (screenClassName, polls) => {
  const start = vi.fn();
  Object.assign(app.Managers, { streamsFeedManager: { start } });
  const lifecycle = new Lifecycle({ navigation: { screenClassName } } as AppView);
  lifecycle.comeBack();
  // Falls within the 1000 ms gap after the first return, so the showcase polls once.
  lifecycle.comeBack();
  expect(start.mock.calls).toEqual(polls);
});
