const template_expr = /\{(\w+)\}/;

type Values = Readonly<Record<string, unknown>>;

/**
 * Compiles a text with "{name}" placeholders. The result fills it, or gives null when a value is missing or
 * empty: half a file name names no file.
 */
export function template(text: string): (values: Values) => string | null {
  // Literals and names take turns.
  const parts = text.split(template_expr);
  return values => {
    let filled = '';
    for (const [index, part] of parts.entries()) {
      const value = index % 2 ? values[part] : part;
      if (index % 2 && !value) return null;
      filled += value;
    }
    return filled;
  };
}
