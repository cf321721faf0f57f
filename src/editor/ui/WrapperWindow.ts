import { qzWindow } from '../../core/util/qzWindow';
import type { EditorUi } from './EditorUi';

/** A panel in a floating window, which is only hidden when the user closes it. */
export class WrapperWindow {
  readonly window: qzWindow;
  /** Removes the window for good. */
  destroy!: () => void;

  constructor(
    editorUi: EditorUi,
    title: string,
    x: number,
    y: number,
    width: number,
    height: number,
    fn: (div: HTMLElement) => void,
  ) {
    const content = editorUi.createSidebarContainer();
    fn(content);
    this.window = new qzWindow(title, content, x, y, width, height, true, true);
    this.window.destroyOnClose = false;
    this.window.setMaximizable(false);
    this.window.setResizable(true);
    this.window.setClosable(true);
    this.window.setVisible(true);
    editorUi.installResizeHandler(this, true);
  }
}
