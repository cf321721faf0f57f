import type { CorvaneFile } from './CorvaneFile';

export interface WrittenContent {
  data: string;
  /** `data` is the Base64 of a picture. */
  isPicture: boolean;
}

/** Documents and pages may be called what files can't be called. */
export const toFilename = (name: string): string => name.replace(/[\\/:*?"<>|]/g, '_');

const pngName = /\.png$/i;
const svgName = /\.svg$/i;

const mimeTypes: [name: RegExp, type: string][] = [
  [pngName, 'image/png'],
  [svgName, 'image/svg+xml'],
  [/\.html$/i, 'text/html'],
];

export const getMimeType = (title: string): string => mimeTypes.find(([name]) => name.test(title))?.[1] ?? 'text/xml';

export const isPngName = (title: string | null): boolean => pngName.test(title ?? '');

/** What a document is written as: those named as pictures are pictures, with the text inside. */
export async function createWrittenContent(file: CorvaneFile, title = file.getTitle()): Promise<WrittenContent> {
  const { ui } = file;
  const data = file.getData();
  if (svgName.test(title ?? '')) return { data: await ui.completeSvg(data), isPicture: false };
  if (!ui.useCanvasForExport || !isPngName(title)) return { data, isPicture: false };
  const { scale, border } = ui.getPngFileProperties(ui.fileNode);
  return new Promise((resolve, reject) => {
    const finish = (base64: string): void => resolve({ data: base64, isPicture: true });
    ui.getEmbeddedPng(finish, reject, file.isCurrent() ? null : data, scale, border);
  });
}
