import { toReadableAddress } from '../../editor/graph/links/readableAddress';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { isPictureAddress } from '../import/imageCells';

/** Frames a dialog while something is dragged over it, and hands over what is dropped. */
export function acceptDrops(
  ui: EditorUi,
  dialog: HTMLElement,
  use: (event: DragEvent, data: DataTransfer) => void,
): void {
  const listen = (name: 'dragover' | 'dragleave' | 'drop', react: (event: DragEvent) => void): void =>
    dialog.addEventListener(name, event => {
      event.preventDefault();
      // The window would open it as a document.
      event.stopPropagation();
      react(event);
    });
  listen('dragover', () => ui.showDropTarget(dialog));
  listen('dragleave', event => ui.leaveDropTarget(dialog, event));
  listen('drop', event => {
    ui.showDropTarget(null);
    if (event.dataTransfer) ui.tryAndHandle(() => use(event, event.dataTransfer!));
  });
}

type UsePicture = (address: string, width: number, height: number) => void;

/** Reads pictures into data URIs and makes large ones smaller, if the user likes. */
export function readPictures(ui: EditorUi, files: ArrayLike<File>, use: UsePicture, askAnew = false): void {
  ui.insertFiles(files, {
    x: 0,
    y: 0,
    handle: (data, _type, _x, _y, width, height) => use(data, width, height),
    finish: () => {},
    accepts: file => file.type.startsWith('image/'),
    askAnew,
    ignoreEmbeddedXml: true,
  });
}

/** The address of a dropped link to a picture; null for all other links. */
export function getDroppedPicture(data: DataTransfer): string | null {
  const address = data.getData('text/uri-list').trim();
  return isPictureAddress(address.split('?')[0]) ? toReadableAddress(address) : null;
}

/** Lets the user choose a picture of the machine. */
export function choosePicture(ui: EditorUi, use: UsePicture): void {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = 'image/*';
  input.addEventListener('change', () => {
    if (input.files?.length) readPictures(ui, input.files, use);
  });
  input.click();
}
