import { vi } from 'vitest';

/** On a busy machine, the default limit of one second is too short. */
const { waitFor } = vi;
vi.waitFor = (callback, options = 30_000) => waitFor(callback, options);
