import { extend, feature, wrap } from '../../core/compose';
import { qzCodec } from '../../core/io/qzCodec';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzClipboard } from '../../core/util/qzClipboard';
import { qzUtils } from '../../core/util/qzUtils';
import { getCopiedXml, keepCopies } from '../../editor/ui/EditorUi/clipboard';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { requestSync } from './bridge';

/** Each window has a clipboard of cells; the system's clipboard carries them from one window to the other. */
const clipboard = feature<EditorUi>()({
  async cloneQzCLipboardToSys(): Promise<void> {
    if (qzClipboard.isEmpty()) return;
    try {
      const data = encodeURIComponent(getCopiedXml());
      await requestSync({ action: 'clipboardAction', method: 'writeText', data });
    } catch (error) {
      EditorUi.debug('cloneQzCLipboardToSys', error);
    }
  },

  /** Other text on the clipboard leaves the window's own cells as they are. */
  async cloneSysCLipboardToQz(): Promise<void> {
    try {
      const text = await requestSync<string>({ action: 'clipboardAction', method: 'readText' });
      if (!text?.startsWith('%3CqzGraphModel')) return;
      const xml = decodeURIComponent(text);
      // Its own cells, or those that it has read before
      if (xml === getCopiedXml()) return;
      const element = qzUtils.parseXml(xml).documentElement;
      const model = new qzGraphModel();
      new qzCodec(element.ownerDocument).decode(element, model);
      if (model.root.getChildAt(0)?.children?.length) keepCopies(model, element.getAttribute('math') === '1', xml);
    } catch (error) {
      EditorUi.debug('cloneSysCLipboardToQz', error);
    }
  },
});

type Clipboard = typeof clipboard;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Clipboard {}
}
extend(EditorUi, clipboard);

wrap(
  EditorUi.prototype,
  'initClipboard',
  previous =>
    function () {
      previous.call(this);
      const { copy } = qzClipboard;
      qzClipboard.copy = (graph, cells) => {
        const result = copy(graph, cells);
        // A copied text is there already.
        if (result.length > 0 && !this.isCopyingForEvent) this.cloneQzCLipboardToSys();
        return result;
      };
      // Another window may have copied cells since this one was last used.
      window.addEventListener('focus', () => this.cloneSysCLipboardToQz());
    },
);
