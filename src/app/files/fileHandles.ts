import { Editor } from '../../editor/ui/Editor';
import { readAsDataUri } from './readAsDataUri';

/** The text of a diagram on the user's device, also of one inside a picture. */
export async function readDocument(handle: FileSystemFileHandle): Promise<{ file: File; data: string }> {
  const file = await handle.getFile();
  const isPicture = file.type === 'image/png' || /\.png$/i.test(file.name);
  const data = isPicture ? (Editor.extractGraphModelFromPng(await readAsDataUri(file)) ?? '') : await file.text();
  return { file, data };
}
