import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { LocalFile } from '../files/LocalFile';

/** Says where the diagram of a window comes from. */
interface Descriptor {
  /** Text that is appended to `data`. */
  url?: string;
  data?: string;
  /** "csv" for a table that becomes a diagram; otherwise the text is a diagram. */
  format?: string;
  /** A server that is sent the page on view again and again, and answers with what has changed. */
  update?: string;
  /** Milliseconds between two updates. */
  interval?: number | string;
}

const DEFAULT_INTERVAL = 60_000;

const descriptors = feature<EditorUi>()({
  /** Opens the diagram that a descriptor names, as a document that is stored nowhere. */
  loadDescriptor(
    descriptor: Descriptor,
    success?: (() => void) | null,
    error?: ((error: unknown) => void) | null,
  ): void {
    // The address of the page goes on naming the descriptor.
    const hash = location.hash.slice(1);
    const open = (loaded: string): void => {
      const content = [descriptor.data, loaded].filter(Boolean).join('\n');
      const isTable = descriptor.format === 'csv';
      const title = urlParams.title ? decodeURIComponent(urlParams.title) : this.defaultFilename;
      const file = new LocalFile(this, (!isTable && content) || this.emptyDiagramXml, title, true);
      file.getHash = () => hash;
      if (!this.fileLoaded(file, !!error)) {
        error?.(this.fileLoadedError);
        return;
      }
      if (isTable) {
        this.importCsv(content, () => {
          this.editor.undoManager.clear();
          this.editor.setModified(false);
          file.setModified(false);
          this.editor.setStatus('');
        });
      }
      if (descriptor.update)
        this.followServer(file, descriptor.update, Number.parseInt(String(descriptor.interval), 10));
      success?.();
    };
    if (descriptor.url) this.editor.loadUrl(this.editor.getProxiedUrl(descriptor.url), open, error);
    else open('');
  },

  /** Keeps a document in step with a server as long as it is open. */
  followServer(file: LocalFile, url: string, interval: number): void {
    const { editor } = this;
    let timer = 0;
    const schedule = (): void => {
      window.clearTimeout(timer);
      timer = window.setTimeout(update, interval || DEFAULT_INTERVAL);
    };
    const update = (): void => {
      const page = this.currentPage;
      const isCurrent = (): boolean => this.getCurrentFile() === file && this.currentPage === page;
      const xml = encodeURIComponent(qzUtils.getXml(editor.getGraphXml()));
      qzUtils.post(
        url,
        `xml=${xml}`,
        request => {
          if (!isCurrent()) return;
          const status = request.getStatus() ?? 0;
          if (status < 200 || status > 300) {
            this.handleError({ message: `${qzResources.get('error')} ${status}` });
            return;
          }
          this.tryAndHandle(() => this.updateDiagram(request.getText()));
          schedule();
        },
        cause => {
          if (isCurrent()) this.handleError(cause);
        },
      );
    };
    const begin = (): void => {
      schedule();
      update();
    };
    const stop = (): void => {
      if (this.getCurrentFile() === file) return;
      window.clearTimeout(timer);
      editor.removeListener(begin);
      editor.removeListener(stop);
    };
    editor.addListener('pageSelected', begin);
    editor.addListener('fileLoaded', stop);
    begin();
  },
});

type Descriptors = typeof descriptors;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Descriptors {}
}
extend(EditorUi, descriptors);
