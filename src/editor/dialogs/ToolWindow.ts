import { qzEvent } from '../../core/util/qzEvent';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzWindow } from '../../core/util/qzWindow';
import type { EditorUi } from '../ui/EditorUi';

interface Options {
  minimumSize?: [width: number, height: number];
  minimizable?: boolean;
  resizable?: boolean;
  /** Runs when the window is removed for good. */
  onDestroy?: () => void;
}

const textFields = 'input:not([type="checkbox"]), textarea, select, [contenteditable]';
const controls = 'input, textarea, select, button, [tabindex="0"]';

/** A floating window beside the canvas. Closing it only hides it. */
export class ToolWindow {
  readonly window: qzWindow;
  /** Removes the window for good. */
  destroy!: () => void;
  protected readonly content = document.createElement('div');

  constructor(
    protected readonly editorUi: EditorUi,
    title: string,
    x: number,
    y: number,
    width: number,
    height: number,
    { minimumSize, minimizable = true, resizable = true, onDestroy }: Options = {},
  ) {
    this.content.className = 'geToolWindow';
    this.window = new qzWindow(title, this.content, x, y, width, height, minimizable, true);
    const { window } = this;
    if (minimumSize) window.minimumSize = new qzRectangle(0, 0, ...minimumSize);
    window.destroyOnClose = false;
    window.setMaximizable(false);
    window.setResizable(resizable);
    window.setClosable(true);
    editorUi.installResizeHandler(this, resizable, onDestroy);
    window.addListener(qzEvent.SHOW, () => {
      window.fit();
      editorUi.keepClearOfOthers(window);
    });
    window.addListener(qzEvent.HIDE, () => this.leaveFocus());
    window.addListener(qzEvent.MINIMIZE, () => {
      // Keys that have pressed the button may bring the content back.
      if (!window.buttons.contains(document.activeElement)) this.leaveFocus();
    });
    // What has just been written on the canvas counts for all that is done here.
    this.content.addEventListener('focusin', () => editorUi.editor.graph.stopEditing(false));
    window.div.addEventListener('keydown', event => {
      if (event.key !== 'Escape' || event.defaultPrevented) return;
      qzEvent.consume(event);
      window.setVisible(false);
    });
  }

  /** For a window that is opened by keys. Where there is nothing to choose, the next key is meant for the canvas. */
  focus(): void {
    this.content.querySelector<HTMLElement>(controls)?.focus();
  }

  /** Hands the keyboard back to the canvas, unless something else in the page has it. */
  private leaveFocus(): void {
    const focused = document.activeElement;
    if (!focused || focused === document.body || this.window.div.contains(focused)) this.editorUi.returnFocus();
  }

  /** Lets the canvas keep the keyboard while the window is only clicked: the next key is meant for the shapes. */
  protected leaveKeysToCanvas(): void {
    this.content.addEventListener('click', ({ detail }) => {
      const focused = document.activeElement;
      const isByPointer = detail > 0;
      if (!isByPointer || !focused || !this.content.contains(focused) || focused.matches(textFields)) return;
      this.editorUi.returnFocusNow();
    });
  }
}
