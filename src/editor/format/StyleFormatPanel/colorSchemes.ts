import { defaults, extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzResources } from '../../../core/util/qzResources';
import { changeStyles } from '../../ui/styleChanges';
import { StyleFormatPanel } from './StyleFormatPanel';

/** Null for the colours of the theme. */
export type ColorScheme = { fill: string; stroke: string } | null;

/** Text on the fills of schemes. The theme's own is light in dark windows, where these fills stay as they are. */
const fontColor = '#1f2933';

const colorSchemes = feature<StyleFormatPanel>()({
  /** A button for each scheme, which gives the selected cells its colours. */
  addStyles(container: HTMLElement): HTMLElement {
    const { shapeBackgroundColor, shapeForegroundColor } = this.editorUi.editor.graph;
    container.classList.add('geColorSchemes');
    for (const scheme of this.defaultColorSchemes) {
      const button = document.createElement('button');
      button.type = 'button';
      button.style.backgroundColor = scheme?.fill ?? shapeBackgroundColor;
      button.style.borderColor = scheme?.stroke ?? shapeForegroundColor;
      button.title = button.ariaLabel = scheme?.fill ?? qzResources.get('automatic');
      button.addEventListener('click', () => this.applyColorScheme(scheme));
      container.append(button);
    }
    return container;
  },

  applyColorScheme(scheme: ColorScheme): void {
    const ui = this.editorUi;
    const { model, view } = ui.editor.graph;
    const isBare = (cell: qzCell): boolean => ui.editor.graph.isTransparentState(view.getState(cell));
    const selected = this.getCells();
    // Headings and groups among shapes get no box.
    const cells = selected.every(isBare) ? selected : selected.filter(cell => !isBare(cell));
    const vertices = cells.filter(cell => model.isVertex(cell));
    const edges = cells.filter(cell => model.isEdge(cell));
    const strokeColor = scheme?.stroke ?? 'default';
    const look = {
      fillColor: scheme?.fill ?? 'default',
      gradientColor: null,
      strokeColor,
      fontColor: scheme ? fontColor : null,
    };
    transaction(model, () => {
      if (vertices.length > 0) changeStyles(ui, look, vertices, { keepsAccents: true });
      if (edges.length > 0) changeStyles(ui, { strokeColor }, edges);
    });
  },
});

type ColorSchemes = typeof colorSchemes;
declare module './StyleFormatPanel' {
  interface StyleFormatPanel extends ColorSchemes {}
}
extend(StyleFormatPanel, colorSchemes);

defaults(StyleFormatPanel, {
  defaultColorSchemes: [
    null,
    { fill: '#e9edf2', stroke: '#6b7a8d' },
    { fill: '#d9e7fb', stroke: '#3f78c9' },
    { fill: '#d5efe3', stroke: '#2f9168' },
    { fill: '#fdf0c4', stroke: '#c29a1b' },
    { fill: '#fde0c7', stroke: '#d27a2c' },
    { fill: '#f9d6d5', stroke: '#c4524d' },
    { fill: '#e6dcf5', stroke: '#8159bd' },
  ],
});
