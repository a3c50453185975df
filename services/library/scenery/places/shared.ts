/*
 * Exports a record of places that starts out empty.
 */
import type { Place } from '../painter';
export const shared: Record<string, Place> = {};
