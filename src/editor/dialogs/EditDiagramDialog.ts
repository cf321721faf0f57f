/*
 * Lets the user edit the XML of the diagram in a text area, typed or dropped in as a file, and
 * then act on it in one of up to three ways. A snapshot taken on opening supplies the text and is
 * handed back with the edited model when the diagram is updated. OK parses the text before
 * anything else happens, so faulty XML raises an error while the dialog is still open and the
 * user's text is kept.
 */
import { qzCodec } from '../../core/io/qzCodec';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { transaction } from '../../core/model/transaction';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../graph';
import { createDialogButton, createDialogTitle, placeCancel } from '../ui/dialogParts';
import { Editor } from '../ui/Editor';
import type { EditorUi } from '../ui/EditorUi';
import { turnOffCorrection } from './TextareaDialog';

/** Shows the page's diagram as XML, which replaces it, is inserted or opens in a window of its own. */
export class EditDiagramDialog {
  /** Offers to open the XML in a new window. */
  static showNewWindowOption = true;

  readonly container = document.createElement('div');
  private readonly textarea = document.createElement('textarea');
  private readonly action = document.createElement('select');
  private readonly snapshot: ReturnType<EditorUi['getDiagramSnapshot']>;

  constructor(private readonly editorUi: EditorUi) {
    const { textarea, action } = this;
    this.container.className = 'geTextareaDialog geEditDiagramDialog';
    this.snapshot = editorUi.getDiagramSnapshot();
    textarea.value = qzUtils.getPrettyXml(this.snapshot.node);
    textarea.wrap = 'off';
    textarea.ariaLabel = qzResources.get('editDiagram');
    turnOffCorrection(textarea);
    if (Graph.fileSupport) this.acceptDrops();

    action.className = 'geBtn';
    action.ariaLabel = qzResources.get('action');
    // A graph that is not enabled must not be changed, which leaves only the new window to choose.
    if (editorUi.editor.graph.isEnabled()) {
      action.add(new Option(qzResources.get('updateDiagram'), 'apply'));
      action.add(new Option(qzResources.get('insert'), 'insert'));
    }
    if (EditDiagramDialog.showNewWindowOption) action.add(new Option(qzResources.get('openInNewWindow'), 'new'));

    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    const ok = createDialogButton(qzResources.get('ok'), () =>
      editorUi.tryAndHandle(() => {
        // The order matters: an error thrown by run skips hideDialog, and what run returns, the
        // opening of a new window, waits until the dialog is gone.
        const goOn = this.run();
        editorUi.hideDialog();
        goOn?.();
      }),
    );
    ok.classList.add('gePrimaryBtn');
    const cancel = createDialogButton(qzResources.get('cancel'), () => editorUi.hideDialog(true));
    buttons.append(...placeCancel(cancel, action, ok));
    this.container.append(createDialogTitle(qzResources.get('editDiagram')), textarea, buttons);
    this.container.addEventListener('keydown', event => {
      if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey)) return;
      ok.click();
      event.preventDefault();
      event.stopPropagation();
    });
  }

  init(): void {
    // Focus works only on an element that is in the page, so this has to follow the showing of the
    // dialog. The caret and the scroll position then go to the start of the XML.
    this.textarea.focus();
    this.textarea.setSelectionRange(0, 0);
    this.textarea.scrollTop = 0;
  }

  private acceptDrops(): void {
    const { textarea } = this;
    const consume = (event: Event): void => {
      event.preventDefault();
      event.stopPropagation();
    };
    // Browsers allow a drop only where dragover has been cancelled.
    textarea.addEventListener('dragover', consume);
    textarea.addEventListener('drop', event => {
      // Without this the browser could open the dropped file in place of the editor.
      consume(event);
      // Only the first file counts, and its text replaces all that was there. Nothing is checked
      // until OK. A drop without a file may still carry a diagram; if it doesn't, the text stays
      // as it is.
      const file = event.dataTransfer?.files[0];
      if (!file) {
        const diagram = this.editorUi.extractGraphModelFromEvent(event);
        if (diagram) textarea.value = diagram;
        return;
      }
      file.text().then(
        text => {
          textarea.value = text;
        },
        error => this.editorUi.handleError(error),
      );
    });
  }

  /** Gives what is to be done once the dialog is closed. */
  private run(): (() => void) | null {
    // Trimming matters for XML that begins with a declaration, since no white space may come
    // before it.
    const text = Graph.zapGremlins(this.textarea.value.trim());
    const model = this.parse(text);
    if (this.action.value === 'new') return () => this.editorUi.editor.editAsNew(text);
    if (this.action.value === 'apply') this.editorUi.updateDiagramData(this.snapshot, model);
    else this.insert(model);
    return null;
  }

  /** XML that holds no diagram would leave an empty page. */
  private parse(text: string): Element {
    const document = qzUtils.parseXml(text);
    const fault = Editor.extractParserError(document);
    const model = fault ? null : Editor.extractGraphModel(document.documentElement);
    // Shows the parser's own message for malformed XML, and a general one for well-formed XML that
    // is no diagram.
    if (!model) throw new Error(fault ?? qzResources.get('notADiagramFile'));
    return model;
  }

  private insert(node: Element): void {
    const { graph } = this.editorUi.editor;
    transaction(graph.model, () => {
      const model = new qzGraphModel();
      new qzCodec(node.ownerDocument).decode(node, model);
      // Takes the cells out of their layers, as the layers themselves are not inserted: two layers
      // with 2 and 3 shapes give 5 cells. Either call may find no children, hence the empty
      // arrays.
      const cells = (model.getChildren(model.getRoot()) ?? []).flatMap(layer => model.getChildren(layer) ?? []);
      if (cells.length > 0) graph.setSelectionCells(graph.importCells(cells));
    });
  }
}
