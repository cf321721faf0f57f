import { atStart } from './startSteps';

const withComma = /^\s*-?\d*,\d*\s*$/;

/** Number fields take the comma only from users whose browser speaks such a language: for others, 33,5 became 335. */
function takeComma(event: InputEvent): void {
  const field = event.target;
  if (!(field instanceof HTMLInputElement) || field.type !== 'number' || !withComma.test(event.data ?? '')) return;
  event.preventDefault();
  document.execCommand('insertText', false, event.data!.trim().replace(',', '.'));
}

atStart({
  run: ui => {
    document.addEventListener('beforeinput', takeComma);
    ui.destroyFunctions?.push(() => document.removeEventListener('beforeinput', takeComma));
  },
});
