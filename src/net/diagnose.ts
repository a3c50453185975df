import type { ServerError } from './server-error';

const CAUSES: Record<string, string> = {
  0: 'Not connect.\n Verify Network.',
  404: 'Requested page not found. [404]',
  500: 'Internal Server Error [500].',
  parsererror: 'Requested JSON parse failed.',
  timeout: 'Time out error.',
  abort: 'Ajax request aborted.',
};

/** Writes the likely cause of a failed request to the console; its status counts before its kind. */
export function diagnosejqXHR(
  { status, errorCode, originalMessage = '' }: ServerError,
  kind = errorCode === 'unreadable' ? 'parsererror' : '',
) {
  console.error(
    `diagnosis: jqXHR! ${CAUSES[status] ?? CAUSES[kind] ?? `Uncaught Error.\n${originalMessage}`}`,
  );
}
