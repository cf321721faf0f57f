/*
 * Adds to App a loader that turns an address into diagram text. The fetched content is tested in a
 * fixed order: Visio data, PNG pictures with a diagram inside, other foreign formats, and at last
 * plain text. Name and first bytes both count, so misnamed data can still be recognised. The
 * result goes to one callback and failures to the other; the returned promise carries neither.
 */
import { extend, feature } from '../../core/compose';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { readAsDataUri } from '../files/readAsDataUri';
import { findForeignFormat } from '../import/documentFormats';
import { App } from './App';

/** Names that tell the converter what nameless data of that kind holds. */
const getVisioName = (isOld: boolean, asLibrary: boolean): string =>
  `raw.${asLibrary ? 'vss' : 'vsd'}${isOld ? '' : 'x'}`;

const templates = feature<App>()({
  /** Fetches an address and gives the diagram text that it holds, also in formats of other programs. */
  async loadTemplate(
    url: string,
    onload: (text: string) => void,
    onerror: (error: unknown) => void,
    templateFilename?: string | null,
    asLibrary = false,
  ): Promise<void> {
    const name = templateFilename ?? url;
    try {
      const response = await fetch(url);
      // `fetch` rejects only when no response comes, so a status such as 404 has to be turned into
      // an error here. The status travels along as `code`.
      if (!response.ok) throw Object.assign(new Error(`${url}: ${response.status}`), { code: response.status });
      const content = await response.blob();
      const start = Graph.arrayBufferToString(new Uint8Array(await content.slice(0, 16).arrayBuffer()));
      if (EditorUi.isVisioFilename(name) || this.isVisioData(start)) {
        const isOld = this.isRemoteVisioData(start);
        // The importer gets both callbacks and reports by itself. Data without a Visio name gets a
        // made-up one: an old library becomes "raw.vss", a newer drawing "raw.vsdx".
        this.importVisio(
          content,
          onload,
          onerror,
          EditorUi.isVisioFilename(name) ? name : getVisioName(isOld, asLibrary),
        );
        return;
      }
      // The pattern also accepts a query after the ending, as in "a.png?v=2". A picture without a
      // diagram gives an empty text, not an error.
      if (/\.png($|\?)/i.test(name) || start.startsWith('\x89PNG')) {
        onload(Editor.extractGraphModelFromPng(await readAsDataUri(content)) ?? '');
        return;
      }
      const data = await content.text();
      const format = findForeignFormat(this, { name, data });
      // The conversion is awaited inside the `try`, so that its failure reaches `onerror` too.
      onload(format ? await format.convert(this, { name, data, getFile: async () => content }) : data);
    } catch (error) {
      onerror(error);
    }
  },
});

type Templates = typeof templates;
declare module './App' {
  interface App extends Templates {}
}
extend(App, templates);
