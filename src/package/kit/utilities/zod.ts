import * as z from 'zod';

// Import `z` from here: by default Zod compiles its parsers from strings, which the content policy forbids.
z.config({ jitless: true });

export { z };
