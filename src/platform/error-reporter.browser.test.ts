/*
 * Runs one reporter against a stubbed fetch and reads the reports back from the request bodies, in
 * sending order. A single sequence covers a cause chain, tags inside and outside a scope, an
 * ignored message and an uncaught window error.
 */
import { expect, test, vi } from 'vitest';
import { ErrorReporter } from './error-reporter';

test('reports failures with their causes and circumstances', () => {
  const sent = vi.spyOn(window, 'fetch').mockResolvedValue(new Response());
  const reports = () => sent.mock.calls.map(([, request]) => JSON.parse(String(request?.body)));
  const reporter = new ErrorReporter();
  reporter.initialize({
    dsn: 'https://errors.example',
    environment: 'test',
    release: '1',
    ignoreErrors: ['ResizeObserver'],
    beforeSend: report => report,
  });
  reporter.addBreadcrumb({ timestamp: 1, message: 'opened', category: 'custom', level: 'info' });
  reporter.setTag('kept', 'yes');
  reporter.withScope(scope => {
    scope.setTag('screen', 'story');
    reporter.captureException(new Error('outer', { cause: new Error('inner') }));
  });
  reporter.captureMessage('done');
  reporter.captureException(new Error('ResizeObserver loop'));
  // The listener that initialize has put on the window takes this to captureException.
  window.dispatchEvent(new ErrorEvent('error', { error: new TypeError('nobody caught it') }));

  const [first, second, third, ...rest] = reports();
  expect(first.exception.values).toMatchObject([{ value: 'outer' }, { value: 'inner' }]);
  expect(first.breadcrumbs).toMatchObject([{ message: 'opened' }]);
  expect(first.tags).toEqual({ kept: 'yes', screen: 'story' });
  expect(second).toMatchObject({ message: 'done', tags: { kept: 'yes' } });
  expect(third.exception.values).toMatchObject([{ type: 'TypeError', value: 'nobody caught it' }]);
  // Four failures and messages give three reports, because the ResizeObserver text matches
  // ignoreErrors and returns before fetch.
  expect(rest).toEqual([]);
  sent.mockRestore();
});
