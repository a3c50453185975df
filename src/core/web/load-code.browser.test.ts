/*
 * Asks for a stylesheet that the host lacks, and checks the error, the missing flag and that no
 * link remains.
 */
import { expect, it } from 'vitest';
import { isCodeMissing, loadCode } from './load-code';

it('tells that styles are missing for which the host answers with a page', async () => {
  await expect(loadCode(async () => 'code', ['lost/styles.css'])).rejects.toThrow('No styles');
  expect(isCodeMissing()).toBe(true);
  expect(document.querySelector('link[href="/lost/styles.css"]')).toBeNull();
});
