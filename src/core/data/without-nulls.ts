/** A copy of parsed JSON in which a null is as good as absent. What lies under the `kept` names stays as it is. */
export function withoutNulls<Value>(value: Value, kept: readonly string[] = []): Value {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value))
    return value.filter(item => item !== null).map(item => withoutNulls(item, kept)) as Value;
  const entries = Object.entries(value)
    .filter(([, inner]) => inner !== null)
    .map(([name, inner]) => [name, kept.includes(name) ? inner : withoutNulls(inner, kept)]);
  return Object.fromEntries(entries);
}
