import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import * as pdfDiagram from './pdfDiagram';

/** The diagram text inside a picture or a PDF given as a data URI; other data comes back as it is. */
export function extractDiagram(data: string): string {
  if (data.startsWith('data:image/png')) return Editor.extractGraphModelFromPng(data) ?? data;
  if (data.startsWith('data:application/pdf')) return pdfDiagram.extractGraphModelFromPdf(data) ?? data;
  if (data.startsWith('data:image/svg+xml')) return Graph.getSvgFromDataUri(data) ?? data;
  return data;
}

const { extractGraphModelFromPdf, extractGraphModelFromXref } = pdfDiagram;
Object.assign(Editor, { extractGraphModelFromPdf, extractGraphModelFromXref });

declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    let extractGraphModelFromPdf: typeof pdfDiagram.extractGraphModelFromPdf;
    let extractGraphModelFromXref: typeof pdfDiagram.extractGraphModelFromXref;
  }
}
