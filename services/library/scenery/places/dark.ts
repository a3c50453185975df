/*
 * Exports a table of places by name, with no entries.
 */
import type { Place } from '../painter';
export const dark: Record<string, Place> = {};
