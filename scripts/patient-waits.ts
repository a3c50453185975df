import { vi } from 'vitest';

// These two give up after a second, and unlike `expect.poll` have no setting for it.
const PATIENCE = { timeout: 30_000 };
const { waitFor, waitUntil } = vi;
vi.waitFor = (check, options = PATIENCE) => waitFor(check, options);
vi.waitUntil = (check, options = PATIENCE) => waitUntil(check, options);
