import { Editor } from '../../editor/ui/Editor';
import type { ServiceFile } from './ServiceFile';

export interface StoredContent {
  data: string;
  /** `data` is the Base64 of a picture. */
  isPicture: boolean;
}

const pictureName = /\.png$/i;

export const isPngName = (title: string | null): boolean => pictureName.test(title ?? '');

/** What a file is written as: documents named as pictures are pictures, with the text inside. */
export function createContent(file: ServiceFile): Promise<StoredContent> {
  const { ui } = file;
  const data = file.getData();
  if (!ui.useCanvasForExport || !isPngName(file.getTitle()) || file.isLibrary()) {
    return Promise.resolve({ data, isPicture: false });
  }
  const { scale, border } = ui.getPngFileProperties!(ui.fileNode);
  return new Promise((resolve, reject) => {
    const finish = (base64: string): void => resolve({ data: base64, isPicture: true });
    ui.getEmbeddedPng!(finish, reject, file.isCurrent() ? null : data, scale, border);
  });
}

/** The text inside of a picture, given as a data URI; one that holds no document stays as it is. */
export const readPicture = (uri: string): string => Editor.extractGraphModelFromPng(uri) || uri;
