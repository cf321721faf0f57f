import { toPlainNumber } from '../../../core/util/typedSigns';
import { atStart } from './startSteps';

/**
 * Number fields take the comma and digits of other scripts only from users whose browser speaks such a language: for others,
 * 33,5 became 335.
 */
function takeNumber(event: InputEvent): void {
  const field = event.target;
  if (!(field instanceof HTMLInputElement) || field.type !== 'number' || !event.data) return;
  const number = toPlainNumber(event.data);
  if (number === event.data || !/^-?\d*\.?\d*$/.test(number)) return;
  event.preventDefault();
  document.execCommand('insertText', false, number);
}

atStart({
  run: ui => {
    document.addEventListener('beforeinput', takeNumber);
    ui.destroyFunctions?.push(() => document.removeEventListener('beforeinput', takeNumber));
  },
});
