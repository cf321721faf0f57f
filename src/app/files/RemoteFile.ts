import type { EditorUi } from '../../editor/ui/EditorUi';
import { CorvaneFile } from './CorvaneFile';

/** A document whose text came from elsewhere and that this window does not store. */
export class RemoteFile extends CorvaneFile {
  constructor(
    ui: EditorUi,
    data: string | null,
    readonly title: string,
  ) {
    super(ui, data);
  }

  getMode(): string | null {
    return null;
  }

  getTitle(): string | null {
    return this.title;
  }

  isRenamable(): boolean {
    return false;
  }

  isAutosave(): boolean {
    return false;
  }

  open(): void {
    this.ui.setFileData(this.getData());
    this.installListeners();
  }
}
