import { samplePromotions } from '../../services/community/promotions';
import { sampleLibrary } from '../../services/sample-library';

const PERMISSION = 'phone.notifications';

/** For `stored`: the phone receives pushes. */
export const ALLOWS_NOTIFICATIONS = { [PERMISSION]: 2 };
/** For `stored`: the phone hasn't been asked yet. */
export const UNASKED_FOR_NOTIFICATIONS = { [PERMISSION]: 0 };

/** Keeps the question for notifications and the sample promotions out of every journey's way, also a first run's. */
export const withoutInterruptions = () => ({
  push_notifications_ftue_shown: true,
  [PERMISSION]: 1,
  eventsdate: String(new Date()),
  eventsHistory: Object.fromEntries(
    samplePromotions().map(({ identifier }) => [identifier, { seen: false, loaded: Date.now() }]),
  ),
});

/** For `stored`: a phone just as it comes, with the question and the promotions. */
export const NOTHING_PRESET = Object.fromEntries(
  Object.keys(withoutInterruptions()).map(key => [key, undefined]),
);

/** The local store of a reader who has been through the first run and its prompts. */
export function pastFirstRun(name: string): Record<string, unknown> {
  return {
    user: { version: '3', name, tutorials: { avatar: true } },
    // The name goes to the server with the first upload.
    __DATA_WAITING__: ['user'],
    __DATA_EDITED__: name ? ['name'] : [],
    guest: true,
    // Without a style a book begins with the avatar choice.
    storyAvatarTypeByStoryUuid: Object.fromEntries(
      sampleLibrary().map(({ record }) => [record.id, 'authors']),
    ),
    // The goal dialog has had its showing of the day.
    dailygoalsdate: new Date().toISOString(),
    userHashtags: { hashtags: ['mystery'] },
    scrollGestureShown: '1',
  };
}
