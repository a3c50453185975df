/*
 * Exports an empty table that maps names to places.
 */
import type { Place } from '../painter';
export const saffron: Record<string, Place> = {};
