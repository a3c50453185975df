/**
 * The number in a price text such as "$4.99", "4,99 €" or "1.234,50 kr". A last separator before one or two
 * digits is the decimal mark, every other one separates thousands. Without digits the price is 0.
 */
export function parsePrice(text: string): number {
  const number = text.match(/-?\d(?:[\d.,'’\s]*\d)?/)?.[0].replace(/['’\s]/g, '') ?? '0';
  const [, whole = number, decimals = ''] = number.match(/^(.*)[.,](\d{1,2})$/) ?? [];
  return Number(`${whole.replace(/[.,]/g, '')}.${decimals || '0'}`);
}
