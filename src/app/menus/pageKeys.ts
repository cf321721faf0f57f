import { wrap } from '../../core/compose';
import type { KeyFunction } from '../../core/handler/qzKeyHandler';
import { EditorUi } from '../../editor/ui/EditorUi';

/** Arrow keys by the page that they lead to, from the present one and the last. */
const targets: Record<number, (index: number, last: number) => number> = {
  37: index => index - 1,
  38: () => 0,
  39: index => index + 1,
  40: (_index, last) => last,
};

const isLetter = ({ keyCode }: KeyboardEvent): boolean => keyCode >= 65 && keyCode <= 90;

/** While nothing is selected, arrow keys switch pages with Control and move the page with Shift. */
function getPageFunction(ui: EditorUi, event: KeyboardEvent, isControl: boolean): KeyFunction | null {
  const { pages } = ui;
  const getTarget = targets[event.keyCode];
  if (!getTarget || !pages?.length || event.altKey || event.shiftKey === isControl) return null;
  if (!ui.editor.graph.isSelectionEmpty()) return null;
  const index = ui.getSelectedPageIndex()!;
  const target = getTarget(index, pages.length - 1);
  return () => {
    if (target === index || !pages[target]) return;
    if (isControl) ui.selectPage(pages[target]);
    else if (ui.editor.graph.isEnabled()) ui.movePage(index, target);
  };
}

wrap(
  EditorUi.prototype,
  'createKeyHandler',
  previous =>
    function () {
      const handler = previous.call(this);
      if (this.editor.isChromelessView() && !this.editor.editable) return handler;
      wrap(handler, 'getFunction', getFunction => event => {
        const isControl = handler.isControlDown(event);
        const isPlain = !event.altKey && !event.shiftKey && !isControl;
        // Typing on a cell is for its label.
        if (isPlain && isLetter(event) && !this.editor.graph.isSelectionEmpty()) return null;
        return getPageFunction(this, event, isControl) ?? getFunction.call(handler, event);
      });
      return handler;
    },
);
