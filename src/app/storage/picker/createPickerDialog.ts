import { qzResources } from '../../../core/util/qzResources';
import type { App } from '../../App/App';
import { CustomDialog } from '../../dialogs/CustomDialog';
import type { FilePicker, PickerOptions } from './FilePicker';

interface PickerDialog<Item extends object> {
  isFoldersOnly: boolean;
  isEveryFile: boolean;
  create: (container: HTMLElement, options: PickerOptions<Item>) => FilePicker<Item, any>;
  /** Gets the item of the button below the list. */
  accept: (item: Item) => void;
  /** Gets a file that was opened in the list; by default, like `accept`. */
  pick?: (item: Item) => void;
  cancel?: () => void;
  /** The button below the list leads into folders too. */
  entersFolders?: boolean;
}

const size = [550, 500];

/** Gives a function that shows a picker in a dialog of its own each time. The dialog is closed before it answers. */
export function createPickerDialog<Item extends object>(ui: App, picking: PickerDialog<Item>): () => void {
  const { isFoldersOnly, isEveryFile, create, accept, pick = accept, cancel, entersFolders } = picking;
  return () => {
    const container = document.createElement('div');
    const close = (): void => ui.hideDialog(false, false, dialog.container);
    const choose = (): string | null => {
      if (entersFolders && picker.enterFolder()) return '';
      const item = picker.getSelectedItem();
      if (!item || (!isFoldersOnly && picker.isFolder(item))) return qzResources.get('invalidSel');
      close();
      accept(item);
      return null;
    };
    const label = qzResources.get(isFoldersOnly ? 'save' : 'open');
    const dialog = new CustomDialog(ui, container, choose, null, label, null, null, false, null, true, null, '12px');
    ui.openDialog(dialog.container, {
      width: size[0],
      height: size[1],
      onClose: isCancelled => {
        picker.destroy();
        if (isCancelled) cancel?.();
      },
    });
    const open = (item: Item): void => {
      close();
      pick(item);
    };
    const showError = (message: string): void => ui.showError(qzResources.get('error'), message, qzResources.get('ok'));
    const picker = create(container, { pick: open, fail: showError, isFoldersOnly, isEveryFile });
  };
}
