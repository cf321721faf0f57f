/** Fields whose text the browser's own menu copies, pastes and corrects. */
const textField = 'input:not([type="checkbox"], [type="radio"], [type="range"]), textarea';

/** Elsewhere, the browser's menu would offer to load the window anew, or to save and print its page. */
export function keepBrowserMenuFromWindow(): void {
  window.addEventListener('contextmenu', event => {
    const target = event.target as HTMLElement;
    if (!target.isContentEditable && !target.matches(textField)) event.preventDefault();
  });
}
