import { transaction } from '../../core/model/transaction';
import type { StyleMap } from '../../core/types';
import { qzConstants } from '../../core/util/qzConstants';
import { qzResources } from '../../core/util/qzResources';
import { isTextOnPage } from '../graph/styles/readableColors';
import { ChangePageSetup } from '../ui/ChangePageSetup';
import { Editor } from '../ui/Editor';
import { BaseFormatPanel } from './BaseFormatPanel';
import { ChangeCurrentStyles } from './ChangeCurrentStyles';
import { ChangeGridColor } from './ChangeGridColor';
import { getDrawnKind, ICON_COLOR } from './drawnKinds';
import { drawStylePreview } from './drawStylePreview';
import type { StyleScheme } from './StyleScheme';

/** What schemes set on cells. */
const schemeKeys = ['fillColor', 'strokeColor', 'fontColor', 'gradientColor'];

const isPainted = (color: unknown): boolean => color != null && color !== qzConstants.NONE;

/** The look of the whole diagram, while nothing is selected. */
export class DiagramStylePanel extends BaseFormatPanel {
  /** Labels lose their backgrounds instead of taking that of the page. */
  ignoreGraphStyle = false;

  override init(): void {
    this.container.append(this.addView(this.createPanel()));
  }

  addView(container: HTMLElement): HTMLElement {
    const buttons = document.createElement('div');
    buttons.className = 'geTwoColumns';
    buttons.append(...this.getGlobalStyleButtons());
    container.append(buttons);
    return this.editorUi.editor.graph.isEnabled() ? this.addGraphStyles(container) : container;
  }

  /** Controls for all cells at once. */
  getGlobalStyleButtons(): HTMLElement[] {
    const isEnabled = this.editorUi.editor.graph.isEnabled();
    const sketch = this.createOption(
      qzResources.get('sketch'),
      () => Editor.sketchMode,
      () => this.switchSketchMode(),
    );
    const rounded = this.createButton(qzResources.get('rounded'), () => this.switchRounded());
    sketch.querySelector('input')!.disabled = rounded.disabled = !isEnabled;
    return [sketch, rounded];
  }

  private switchSketchMode(): void {
    const ui = this.editorUi;
    const { graph } = ui.editor;
    if (!graph.isEnabled()) return;
    const value = !Editor.sketchMode;
    // The cells are painted in the new mode at once; switching the window takes longer.
    Editor.sketchMode = value;
    const style = {
      sketch: value ? '1' : null,
      curveFitting: value ? Editor.sketchDefaultCurveFitting : null,
      jiggle: value ? Editor.sketchDefaultJiggle : null,
    };
    graph.updateCellStyles(style, graph.getVerticesAndEdges());
    setTimeout(() => {
      if (!ui.setSketchMode) return;
      Editor.sketchMode = !value;
      ui.setSketchMode(value);
    });
  }

  /** Rounds all cells, or none when all of them are rounded already. New cells follow. */
  private switchRounded(): void {
    const { graph } = this.editorUi.editor;
    const cells = graph.getVerticesAndEdges();
    const isRounded = cells.every(cell => Number(graph.getCurrentCellStyle(cell).rounded ?? 0) !== 0);
    const value = isRounded ? '0' : '1';
    // Without the key, new cells look as the stylesheet says.
    const ofNewCells = (usual: StyleMap): StyleMap => ({
      rounded: isRounded && !Number(usual.rounded ?? 0) ? null : value,
    });
    const { stylesheet, model } = graph;
    const [vertexStyle, edgeStyle] = [stylesheet.getDefaultVertexStyle(), stylesheet.getDefaultEdgeStyle()];
    transaction(model, () => {
      graph.updateCellStyles({ rounded: value }, cells);
      model.execute(new ChangeCurrentStyles(this.editorUi, ofNewCells(vertexStyle), ofNewCells(edgeStyle)));
    });
  }

  /** Pictures of the colour schemes; pressing one gives its colours to the diagram. */
  addGraphStyles(container: HTMLElement): HTMLElement {
    const grid = document.createElement('div');
    grid.className = 'geStyleSchemes';
    for (const [index, scheme] of Editor.styles.entries()) {
      // The first half of the list ends where a second empty scheme begins the other one.
      if (index > 0 && Object.keys(scheme).length === 0) continue;
      const button = document.createElement('button');
      button.type = 'button';
      button.title = button.ariaLabel = index ? `${qzResources.get('style')} ${index}` : qzResources.get('automatic');
      button.innerHTML = drawStylePreview(this.editorUi.editor.graph, scheme);
      button.addEventListener('click', () => this.applyScheme(scheme));
      grid.append(button);
    }
    if (grid.hasChildNodes()) container.append(this.createTitle(qzResources.get('colors')), grid);
    return container;
  }

  /** Gives the colours to new cells, to all present ones, and to the page, in one step of the history. */
  applyScheme(scheme: StyleScheme): void {
    const ui = this.editorUi;
    const { graph } = ui.editor;
    const usual: StyleMap = Object.fromEntries(schemeKeys.map(key => [key, null]));
    const vertexStyle = { ...usual, ...scheme.commonStyle, ...scheme.vertexStyle };
    const edgeStyle = { ...usual, ...scheme.commonStyle, ...scheme.edgeStyle };

    const setup = new ChangePageSetup(ui, scheme.graph?.background ?? null);
    setup.ignoreImage = true;
    transaction(graph.model, () => {
      graph.model.execute(new ChangeCurrentStyles(ui, vertexStyle, edgeStyle, scheme.graph?.background ?? null));
      this.updateCells(schemeKeys, scheme.graph);
      graph.model.execute(setup);
      graph.model.execute(new ChangeGridColor(ui, scheme.graph?.gridColor ?? null));
    });
  }

  /** Sets the keys on all cells to what new ones get. Cells without a fill or a line stay so. */
  updateCells(keys: string[], page: StyleScheme['graph']): void {
    const { graph } = this.editorUi.editor;
    const { model } = graph;
    for (const cell of graph.getVerticesAndEdges()) {
      const isEdge = model.isEdge(cell);
      const style = graph.getCellStyle(cell);
      const current = isEdge ? graph.currentEdgeStyle : graph.currentVertexStyle;
      if (this.ignoreGraphStyle) graph.setCellStyles('labelBackgroundColor', qzConstants.NONE, [cell]);
      else if (isPainted(style.labelBackgroundColor)) {
        graph.setCellStyles('labelBackgroundColor', page?.background ?? null, [cell]);
      }
      for (const key of keys) {
        const isArea = key === 'fillColor' || key === 'strokeColor';
        if (isArea && !isPainted(style[key])) continue;
        const value = isEdge && key === 'fontColor' && this.ignoreGraphStyle ? 'default' : (current[key] ?? null);
        // Texts without a fill behind them have to be read on the page, as those of edges.
        const isOnPage = key === 'fontColor' && !isEdge && isTextOnPage(graph, cell, style);
        const isIcon = key === 'fillColor' && !isEdge && getDrawnKind(style) === 'icon';
        if (isIcon) graph.setCellStyles(key, graph.currentEdgeStyle['strokeColor'] ?? ICON_COLOR, [cell]);
        else graph.setCellStyles(key, isOnPage ? (graph.currentEdgeStyle[key] ?? null) : value, [cell]);
      }
      graph.unifyLabels([cell], keys, true);
    }
  }
}

declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi {
    /** Switches the window to cells that look drawn by hand, or back; later layers bring it. */
    setSketchMode?(value: boolean): void;
  }
}
