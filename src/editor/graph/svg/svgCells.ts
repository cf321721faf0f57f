import { type ExportCanvas, qzImageExport, type StateVisitor } from '../../../core/canvas/qzImageExport';
import { qzSvgCanvas2D } from '../../../core/canvas/qzSvgCanvas2D';
import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { convertHtmlToText } from '../../../core/util/convertHtmlToText';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import { drawingSettings } from '../drawingSettings';
import { Graph } from '../Graph';
import { parseLabel } from '../labels/labelContents';

/** Names of properties can hold characters that attribute names can't; a colon would ask for a namespace. */
const toAttributeName = (key: string): string => `data-cell-${key.replace(/[^\p{L}\p{N}_.-]/gu, '-')}`;

const getCellData = ({ value }: qzCell): [name: string, value: unknown][] => {
  if (value == null || value === '') return [];
  if (qzUtils.isNode(value)) return Array.from(value.attributes, attribute => [attribute.name, attribute.value]);
  return typeof value === 'object' ? Object.entries(value) : [['value', value]];
};

/** Writes each cell into a group of its own, inside that of its parent. */
class CellExport extends qzImageExport {
  constructor(private readonly graph: Graph) {
    super();
  }

  override visitStatesRecursive(
    state: qzCellState | null | undefined,
    canvas: ExportCanvas,
    visitor: StateVisitor,
  ): void {
    if (!state) return;
    const { root } = canvas;
    const group = root.ownerDocument.createElementNS(qzConstants.NS_SVG, 'g');
    this.writeCellData(state.cell, group);
    canvas.root = root.appendChild(group);
    super.visitStatesRecursive(state, canvas, visitor);
    canvas.root = root;
  }

  private writeCellData(cell: qzCell, group: Element): void {
    group.setAttribute('data-cell-id', String(cell.id));
    if (!drawingSettings.addSvgMetadata) return;
    for (const [key, value] of getCellData(cell)) group.setAttribute(toAttributeName(key), String(value));
  }

  override getLinkForCellState(state: qzCellState): string | null {
    return this.graph.getLinkForCell(state.cell);
  }

  override getLinkTargetForCellState(state: qzCellState): string | null {
    return this.graph.getLinkTargetForCell(state.cell);
  }

  override getTitleForCellState(state: qzCellState): string | null {
    const tooltip = this.graph.convertValueToTooltip(state.cell);
    return tooltip ? convertHtmlToText(tooltip) : null;
  }
}

/** The first line of a text, and of that only about as much as fits into the width. */
const shorten = (text: string, width: number, fontSize: number): string => {
  // Characters are taken as half as wide as high; wide ones don't count, since they come in few.
  const room = Math.ceil((2 * width) / fontSize);
  let taken = '';
  let count = 0;
  for (const character of text) {
    if (room > 0 && count >= room) break;
    if (character === '\n' || character === '\r') {
      if (taken) break;
      continue;
    }
    taken += character;
    if (character.codePointAt(0)! < 255) count++;
  }
  return text.length - taken.length > 1 ? `${taken.trim()}...` : text;
};

const getText = (label: string | Node): string => {
  if (typeof label !== 'string') return qzUtils.extractTextWithWhitespace([label]);
  // Most labels have no markup that would have to be read
  return /[<&\r]/.test(label) ? qzUtils.extractTextWithWhitespace(parseLabel(label).childNodes) : label;
};

/** A canvas whose HTML labels come with their text, for viewers that know no HTML. */
class LabelledCanvas extends qzSvgCanvas2D {
  override getAlternateText(...args: Parameters<qzSvgCanvas2D['getAlternateText']>): string | null {
    const [, , , width, , label] = args;
    const { fontSize } = this.state;
    if (label && fontSize > 0) {
      try {
        return shorten(getText(label), width, fontSize);
      } catch {
        // Something is better than nothing.
      }
    }
    return super.getAlternateText(...args);
  }
}

const svgCells = feature<Graph>()({
  /** What writes the cells of exported SVG. Replaced to write them in another way. */
  createSvgImageExport(): qzImageExport {
    return new CellExport(this);
  },

  createSvgExportCanvas(root: Element): qzSvgCanvas2D {
    return new LabelledCanvas(root);
  },
});

type SvgCells = typeof svgCells;
declare module '../Graph' {
  interface Graph extends SvgCells {}
}
extend(Graph, svgCells);
