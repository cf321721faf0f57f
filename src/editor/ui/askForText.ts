import { qzResources } from '../../core/util/qzResources';
import { toPlainNumber } from '../../core/util/typedSigns';
import type { EditorUi } from './EditorUi';
import { FilenameDialog } from './FilenameDialog';

interface Question {
  hint: string;
  value: string;
  apply: (answer: string) => void;
  /** The dialog stays open until this accepts the answer. */
  validate?: (answer: string) => boolean;
  cancel?: () => void;
  width?: number;
}

/** Asks for one line of text, such as a number. */
export function askForText(ui: EditorUi, { hint, value, apply, validate, cancel, width = 320 }: Question): void {
  const label = qzResources.get('apply');
  const dialog = new FilenameDialog(ui, value, label, apply, hint, validate, null, null, true, cancel);
  ui.openDialog(dialog.container, { width });
  dialog.init();
  // What is behind a point is no extension here.
  dialog.input.select();
}

/** Reads a number as people write it in their language. */
export const toNumber = (text: string): number => Number(toPlainNumber(text));

/** Accepts numbers only, so that nothing else gets into a style. */
export const isNumber = (text: string): boolean => text.trim() !== '' && Number.isFinite(toNumber(text));
