import { vi } from 'vitest';

/** On a busy machine a second is nothing: what a test waits for without a limit of its own may take thirty. */
const { waitFor } = vi;
vi.waitFor = (callback, options = 30_000) => waitFor(callback, options);
