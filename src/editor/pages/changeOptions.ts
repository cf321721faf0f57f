import { ChangePageSetup } from '../ui/ChangePageSetup';
import type { EditorUi } from '../ui/EditorUi/EditorUi';
import type { ViewState } from './DiagramPage';
import './pageSetupOfPages';

/** The options of a page that are changed as steps of the history, with the attributes in which a model has them. */
const attributesOf = {
  background: ['background'],
  backgroundImage: ['backgroundImage'],
  pageFormat: ['pageWidth', 'pageHeight'],
  pageScale: ['pageScale'],
  foldingEnabled: ['fold'],
  mathEnabled: ['math'],
  shadowVisible: ['shadow'],
};

/** Gives the page on view some options of another state. */
export function changeOptions(ui: EditorUi, names: string[], next: Partial<ViewState>): void {
  if (!names.some(name => name in attributesOf)) return;
  const pick = (name: keyof typeof attributesOf): any => (names.includes(name) ? next[name] : null) ?? null;
  const change = new ChangePageSetup(
    ui,
    pick('background'),
    pick('backgroundImage'),
    pick('pageFormat'),
    pick('pageScale'),
  );
  ui.editor.graph.model.execute(
    Object.assign(change, {
      ignoreColor: !names.includes('background'),
      ignoreImage: !names.includes('backgroundImage'),
      foldingEnabled: pick('foldingEnabled'),
      mathEnabled: pick('mathEnabled'),
      shadowVisible: pick('shadowVisible'),
    }),
  );
}

/** Gives the page on view the options that were changed in the text of its model. */
export function changeEditedOptions(ui: EditorUi, before: Element, after: Element): void {
  // Such a text only has cells.
  if (after.attributes.length === 0) return;
  const isEdited = (name: string): boolean => before.getAttribute(name) !== after.getAttribute(name);
  const edited = Object.entries(attributesOf).filter(([, attributes]) => attributes.some(isEdited));
  const names = edited.map(([name]) => name);
  changeOptions(ui, names, ui.editor.graph.createViewState(after));
}
