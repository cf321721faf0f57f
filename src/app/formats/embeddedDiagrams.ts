import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { extractGraphModelFromPdf } from './pdfDiagram';

/** The diagram text inside a picture or a PDF given as a data URI; other data comes back as it is. */
export function extractDiagram(data: string): string {
  if (data.startsWith('data:image/png')) return Editor.extractGraphModelFromPng(data) ?? data;
  if (data.startsWith('data:application/pdf')) return extractGraphModelFromPdf(data) ?? data;
  if (data.startsWith('data:image/svg+xml')) return Graph.getSvgFromDataUri(data) ?? data;
  return data;
}

Editor.extractGraphModelFromPdf = extractGraphModelFromPdf;

declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    let extractGraphModelFromPdf: (base64: string) => string | null;
  }
}
