/*
 * Defines the commands for the diagram as a whole: opening, saving, printing, importing, page
 * setup and editing its source. Those that need dialogs from parts loaded later become null if
 * these are absent, and so don't exist in that window. Import hands its result over through
 * properties of the browser window: the command puts a file object with a consumer there, then
 * opens the dialog, and the consumer adds the diagram to the current one.
 */
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { Editor } from '../Editor';
import { explainError } from '../explainError';
import { PageSetupDialog } from '../PageSetupDialog';
import { PrintDialog } from '../PrintDialog';
import { canAdd, isEnabled } from './conditions';
import { defineActions } from './defineActions';
import { getLaterClass, getLaterOperations } from './laterParts';

/** The page through which the open dialog hands over the chosen file. */
interface OpeningPage {
  openNew?: boolean;
  openKey?: string;
  openFile?: { setConsumer(consume: (xml: string, filename?: string) => void): void } | null;
}

defineActions(({ ui, graph }) => {
  const later = getLaterOperations(ui);
  const OpenDialog = getLaterClass('OpenDialog');
  const OpenFile = getLaterClass('OpenFile');
  const EditDiagramDialog = getLaterClass('EditDiagramDialog');

  return {
    'open...': OpenDialog && OpenFile ? { keys: 'Ctrl+O', run: () => ui.openFile() } : null,
    save: { keys: 'Ctrl+S', run: () => ui.saveFile(false) },
    'saveAs...': { keys: 'Ctrl+Shift+S', run: () => ui.saveFile(true) },
    'print...': {
      keys: 'Ctrl+P',
      run: () => {
        // Text still being typed is applied first, so that it appears in print.
        ui.applyTypedText();
        // A print dialog that was loaded later takes precedence over the built-in one.
        if (later.showPrintDialog) later.showPrintDialog();
        else ui.openDialog(new PrintDialog(ui).container, { width: PrintDialog.width });
      },
    },

    'import...':
      OpenDialog && OpenFile
        ? {
            isAvailable: canAdd,
            run: () => {
              const page = window as unknown as OpeningPage;
              page.openNew = false;
              page.openKey = 'import';
              page.openFile = new OpenFile((isCancelled?: boolean) => ui.hideDialog(isCancelled));
              // The consumer has to be in place before the dialog opens, since the file may be
              // chosen from then on.
              page.openFile!.setConsumer(xml => {
                try {
                  const document = qzUtils.parseXml(xml);
                  const model = Editor.extractGraphModel(document.documentElement);
                  // Two cases end here: text that isn't valid XML, which has a parser error to
                  // show, and valid XML without a diagram, which gets the general message.
                  if (!model)
                    throw new Error(Editor.extractParserError(document) ?? qzResources.get('notADiagramFile'));
                  // The imported cells are selected, so that the user can move them at once.
                  graph.setSelectionCells(graph.importGraphModel(model));
                } catch (error) {
                  qzUtils.alert(`${qzResources.get('invalidOrMissingFile')}: ${explainError(error)}`);
                }
              });
              ui.openDialog(new OpenDialog(ui).container, {
                width: 320,
                height: 220,
                onClose: () => {
                  // Clears the handover however the dialog ends, so that no later one finds this
                  // consumer.
                  page.openFile = null;
                },
              });
            },
          }
        : null,

    'pageSetup...': {
      isAvailable: isEnabled,
      run: () => ui.openDialog(new PageSetupDialog(ui).container, { width: 380 }),
    },

    'editDiagram...': EditDiagramDialog
      ? () => {
          // The dialog shows the source of the diagram, which would lack text still being typed.
          ui.applyTypedText();
          const dialog = new EditDiagramDialog(ui);
          ui.openDialog(dialog.container, { width: 620, height: 440, closable: false });
          // Runs after opening, when the container of the dialog has been handed to the window.
          dialog.init();
        }
      : null,
  };
});
