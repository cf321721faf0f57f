import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { withoutEnding } from '../../editor/ui/withoutEnding';

const fileNames = feature<EditorUi>()({
  /** The name under which exports are saved, without an extension. */
  getBaseFilename(ignorePageName = false): string {
    const title: string = this.getCurrentFile()?.getTitle() || this.defaultFilename;
    const name = withoutEnding(title);
    const page = this.currentPage?.getName();
    return !ignorePageName && page && (this.pages?.length ?? 0) > 1 ? `${name}-${page}` : name;
  },

  getCopyFilename(file: any, timestamp = false): string {
    const title: string = file?.getTitle() || this.defaultFilename;
    const end = title.lastIndexOf('.');
    const [name, extension] = end >= 0 ? [title.slice(0, end), title.slice(end)] : [title, ''];
    const now = new Date();
    const time = [
      now.getFullYear(),
      now.getMonth() + 1,
      now.getDate(),
      now.getHours(),
      now.getMinutes(),
      now.getSeconds(),
    ].join('-');
    return qzResources.get('copyOf', [timestamp ? `${name} ${time}` : name]) + extension;
  },

  /** For finding out how a modified file came to be closed. */
  logIfModified(file: any, discarded?: boolean): void {
    if (discarded && file) EditorUi.debug('File.closed', file);
  },
});

type FileNames = typeof fileNames;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends FileNames {
    /** The title of a document that was never saved. */
    defaultFilename: string;
    /** The text of a document with nothing in it. */
    emptyDiagramXml: string;
  }
}
extend(EditorUi, fileNames);
EditorUi.prototype.emptyDiagramXml =
  '<qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/></root></qzGraphModel>';
