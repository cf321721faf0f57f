import { vi } from 'vitest';
import { userEvent } from 'vitest/browser';

/** How long tests wait for what should happen, in milliseconds: busy machines are slow. */
const PATIENCE = 30_000;

const { waitFor } = vi;
vi.waitFor = (callback, options) =>
  waitFor(callback, typeof options === 'number' ? options : { timeout: PATIENCE, ...options });

/** What the runner says when it hasn't heard of the page of a test within a second. It has done nothing then. */
const isUnknownPage = (error: unknown): boolean => String(error).includes('Cannot find "vitest-iframe"');

const { keyboard } = userEvent;
userEvent.keyboard = async text => {
  for (const end = Date.now() + PATIENCE; ; ) {
    try {
      return await keyboard(text);
    } catch (error) {
      if (!isUnknownPage(error) || Date.now() > end) throw error;
    }
  }
};
