import { vi } from 'vitest';

/** How long tests wait for what should happen, in milliseconds: busy machines are slow. */
const PATIENCE = 30_000;

const { waitFor } = vi;
vi.waitFor = (callback, options) =>
  waitFor(callback, typeof options === 'number' ? options : { timeout: PATIENCE, ...options });
