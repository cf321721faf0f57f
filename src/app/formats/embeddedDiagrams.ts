import { extend, feature } from '../../core/compose';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { extractGraphModelFromPdf } from './pdfDiagram';

const embeddedDiagrams = feature<EditorUi>()({
  /** The diagram text inside a picture or a PDF given as a data URI; other data comes back as it is. */
  extractDiagram(data: string): string {
    if (data.startsWith('data:image/png')) return Editor.extractGraphModelFromPng(data) ?? data;
    if (data.startsWith('data:application/pdf')) return extractGraphModelFromPdf(data) ?? data;
    return data;
  },
});

type EmbeddedDiagrams = typeof embeddedDiagrams;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends EmbeddedDiagrams {}
}
extend(EditorUi, embeddedDiagrams);
Editor.extractGraphModelFromPdf = extractGraphModelFromPdf;

declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    let extractGraphModelFromPdf: (base64: string) => string | null;
  }
}
