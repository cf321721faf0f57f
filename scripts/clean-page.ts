import { beforeAll } from 'vitest';

// Test files share their pages: what one has left open or scrolled there would get the presses of the next.
beforeAll(() => {
  document.body.replaceChildren();
  window.scrollTo(0, 0);
});
