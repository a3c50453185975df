/** The same for two values exactly when they are of the same kind: "Number", "Null", "Array", "Set", … */
const getType = (value: unknown) => Object.prototype.toString.call(value).slice(8, -1);

type Difference = [unknown, unknown] | null;
type Fields = Record<string, unknown>;

/** The differing parts of both values, or null when they are deeply equal. */
export function diffObjects(one: unknown, other: unknown): Difference {
  if (getType(one) !== getType(other)) return [one, other];
  if (typeof one !== 'object' || one === null) return Object.is(one, other) ? null : [one, other];
  if (one instanceof Set && other instanceof Set) {
    const onlyInOne = [...one].filter(member => !other.has(member));
    const onlyInOther = [...other].filter(member => !one.has(member));
    return onlyInOne.length || onlyInOther.length ? [onlyInOne, onlyInOther] : null;
  }
  const parts: [Fields, Fields] = [{}, {}];
  for (const key of new Set([...Object.keys(one), ...Object.keys(other as object)])) {
    const difference = diffObjects((one as Fields)[key], (other as Fields)[key]);
    if (difference) [parts[0][key], parts[1][key]] = difference;
  }
  return Object.keys(parts[0]).length ? parts : null;
}

/** The same items in the same places. */
export const areArraysIdentical = (one: readonly unknown[], other: readonly unknown[]) =>
  one.length === other.length && one.every((item, index) => item === other[index]);
