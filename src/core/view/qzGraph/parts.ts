import { extend, feature } from '../../compose';
import { qzGraphModel } from '../../model/qzGraphModel';
import { qzEvent } from '../../util/qzEvent';
import { qzCellEditor } from '../qzCellEditor';
import { qzCellRenderer } from '../qzCellRenderer';
import { qzGraphSelectionModel } from '../qzGraphSelectionModel';
import { qzGraphView } from '../qzGraphView';
import { qzStylesheet } from '../qzStylesheet';
import { qzGraph } from './qzGraph';

/** Makes the graph's parts, ties them to a container and releases them. */
const parts = feature<qzGraph>()({
  createModel(): qzGraphModel {
    return new qzGraphModel();
  },

  createStylesheet(): qzStylesheet {
    return new qzStylesheet();
  },

  createCellRenderer(): qzCellRenderer {
    return new qzCellRenderer();
  },

  createSelectionModel(): qzGraphSelectionModel {
    return new qzGraphSelectionModel(this);
  },

  createGraphView(): qzGraphView {
    return new qzGraphView(this);
  },

  createCellEditor(): qzCellEditor {
    return new qzCellEditor(this);
  },

  /** Shows the diagram in a container. Called once. */
  init(container: HTMLElement): void {
    this.container = container;
    this.cellEditor = this.createCellEditor();
    this.view.init();
    // Cells that were there before the container have no shapes yet
    this.view.revalidate();
    this.sizeDidChange();

    this.installPointerListeners(container);
    qzEvent.addListener(container, 'mouseleave', (event: MouseEvent) => {
      const tooltip = this.tooltipHandler?.div;
      if (tooltip && event.relatedTarget !== tooltip) this.tooltipHandler.hide();
    });
  },

  /** Releases the display, the handlers and all listeners. The model stays as it is. */
  destroy(): void {
    if (!this.container) return;
    this.stopEditing(true);
    this.destroyHandlers?.();
    this.cellEditor.destroy();
    this.view.destroy();
    this.model.removeListener(this.graphModelChangeListener);
    qzEvent.release(this.container);
    this.container = null;
    // A drag may still be under way
    this.isMouseDown = false;
    this.mouseListeners = null;
  },

  getModel(): qzGraphModel {
    return this.model;
  },

  getView(): qzGraphView {
    return this.view;
  },

  getStylesheet(): qzStylesheet {
    return this.stylesheet;
  },

  setStylesheet(stylesheet: qzStylesheet): void {
    this.stylesheet = stylesheet;
  },
});

type Parts = typeof parts;
declare module './qzGraph' {
  interface qzGraph extends Parts {}
}
extend(qzGraph, parts);
