import { sampleLibrary } from '../../services/sample-library';

/** The local store of a reader who has been through the first run and its prompts. */
export function pastFirstRun(name: string): Record<string, unknown> {
  return {
    user: { version: '3', name, tutorials: { avatar: true } },
    guest: true,
    // Without a style a book begins with the avatar choice.
    storyAvatarTypeByStoryUuid: Object.fromEntries(
      sampleLibrary().map(({ record }) => [record.id, 'authors']),
    ),
    // The goal dialog has had its showing of the day.
    dailygoalsdate: new Date().toISOString(),
    push_notifications_ftue_shown: true,
  };
}
