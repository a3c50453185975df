/** The value of a JSON text, or null when it is none. */
export function getJSON<Value>(text: string): Value | null {
  try {
    return JSON.parse(text) as Value;
  } catch {
    return null;
  }
}
