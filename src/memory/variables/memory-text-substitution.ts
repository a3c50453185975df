import { escapeText } from '../../core/markup';
import type { IMemoryValueResolver } from './memory-bank';

/** Puts the values of memories into story texts. */
export class MemoryTextSubstitution {
  /** The text is clean markup; a value goes in as text. A name without a value stays as written. */
  substituteMemoriesWithTheirCurrentValues(text: string, resolver: IMemoryValueResolver): string {
    return text.replace(/\{([^}]+)\}/g, (placeholder, name: string) => {
      const value = resolver.getCurrentValue(name);
      return value === undefined || value === null ? placeholder : escapeText(String(value));
    });
  }
}
