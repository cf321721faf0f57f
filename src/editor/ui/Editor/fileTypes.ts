import { Editor } from './Editor';

interface DiagramFileType {
  /** The resource key of its name. */
  description: string;
  extension: string;
  mimeType: string;
}

/** The kinds of files in which a diagram is saved, and from which it opens again. */
const diagramFileTypes: DiagramFileType[] = [
  { description: 'diagramFileType', extension: 'kestle', mimeType: 'application/vnd.kestle' },
  { description: 'diagramPngFileType', extension: 'png', mimeType: 'image/png' },
  { description: 'diagramSvgFileType', extension: 'svg', mimeType: 'image/svg+xml' },
  { description: 'diagramHtmlFileType', extension: 'html', mimeType: 'text/html' },
  { description: 'diagramXmlFileType', extension: 'xml', mimeType: 'text/xml' },
];

declare module './Editor' {
  namespace Editor {
    let diagramFileTypes: DiagramFileType[];
  }
}
Editor.diagramFileTypes = diagramFileTypes;
