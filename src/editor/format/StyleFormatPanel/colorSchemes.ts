/*
 * Draws one button for each colour scheme and gives the selected cells the colours of the one that
 * is clicked. A click leads to applyColorScheme, which sorts the cells by how they are drawn and
 * asks getLook which style keys each kind takes. The schemes sit on the panel as
 * defaultColorSchemes, where null stands for the theme, so whatever reads a scheme needs a
 * fallback for null.
 */
import { defaults, extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzResources } from '../../../core/util/qzResources';
import { makeTabStop } from '../../../core/util/tabStop';
import { isLight } from '../../graph/styles/readableColors';
import { changeStyles } from '../../ui/styleChanges';
import { type DrawnKind, drawnKinds, getDrawnKind, ICON_COLOR } from '../drawnKinds';
import { StyleFormatPanel } from './StyleFormatPanel';

/** Null for the colours of the theme. The name is the key of a text; without one, the fill stands for it. */
export type ColorScheme = { fill: string; stroke: string; name?: string } | null;

/** Text on the fills of schemes. The theme's own is light in dark windows, where these fills stay as they are. */
const darkText = '#1f2933';
const lightText = '#ffffff';

/** Fills without a line take the strong colour of a scheme. */
function getLook(scheme: ColorScheme, kind: DrawnKind): Record<string, string | null> {
  if (kind === 'icon') return { fillColor: scheme?.stroke ?? ICON_COLOR, gradientColor: null, fontColor: null };
  // Flat cells without a scheme go on to the last return, which hands both fill and line back to
  // the theme. With 'blue' they are filled with #3f78c9, and the text is dark or white to suit
  // that.
  if (kind === 'flat' && scheme) {
    const fontColor = isLight(scheme.stroke) ? darkText : lightText;
    return { fillColor: scheme.stroke, gradientColor: null, fontColor };
  }
  return {
    fillColor: scheme?.fill ?? 'default',
    gradientColor: null,
    strokeColor: scheme?.stroke ?? 'default',
    fontColor: scheme ? darkText : null,
  };
}

const colorSchemes = feature<StyleFormatPanel>()({
  /** A button for each scheme, which gives the selected cells its colours. */
  addStyles(container: HTMLElement): HTMLElement {
    const { shapeBackgroundColor, shapeForegroundColor } = this.editorUi.editor.graph;
    container.classList.add('geColorSchemes');
    makeTabStop(container, 'button');
    for (const scheme of this.defaultColorSchemes) {
      const button = document.createElement('button');
      button.type = 'button';
      button.style.backgroundColor = scheme?.fill ?? shapeBackgroundColor;
      button.style.borderColor = scheme?.stroke ?? shapeForegroundColor;
      const name = scheme ? scheme.name : 'automatic';
      // A scheme without a name shows its fill, such as '#d9e7fb'. Null can't get that far, since
      // it has the name 'automatic'.
      button.title = button.ariaLabel = name ? qzResources.get(name) : scheme!.fill;
      button.addEventListener('click', () => this.applyColorScheme(scheme));
      container.append(button);
    }
    return container;
  },

  applyColorScheme(scheme: ColorScheme): void {
    const ui = this.editorUi;
    const { graph } = ui.editor;
    const { model, view } = graph;
    const isBare = (cell: qzCell): boolean => graph.isTransparentState(view.getState(cell));
    // Of a heading and two boxes, the boxes alone are coloured; a heading selected by itself is
    // coloured too.
    const selected = this.getCells();
    // Headings and groups among shapes get no box.
    const cells = selected.every(isBare) ? selected : selected.filter(cell => !isBare(cell));
    const vertices = cells.filter(cell => model.isVertex(cell));
    const edges = cells.filter(cell => model.isEdge(cell));
    const isKind = (kind: DrawnKind) => (cell: qzCell) => getDrawnKind(graph.getCurrentCellStyle(cell)) === kind;
    // The kinds are read before anything changes, so that new colours for one group can't move a
    // cell into another.
    const groups = drawnKinds.map(kind => ({ kind, alike: vertices.filter(isKind(kind)) }));
    transaction(model, () => {
      for (const { kind, alike } of groups) {
        if (alike.length > 0) changeStyles(ui, getLook(scheme, kind), alike, { keepsAccents: true });
      }
      // Edges take the line colour and nothing else: their labels and fills stay as they are.
      if (edges.length > 0) changeStyles(ui, { strokeColor: scheme?.stroke ?? 'default' }, edges);
    });
  },
});

type ColorSchemes = typeof colorSchemes;
/**
 * Tells the type checker about the methods that extend adds to the class at run time; both are
 * needed.
 */
declare module './StyleFormatPanel' {
  interface StyleFormatPanel extends ColorSchemes {}
}
extend(StyleFormatPanel, colorSchemes);

defaults(StyleFormatPanel, {
  defaultColorSchemes: [
    null,
    { fill: '#e9edf2', stroke: '#6b7a8d', name: 'grey' },
    { fill: '#d9e7fb', stroke: '#3f78c9', name: 'blue' },
    { fill: '#d5efe3', stroke: '#2f9168', name: 'green' },
    { fill: '#fdf0c4', stroke: '#c29a1b', name: 'yellow' },
    { fill: '#fde0c7', stroke: '#d27a2c', name: 'orange' },
    { fill: '#f9d6d5', stroke: '#c4524d', name: 'red' },
    { fill: '#e6dcf5', stroke: '#8159bd', name: 'purple' },
  ],
});
