import { extend, feature } from '../../../core/compose';
import { Editor } from '../Editor';
import { writeTexts } from '../writeTexts';
import { EditorUi } from './EditorUi';

type Fail = (error: unknown) => void;

/** Texts for the clipboard of the system. */
const copiedText = feature<EditorUi>()({
  writeTextToClipboard(text: string, error: Fail): void {
    writeTexts({ 'text/plain': text }).catch(error);
  },

  /** Programs that don't know markup get the plain text. */
  writeHtmlToClipboard(html: string, error: Fail): void {
    writeTexts({ 'text/html': html, 'text/plain': Editor.convertHtmlToText(html) }).catch(error);
  },
});

type CopiedText = typeof copiedText;
declare module './EditorUi' {
  interface EditorUi extends CopiedText {}
}
extend(EditorUi, copiedText);
