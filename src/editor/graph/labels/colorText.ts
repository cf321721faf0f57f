import { qzConstants } from '../../../core/util/qzConstants';

/**
 * Colours the selected text of a label that is being edited with "forecolor", and what is behind it with "backcolor".
 */
export function colorText(command: string, color: string): void {
  const isNone = color === qzConstants.NONE;
  // Without CSS, the command writes an attribute, in which "transparent" is a shade of red.
  document.execCommand('styleWithCSS', false, String(isNone));
  document.execCommand(command, false, isNone ? 'transparent' : color);
  document.execCommand('styleWithCSS', false, 'false');
}
