/*
 * Checks that follow buttons start from the following flag in the server's answer, even when the
 * local list of subscriptions is empty. Both tests mount a real view over stubbed gateway answers,
 * wait for its buttons to be drawn, and read their text.
 */
import { beforeEach, expect, it } from 'vitest';
import { FollowService } from '../account/follow-service';
import { app } from '../app/registry';
import { Scope } from '../core/scope';
import { FollowersListView } from './lists/followers-list-view';
import { ActivityTab } from './message-center/activity/activity-tab';
import '../core/theme.css';
import './message-center/message-center.css';

/**
 * One person for both answers; each adds the ids under its own spelling, player_id and creator_id
 * in the list, playerId and creatorId in the feed.
 */
const ines = { username: 'Ines', following: true };

beforeEach(() => {
  document.body.replaceChildren();
  // A list draws no rows without room for them.
  document.body.style.cssText = 'display: flex; flex-direction: column; height: 800px';
  // The list of the last login: either it failed, or the follow was made on another phone since.
  const list = {
    creatorSubscriptions: [] as number[],
    addLocalCreatorSubscription: (id: number) => void list.creatorSubscriptions.push(id),
    removeLocalCreatorSubscription() {},
  };
  // A new service over an empty list for each test, so a follow known to one can't carry over to
  // the next.
  app.follows = new FollowService({ list } as never);
  app.user = { userData: {} } as never;
  app.Managers.serverGateway = {
    getFollowingListForProfile: async () => ({
      profileFollowing: [{ ...ines, player_id: 'ines', creator_id: 7, avatar_url: '', is_creator: true }],
    }),
    getMessageCenterData: async () => ({
      messageData: [
        { type: 'follow', followItemId: 1, users: [{ ...ines, playerId: 'ines', creatorId: 7 }] },
      ],
      totalLength: 1,
    }),
    markActivityNotificationsAsSeen: async () => undefined,
    getMessageCenterQueueCount: async () => undefined,
    getPlayerMailCount: async () => undefined,
  } as never;
});

/**
 * Texts of the drawn buttons with this class, in document order; an empty array until rows appear,
 * which is why the tests poll.
 */
const buttons = (className: string) =>
  [...document.querySelectorAll(`.${className}`)].map(button => button.textContent!.trim());

it('begins as the server says in the list of those whom one follows', async () => {
  const view = new FollowersListView();
  document.body.append(view.getElement());
  view.getElement().style.flex = '1';
  view.setState({ listViewData: { tab: 'following' } });
  view.connected();
  await expect.poll(() => buttons('person-row__follow'), { timeout: 3000 }).toEqual(['Following']);
  view.disconnected();
});

it('begins as the server says in the activity feed', async () => {
  const scope = new Scope();
  const tab = new ActivityTab({ scope, el: document.body }, { onFirstPage() {} } as never);
  await tab.open();
  await expect.poll(() => buttons('activity__follow'), { timeout: 3000 }).toEqual(['Following']);
  scope.end();
});
