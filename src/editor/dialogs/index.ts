import { OpenFile } from '../ui/OpenFile';
import { ColorDialog } from './ColorDialog';
import { ConnectionPointsDialog } from './ConnectionPointsDialog';
import { CropImageDialog } from './CropImageDialog';
import { DarkModeColorsWindow } from './DarkModeColorsWindow';
import { EditDataDialog } from './EditDataDialog';
import { EditDiagramDialog } from './EditDiagramDialog';
import { ExportDialog } from './ExportDialog';
import { FindWindow } from './FindWindow';
import { FreehandWindow } from './FreehandWindow';
import { LayersWindow } from './LayersWindow';
import { OpenDialog } from './OpenDialog';
import { OutlineWindow } from './OutlineWindow';
import { TagsWindow } from './TagsWindow';

/** Commands find dialogs and windows by name: what isn't loaded isn't offered. */
Object.assign(globalThis, {
  ColorDialog,
  ConnectionPointsDialog,
  CropImageDialog,
  DarkModeColorsWindow,
  EditDataDialog,
  EditDiagramDialog,
  ExportDialog,
  FindWindow,
  FreehandWindow,
  LayersWindow,
  OpenDialog,
  OpenFile,
  OutlineWindow,
  TagsWindow,
});
