import { extend, feature } from '../../../core/compose';
import { Editor } from '../Editor';
import { EditorUi } from './EditorUi';

type Fail = (error: unknown) => void;

/** Texts for the clipboard of the system. */
const copiedText = feature<EditorUi>()({
  writeTextToClipboard(text: string, error: Fail): void {
    navigator.clipboard.writeText(text).catch(error);
  },

  /** Programs that don't know markup get the plain text. */
  writeHtmlToClipboard(html: string, error: Fail): void {
    const item = new ClipboardItem({
      'text/html': new Blob([html], { type: 'text/html' }),
      'text/plain': new Blob([Editor.convertHtmlToText(html)], { type: 'text/plain' }),
    });
    navigator.clipboard.write([item]).catch(error);
  },
});

type CopiedText = typeof copiedText;
declare module './EditorUi' {
  interface EditorUi extends CopiedText {}
}
extend(EditorUi, copiedText);
