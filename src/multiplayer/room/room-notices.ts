export const STREAM_FINISHED = 'This stream is finished, start your own!';
export const REMOVED_BY_HOST = 'The host removed you from this session';
/** How long the reason for a shut-down shows. */
export const SHUT_DOWN_NOTICE_MS = 5000;
