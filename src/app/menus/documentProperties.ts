import { qzResources } from '../../core/util/qzResources';
import type { App } from '../App/App';
import { ExportOptionsDialog } from '../dialogs/ExportOptionsDialog';
import { isPngName } from '../files/writtenContent';

/** Asks how the open document is written: the size of one that is saved as a picture, the form of the pages of others. */
export function editDocumentProperties(app: App): void {
  const file = app.getCurrentFile();
  const { fileNode } = app;
  if (!file || !fileNode) return;
  const isPicture = isPngName(file.getTitle());
  const contents = {
    title: qzResources.get('properties'),
    size: isPicture ? app.getPngFileProperties(fileNode) : null,
    choices: isPicture ? [] : [{ key: 'compressed', checked: file.isCompressed() } as const],
    button: qzResources.get('apply'),
  };
  const dialog = new ExportOptionsDialog(app, contents, ({ scale, border, compressed }) => {
    if (isPicture) {
      fileNode.setAttribute('scale', String(scale));
      fileNode.setAttribute('border', String(border));
    } else file.compressionChanged(compressed);
    file.fileChanged();
  });
  app.openDialog(dialog.container, { width: 360 });
  dialog.init();
}
