/** The local store of a reader who has been through the first run and its prompts. */
export function pastFirstRun(name: string): Record<string, unknown> {
  return {
    user: { version: '3', name, tutorials: { avatar: true } },
    guest: true,
    push_notifications_ftue_shown: true,
  };
}
