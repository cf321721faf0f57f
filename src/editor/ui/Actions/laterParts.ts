import type { qzPoint } from '../../../core/util/qzPoint';
import type { EditorUi } from '../EditorUi';

/** Dialogs and floating windows that their own files make known to the page. */
type LaterClass =
  | 'ColorDialog'
  | 'ConnectionPointsDialog'
  | 'CropImageDialog'
  | 'EditDataDialog'
  | 'EditDiagramDialog'
  | 'FindWindow'
  | 'FreehandWindow'
  | 'LayersWindow'
  | 'OpenDialog'
  | 'OpenFile'
  | 'OutlineWindow'
  | 'TagsWindow';

/** A class from a later layer; undefined while it isn't loaded. Commands that need it exist only where it is. */
export const getLaterClass = (name: LaterClass): any => (globalThis as any)[name];

/** What later layers give to windows. */
interface LaterOperations {
  copyXml(isCut?: boolean): any[] | null | undefined;
  copyImage(cells: any[] | null, xml?: string | null): void;
  pasteXml(xml: string, pasteAsLabel: boolean): any[] | null | undefined;
  showPasted(): void;
  convertPasted(text: string): Promise<string>;
  pastePicture(place?: qzPoint | null): Promise<boolean>;
  showPrintDialog(): void;
}

export const getLaterOperations = (ui: EditorUi): Partial<LaterOperations> => ui as any;
