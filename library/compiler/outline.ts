import type { FaultList } from './faults';

/** A line "key: value" of a book file or an episode's head, with the lines indented below it. */
export interface OutlineEntry {
  key: string;
  value: string;
  line: number;
  entries: OutlineEntry[];
}

/** Reads indented "key: value" lines. A line without a colon continues the text of the line above it. */
export function parseOutline(lines: string[], faults: FaultList, firstLine = 1): Outline {
  const root: OutlineEntry = { key: '', value: '', line: firstLine, entries: [] };
  const open = [{ indent: -1, entry: root }];
  lines.forEach((text, position) => {
    const content = text.trim();
    const line = firstLine + position;
    if (!content || content.startsWith('//')) return;
    const indent = text.length - text.trimStart().length;
    while (open.at(-1)!.indent >= indent) open.pop();
    const parent = open.at(-1)!.entry;
    const match = /^([\w-]+):(?:\s+(.*))?$/.exec(content);
    if (match) {
      const entry = { key: match[1]!, value: match[2] ?? '', line, entries: [] };
      parent.entries.push(entry);
      open.push({ indent, entry });
    } else if (parent === root) {
      faults.add(line, `"${content}" is no "name: value" line`);
    } else {
      parent.value = `${parent.value} ${content}`.trim();
    }
  });
  return new Outline(root, faults);
}

/** Reads values out of an outline entry, and notes what is missing or unknown. */
export class Outline {
  constructor(
    readonly entry: OutlineEntry,
    private readonly faults: FaultList,
  ) {}

  get key(): string {
    return this.entry.key;
  }

  get value(): string {
    return this.entry.value;
  }

  get line(): number {
    return this.entry.line;
  }

  /** Refuses entries outside the list: a misspelt name would otherwise be lost in silence. */
  allow(...keys: string[]): this {
    for (const { key, line } of this.entry.entries) {
      if (!keys.includes(key)) this.fault(`"${key}" is unknown here; known: ${keys.join(', ')}`, line);
    }
    return this;
  }

  optional(key: string): Outline | undefined {
    const entry = this.entry.entries.find(each => each.key === key);
    return entry && new Outline(entry, this.faults);
  }

  text(key: string): string {
    const value = this.optional(key)?.value;
    if (!value) this.fault(`"${key}:" is missing`);
    return value ?? '';
  }

  number(key: string): number {
    const text = this.text(key);
    if (text && !/^\d+$/.test(text)) this.fault(`"${key}: ${text}" is no whole number`);
    return Number(text);
  }

  list(key: string): string[] {
    return splitList(this.optional(key)?.value ?? '');
  }

  children(key: string): Outline[] {
    return this.optional(key)?.all() ?? [];
  }

  all(): Outline[] {
    return this.entry.entries.map(entry => new Outline(entry, this.faults));
  }

  fault(message: string, line = this.line): void {
    this.faults.add(line, message);
  }
}

export function splitList(text: string): string[] {
  return text
    .split(',')
    .map(part => part.trim())
    .filter(Boolean);
}
