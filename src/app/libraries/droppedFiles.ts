import { qzResources } from '../../core/util/qzResources';
import type { App } from '../App/App';
import type { FileHandler } from '../import/insertContents';

type TakeContent = (data: string, mimeType: string, width: number, height: number, fileName: string) => void;

/**
 * Reads files that are dropped on a library: images as data addresses with their size, everything else as the text of
 * a diagram or a library.
 */
export function readDroppedFiles(app: App, files: FileList, take: TakeContent): void {
  const handle: FileHandler = (data, type, _x, _y, width, height, name) => {
    try {
      take(data, type, width, height, name);
    } catch (error) {
      console.warn(error);
      app.handleError({ message: qzResources.get('errorLoadingFile') });
    }
  };
  const nothing = (): void => {};
  // Pictures that carry a diagram are pictures here
  app.insertFiles(files, { x: 0, y: 0, handle, finish: nothing, ignoreEmbeddedXml: true });
}
