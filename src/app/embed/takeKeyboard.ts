import { takesText } from '../../editor/ui/KeyWatch';

/** The user types in the page around the editor, as far as that lets the editor look. */
function isTypingAround(): boolean {
  try {
    return takesText(window.parent.document.activeElement);
  } catch {
    return false;
  }
}

/** Gives the editor the keyboard of the page around it, unless the user is busy there: typing, or where he doesn't see it. */
export function takeKeyboard(): void {
  if (window.self === window.top || isTypingAround()) return;
  const sight = new IntersectionObserver(entries => {
    sight.disconnect();
    if (entries.some(({ isIntersecting }) => isIntersecting)) window.focus();
  });
  sight.observe(document.documentElement);
}
