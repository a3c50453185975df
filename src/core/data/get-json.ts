/** The value of a JSON text, or null when it is none. */
export function getJSON<Value>(text: string): Value | null {
  try {
    return JSON.parse(text) as Value;
  } catch {
    return null;
  }
}

/** A copy that can be written as JSON: an object inside itself becomes null. */
export function decycle(value: unknown, ancestors: readonly unknown[] = []): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (ancestors.includes(value)) return null;
  const copy = (inner: unknown) => decycle(inner, [...ancestors, value]);
  if (Array.isArray(value)) return value.map(copy);
  return Object.fromEntries(Object.entries(value).map(([name, inner]) => [name, copy(inner)]));
}
