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

/** The places where one of these texts would lose its order if it ran from right to left. */
export const textsWithoutDirection = ({ page }: Phone, texts: string[]): Promise<string[]> =>
  page.evaluate(known => {
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    const found: string[] = [];
    while (walker.nextNode()) {
      const text = walker.currentNode.textContent!.trim();
      const element = walker.currentNode.parentElement!;
      if (known.includes(text) && !element.closest('[dir=auto]'))
        found.push(element.parentElement!.outerHTML.slice(0, 200));
    }
    return found;
  }, texts);
