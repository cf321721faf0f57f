import { Toolbar } from '../../editor/ui/Toolbar';

/** Looks and works as the toolbar of the editor, with items of its own. */
export class ChromelessToolbar extends Toolbar {
  /** The window adds the items. */
  override init(): void {}
}
