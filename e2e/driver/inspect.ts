import axe from 'axe-core';
import type { Phone } from './phone';

/** What axe-core finds serious or critical on the page as it stands, a line for each element. */
export async function accessibilityFaults({ page }: Phone, ignoredRules: string[] = []): Promise<string[]> {
  // The content policy refuses a script element, but not what the driver evaluates.
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe.source);
  const { violations } = await page.evaluate(
    rules => (window as unknown as { axe: typeof axe }).axe.run({ rules, resultTypes: ['violations'] }),
    Object.fromEntries(ignoredRules.map(rule => [rule, { enabled: false }])),
  );
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html.replace(/\s+/g, ' ').slice(0, 140)}`));
}
