/** Tells the story engine's ids from the game server's older whole numbers. */
export const isUUID = (id: unknown): id is string => typeof id === 'string' && id.includes('-');
