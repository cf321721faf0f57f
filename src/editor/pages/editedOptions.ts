import { ChangePageSetup } from '../ui/ChangePageSetup';
import type { EditorUi } from '../ui/EditorUi/EditorUi';
import './pageSetupOfPages';

/** Gives the page on view the options that were changed in the text of its model, as one step of the history. */
export function applyEditedOptions(ui: EditorUi, before: Element, after: Element): void {
  // Such a text only has cells.
  if (after.attributes.length === 0) return;
  const { graph } = ui.editor;
  const next = graph.createViewState(after);
  let isEdited = false;
  const wasChanged = (...names: string[]): boolean => {
    const isChanged = names.some(name => before.getAttribute(name) !== after.getAttribute(name));
    isEdited ||= isChanged;
    return isChanged;
  };
  const change = Object.assign(
    new ChangePageSetup(
      ui,
      next.background ?? null,
      next.backgroundImage ?? null,
      wasChanged('pageWidth', 'pageHeight') ? next.pageFormat : null,
      wasChanged('pageScale') ? next.pageScale : null,
    ),
    {
      ignoreColor: !wasChanged('background'),
      ignoreImage: !wasChanged('backgroundImage'),
      foldingEnabled: wasChanged('fold') ? next.foldingEnabled : null,
      mathEnabled: wasChanged('math') ? next.mathEnabled : null,
      shadowVisible: wasChanged('shadow') ? next.shadowVisible : null,
    },
  );
  if (isEdited) graph.model.execute(change);
}
