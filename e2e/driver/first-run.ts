import { sampleLibrary } from '../../services/sample-library';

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
    push_notifications_ftue_shown: true,
  };
}
