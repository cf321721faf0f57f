import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../../editor/ui/EditorUi';
import type { App } from '../App/App';
import type { FileHandler } from '../import/importFiles';

type TakeContent = (data: string, mimeType: string, width: number, height: number, fileName: string) => void;

/**
 * Reads files that are dropped on a library: images as data addresses with their size, everything else as the text of
 * a diagram or a library.
 */
export function readDroppedFiles(app: App, files: FileList, take: TakeContent): void {
  const handle: FileHandler = (data, type, _x, _y, width, height, name, _done, file) => {
    const use = (text: string): void => {
      try {
        take(text, type, width, height, name);
      } catch (error) {
        console.warn(error);
        app.handleError({ message: qzResources.get('errorLoadingFile') });
      }
    };
    if (type.startsWith('image/')) use(data);
    else if (EditorUi.isVisioFilename(name)) app.importVisio(file, use);
    else if (app.isRemoteFileFormat(data, name)) app.convertRemotely(file, name, use);
    else use(data);
  };
  const nothing = (): void => {};
  // Pictures that carry a diagram are pictures here
  app.importFiles(files, 0, 0, null, handle, nothing, null, null, false, null, null, true);
}
