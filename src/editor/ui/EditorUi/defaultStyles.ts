import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { StyleMap } from '../../../core/types';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzEventObject } from '../../../core/util/qzEventObject';
import { qzUtils } from '../../../core/util/qzUtils';
import { fireStyleChanged } from '../styleChanges';
import { EditorUi } from './EditorUi';

const edgeShapeSprites = new Map([
  ['link', 'linkedge'],
  ['flexArrow', 'arrow'],
  ['arrow', 'simplearrow'],
]);

/** What the toggles of the toolbar stand for in "fontStyle". */
const toggledFlags = [qzConstants.FONT_BOLD, qzConstants.FONT_ITALIC, qzConstants.FONT_UNDERLINE];

/** The icon of the route that edges with this style take. */
function getEdgeStyleSprite({ edgeStyle, curved, elbow }: StyleMap): string {
  const direction = elbow === 'vertical' ? 'vertical' : 'horizontal';
  switch (edgeStyle ?? 'none') {
    case 'none':
    case 'straight':
      return 'straight';
    case 'entityRelationEdgeStyle':
      return 'entity';
    case 'elbowEdgeStyle':
      return `${direction}elbow`;
    case 'isometricEdgeStyle':
      return `${direction}isometric`;
    case 'orthogonalEdgeStyle':
      return String(curved) === '1' ? 'curved' : 'orthogonal';
    default:
      return 'orthogonal';
  }
}

/**
 * New cells look as the palettes show them, or as the one that was made the model for them. With `updateDefaultStyle`
 * they look as the user has last made others look.
 */
const defaultStyles = feature<EditorUi>()({
  /** Keeps the styles of new cells, and what the toolbar tells about them, in step with the user's changes. */
  followStyleChanges(): void {
    const { graph } = this.editor;
    const update = (): void => this.updateToolbarStyles();
    graph.addListener('cellsInserted', (_sender: unknown, event: qzEventObject) => {
      const cells = graph.includeDescendants(event.getProperty('cells'));
      graph.pasteCellStyles(cells);
      graph.leaveRoomForIcons(cells);
    });
    this.addListener('styleChanged', (_sender: unknown, event: qzEventObject) => {
      if (this.updateDefaultStyle || event.getProperty('force')) {
        graph.copyCellStyles(
          event.getProperty('cells'),
          event.getProperty('keys') ?? [],
          event.getProperty('values') ?? [],
          graph.currentVertexStyle,
          graph.currentEdgeStyle,
          this.vertexStyleIgnored,
          this.edgeStyleIgnored,
        );
      }
      // An open edit is shown when it ends: to look at thousands of cells in between takes as long as then
      if (graph.model.openEdit.isEmpty()) update();
    });
    graph.getSelectionModel().addListener(qzEvent.CHANGE, update);
    graph.model.addListener(qzEvent.CHANGE, update);
    update();
  },

  /** The font of the text that is being edited, of the selected cells, or of new ones. A dash stands for several. */
  getPresentFont(): { fontFamily: string; fontSize: string | number } {
    const { graph } = this.editor;
    const edited = graph.cellEditor.isContentEditing() ? graph.getSelectedFontElement() : null;
    if (edited) {
      const { fontFamily, fontSize } = getComputedStyle(edited);
      return { fontFamily: qzUtils.getCssFontFamily(fontFamily), fontSize: Number.parseFloat(fontSize) };
    }
    const { cells, style } = this.getSelectionState();
    const { defaultFont: fontFamily, defaultFontSize: fontSize } = this.menus;
    // Cells, or words, that differ have no font in common
    return cells.length
      ? { fontFamily: '—', fontSize: '—', ...style }
      : { fontFamily, fontSize, ...graph.currentVertexStyle };
  },

  /** Shows the font of the selected cells, or that of new ones, and the lines that new connections get. */
  updateToolbarStyles(): void {
    const { toolbar } = this;
    if (!toolbar) return;
    const { graph } = this.editor;
    const { currentEdgeStyle } = graph;
    if (!this.hasTextToolbar) {
      const { cells } = this.getSelectionState();
      const { fontFamily, fontSize } = this.getPresentFont();
      toolbar.setFontName(fontFamily);
      toolbar.setFontSize(fontSize);
      toolbar.showFontStyle(toggledFlags.map(flag => cells.length > 0 && graph.hasFontStyle(cells[0], flag)));
    }
    const setSprite = (menu: HTMLElement | null, sprite: string): void => {
      if (menu?.firstElementChild) menu.firstElementChild.className = `geSprite geSprite-${sprite}`;
    };
    setSprite(toolbar.edgeStyleMenu, getEdgeStyleSprite(currentEdgeStyle));
    setSprite(toolbar.edgeShapeMenu, edgeShapeSprites.get(currentEdgeStyle.shape) ?? 'connection');
  },

  /** Lets new cells of the same kind look like this one until another one is chosen. */
  setDefaultStyle(cell: qzCell): void {
    const { graph } = this.editor;
    try {
      const isEdge = graph.model.isEdge(cell);
      const setFixed = (value: boolean): void => {
        if (isEdge) this.edgeStyleIgnored = graph.pasteEdgeStyle = value;
        else this.vertexStyleIgnored = value;
      };
      setFixed(false);
      const style = graph.getShownStyle(cell);
      if (isEdge) graph.currentEdgeStyle = {};
      else graph.currentVertexStyle = {};
      const vertexStyle = { ...graph.currentVertexStyle };
      fireStyleChanged(this, Object.keys(style), Object.values(style), [cell], true);
      // Lines follow the font of shapes, but their small labels are no model for these.
      if (isEdge) graph.currentVertexStyle = vertexStyle;
      setFixed(true);
    } catch (error) {
      this.handleError(error);
    }
  },

  clearDefaultStyle(): void {
    const { graph } = this.editor;
    graph.resetCurrentStyles();
    graph.pasteEdgeStyle = this.edgeStyleIgnored = this.vertexStyleIgnored = false;
    fireStyleChanged(this, [], [], []);
  },
});

type DefaultStyles = typeof defaultStyles;
declare module './EditorUi' {
  interface EditorUi extends DefaultStyles {
    /** Every change of a style reaches new cells; if this is off, only changes that ask for it do. */
    updateDefaultStyle: boolean;
    /** New vertices, or edges, keep the style that the user has chosen for them. */
    vertexStyleIgnored: boolean;
    edgeStyleIgnored: boolean;
  }
}
extend(EditorUi, defaultStyles);
Object.assign(EditorUi.prototype, { updateDefaultStyle: false, vertexStyleIgnored: false, edgeStyleIgnored: false });
