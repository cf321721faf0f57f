import { qzCodec } from '../../core/io/qzCodec';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzEvent } from '../../core/util/qzEvent';
import { qzEventObject } from '../../core/util/qzEventObject';
import type { Change } from '../../core/util/qzUndoableEdit';
import type { EditorUi } from '../ui/EditorUi';
import type { DiagramPage } from './DiagramPage';

/** Moves a page to another place; the new position is that after the page has been taken out. */
export class MovePage implements Change {
  constructor(
    public ui: EditorUi,
    public oldIndex: number,
    public newIndex: number,
  ) {}

  execute(): void {
    const pages = this.ui.pages!;
    pages.splice(this.newIndex, 0, ...pages.splice(this.oldIndex, 1));
    [this.oldIndex, this.newIndex] = [this.newIndex, this.oldIndex];
    this.ui.editor.graph.updatePlaceholders();
    this.ui.editor.fireEvent(new qzEventObject('pageMoved'));
  }
}

export class RenamePage implements Change {
  constructor(
    public ui: EditorUi,
    public page: DiagramPage,
    public name: string | null,
  ) {}

  execute(): void {
    const previous = this.page.getName();
    this.page.setName(this.name);
    this.name = previous;
    this.ui.editor.graph.updatePlaceholders();
    this.ui.editor.fireEvent(new qzEventObject('pageRenamed'));
  }
}

/** Replaces the diagram of the page on view. */
export class ReplaceDiagram implements Change {
  constructor(
    public ui: EditorUi,
    public data: Element,
  ) {}

  execute(): void {
    const { editor, currentPage } = this.ui;
    const { graph } = editor;
    const replaced = editor.getGraphXml();
    editor.readGraphState(this.data);
    editor.updateGraphComponents();
    const model = new qzGraphModel();
    new qzCodec(this.data.ownerDocument).decode(this.data, model);
    this.data = replaced;
    if (currentPage) {
      currentPage.viewState = graph.getViewState();
      currentPage.root = model.root;
      currentPage.model?.rootChanged(model.root);
    }
    graph.view.clear(graph.model.root, true);
    graph.model.rootChanged(model.root);
    graph.view.validate();
    graph.sizeDidChange();
    graph.fireEvent(new qzEventObject(qzEvent.ROOT));
  }
}
