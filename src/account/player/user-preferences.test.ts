/*
 * Checks the choices that the player model keeps in step with the server: preferred tags, the
 * steamy setting, followed creators and daily goals. Each test sets what the device has stored and
 * how the server answers, then looks at the model, the store and the calls made. Several cases
 * turn on timing, such as two questions at once or a server that is away.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { fakePartners } from '../testing/fake-partners';
import { User } from './user';

beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
});

const start = (entries?: Record<string, unknown>) => {
  const partners = fakePartners(entries);
  return { partners, user: new User(partners) };
};

// The server's list may come bare or wrapped once more. Both hold the device's tags in another
// order, which must not be logged as a change.
test.each([{ hashtags: ['drama', 'romance'] }, { hashtags: { hashtags: ['drama', 'romance'] } }])(
  'preferred tags arrive as %o',
  async preference => {
    const { partners, user } = start({ userHashtags: { hashtags: ['romance', 'drama'] } });
    partners.server.getUserHashtags.mockResolvedValue({ hashtags: preference });
    await user.loadUserHastags();
    expect(partners.analytics.logEvent).not.toHaveBeenCalled();
    user.setUserHashtags({ hashtags: [] });
    user.setUserHashtags({ hashtags: ['crime'] });
    expect(user.userHashtags).toEqual({ hashtags: ['crime'] });
    // The tags are logged as JSON text, not as an array.
    expect(partners.analytics.logEvent).toHaveBeenCalledWith('category_preference_set', {
      categories: '["crime"]',
      changed: true,
    });
  },
);

// Steamy content is shown unless the device or the server says otherwise. That default is saved
// and sent only when the server answered without a setting. If the request failed, nothing is
// stored, so the default isn't mistaken for a choice.
test.each([
  { known: 'on the device', entries: { showNsfwContent: false }, answer: {}, shown: false, stored: 'false' },
  { known: 'to the server', answer: { hashtags: { showNsfwContent: false } }, shown: false, stored: 'false' },
  { known: 'to nobody', answer: { hashtags: {} }, shown: true, stored: 'true' },
  { known: 'to a server that is away', answer: undefined, shown: true, stored: null },
])('the steamy setting is known $known', async ({ entries, answer, shown, stored }) => {
  const { partners, user } = start(entries);
  if (answer) partners.server.getUserHashtags.mockResolvedValue(answer);
  else partners.server.getUserHashtags.mockRejectedValue(new Error('away'));
  // Two questions at the same time must agree.
  expect(await Promise.all([user.showUserNsfwContent(), user.showUserNsfwContent()])).toEqual([shown, shown]);
  expect(partners.store.get('showNsfwContent')).toBe(stored);
  expect(partners.server.updateUserNsfwSettings.mock.calls.length > 0).toBe(stored === 'true');
});

test('a follow made while the list loads is in the list', async () => {
  const { user } = start();
  // Not awaited yet, so that the follows below happen while the request is still open.
  const load = user.loadCreatorSubscriptions();
  user.addLocalCreatorSubscription('42');
  user.addLocalCreatorSubscription('abc');
  await load;
  user.addMultipleLocalCreatorSubscriptions([7, 7, 8]);
  user.removeLocalCreatorSubscription(42);
  // The newest follow comes first and the repeated 7 stands once. The id "abc" is not in the list,
  // and the number 42 removes what was added as text.
  expect(user.creatorSubscriptions).toEqual([8, 7]);
});

// A player without a name is not asked about, even with the feature on. For Mina the feature alone
// gives empty progress without a request; Bo's second flag, set to show, leads to one.
test.each([
  { name: '', flags: { enable_daily_goals_feature: true }, goals: undefined, isAsked: false },
  { name: 'Mina', flags: {}, goals: undefined, isAsked: false },
  { name: 'Mina', flags: { enable_daily_goals_feature: true }, goals: {}, isAsked: false },
  {
    name: 'Bo',
    flags: { enable_daily_goals_feature: true, daily_goals_existing_users: 'show' },
    goals: undefined,
    isAsked: true,
  },
])('daily goals of $name with $flags', async ({ name, flags, goals, isAsked }) => {
  const { partners, user } = start({ user: { version: '3', name } });
  // A flag that the row doesn't list resolves to undefined.
  partners.flags.get.mockImplementation(async flag => (flags as Record<string, unknown>)[flag]);
  await user.loadDailyGoals();
  expect(user.getDailyGoalsProgress()).toEqual(goals);
  expect(partners.server.getDailyGoals.mock.calls.length > 0).toBe(isAsked);
  expect(partners.takeDailyGoals).not.toHaveBeenCalled();
});

test('the daily goals are asked for until the server answers', async () => {
  // The clock is faked before the model exists, so that its wait for another try can be skipped.
  vi.useFakeTimers();
  const { partners, user } = start({ user: { version: '3', name: 'Mina' } });
  partners.flags.get.mockResolvedValue('show');
  // Only the first request fails; the next gets the partner's usual answer.
  partners.server.getDailyGoals.mockRejectedValueOnce(new Error('away'));
  await user.loadDailyGoals();
  expect(user.awaitsDailyGoals).toBe(true);
  await vi.advanceTimersByTimeAsync(60_000);
  // Two requests in all: once answered, the model stops asking.
  expect([user.awaitsDailyGoals, partners.server.getDailyGoals.mock.calls.length]).toEqual([false, 2]);
  vi.useRealTimers();
});
