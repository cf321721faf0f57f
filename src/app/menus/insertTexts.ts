/*
 * Registers the commands that turn texts into diagrams and lists them in the advanced insert menu.
 * All but the CSV import open the same dialog, told apart by a type.
 */
import { qzResources } from '../../core/util/qzResources';
import { canAdd } from '../../editor/ui/Actions/conditions';
import { type Command, defineActions } from '../../editor/ui/Actions/defineActions';
import { EditorUi } from '../../editor/ui/EditorUi';
import { defineMenus } from '../../editor/ui/Menus/defineMenus';
import { ParseDialog } from '../dialogs/ParseDialog';

/** PlantUML texts are drawn by a server. */
export const canUsePlantUml = (ui: EditorUi): boolean => EditorUi.enablePlantUml && !ui.isOffline();

/** Diagrams that are made of texts. */
defineActions(({ ui }) => {
  const open = (type: string): Command => ({
    isAvailable: canAdd,
    // The type is used twice, as the resource key of the title and as the kind of text to parse.
    run: () => ParseDialog.show(ui, qzResources.get(type), type),
  });
  return {
    'fromText...': open('fromText'),
    'formatSql...': open('formatSql'),
    'csv...': { isAvailable: canAdd, run: () => ui.showImportCsvDialog() },
    'mermaid...': open('mermaid'),
    'plantUml...': canUsePlantUml(ui) ? open('plantUml') : null,
  };
});

// The same condition decides on the command and on its entry here, so that the menu doesn't name a
// command that is null.
defineMenus(({ editorUi }) => ({
  insertAdvanced: ['mermaid', ...(canUsePlantUml(editorUi) ? ['plantUml'] : []), 'csv', 'formatSql', 'fromText'],
}));
