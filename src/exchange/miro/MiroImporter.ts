/*
 * Turns a copied board into the XML of a diagram. One pass over the objects collects tags and
 * lines and makes vertices of the other widgets; lines follow in a second pass, because they name
 * their ends by position in the board and may stand before them. importVertex and importEdge catch
 * their own errors and count them in leftOut, so a damaged record costs just itself, while an
 * error outside them ends the import with undefined. The looks come from the tables in
 * widgetStyles, completed with the record's own fields.
 */
import { qzCodec } from '../../core/io/qzCodec';
import { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { qzPoint } from '../../core/util/qzPoint';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { createPageGraph } from '../createPageGraph';
import type { Board, LineEnd, LineRecord, Tag, WidgetRecord } from './boardTypes';
import { buildStyleString, colorNum2Hex, parseStyles, type Styles } from './styleFields';
import { shapesMap, typeStylesMap, type WidgetStyle } from './widgetStyles';

const VERSION = 2;
const TAG = 13;
const WIDGET = 14;

/**
 * The names come from the board. Without the test for own keys, "constructor" would return an
 * inherited function, which importVertex would then call as a style function.
 */
const getOwn = (table: Readonly<Record<string, WidgetStyle>>, name: string | undefined): WidgetStyle | undefined =>
  name !== undefined && Object.hasOwn(table, name) ? table[name] : undefined;

/** Turns a copied part of a board into cells. */
export class MiroImporter {
  /** How many widgets and lines were damaged. */
  leftOut = 0;

  createGraph(): Graph {
    return createPageGraph();
  }

  colorNum2Hex(color: unknown): string {
    return colorNum2Hex(color);
  }

  /** Gives the text of a diagram; nothing for a board that can't be read. */
  importMiroJson(board: Board): string | undefined {
    try {
      const graph = this.createGraph();
      if (board.version !== VERSION) throw new Error('Unsupported Version');
      const tags: Tag[] = [];
      // Indexed like the board's objects, with holes for tags, lines and damaged widgets, since
      // widgetIndex counts all objects. Pushing instead would connect lines to the wrong vertices.
      const vertices: (qzCell | undefined)[] = [];
      const lines: LineRecord[] = [];
      const frames: qzCell[] = [];
      board.data.objects.forEach(({ type, color, text, widgetData }, index) => {
        if (type === TAG) tags.push({ color: this.colorNum2Hex(color), text: text ?? '' });
        if (type !== WIDGET) return;
        const { type: kind, json } = widgetData!;
        if (kind === 'line') lines.push(json);
        else vertices[index] = this.importVertex(json, kind, tags, graph);
        if (kind === 'frame' && vertices[index]) frames.push(vertices[index]);
      });
      for (const line of lines) this.importEdge(line, vertices, tags, graph);
      // Frames lie behind what is on them, whichever was there first.
      graph.orderCells(true, frames);
      return qzUtils.getXml(new qzCodec().encode(graph.model));
    } catch (error) {
      console.error('Miro import error:', error);
      return undefined;
    }
  }

  /**
   * Undefined for an unknown kind or shape; importVertex then starts from an empty style, so the
   * widget still appears as a plain box.
   */
  getTypeStyle(kind: string, widget: WidgetRecord): WidgetStyle | undefined {
    if (kind === 'paint') return this.getPaintStyle(widget);
    return kind === 'shape' ? getOwn(shapesMap, widget.shape) : getOwn(typeStylesMap, kind);
  }

  /** A line that was drawn by hand is a shape of its own. */
  getPaintStyle({ points = [], size }: WidgetRecord): string {
    // A stencil without a size of its own measures 100 by 100, so points are given in percent: 25
    // of 50 is "50.00". A flat stroke has the length 0, which is replaced by 1 to avoid dividing
    // by zero. The scale plays no part, as points and size are both unscaled.
    const place = (value: number, length: number): string => ((value / (length || 1)) * 100).toFixed(2);
    const steps = points.map(
      ({ x, y }, i) => `<${i ? 'line' : 'move'} x="${place(x, size.width)}" y="${place(y, size.height)}"/>`,
    );
    const stencil = `<shape strokewidth="inherit"><foreground><path>${steps.join('')}</path><stroke/></foreground></shape>`;
    return `shape=stencil(${Graph.compress(stencil)});`;
  }

  parseStyles(record: { style?: unknown }): Styles {
    return parseStyles(record);
  }

  buildStyleString(style: string, styles: Styles): string {
    return buildStyleString(style, styles);
  }

  importVertex(widget: WidgetRecord, kind: string, tags: Tag[], graph: Graph): qzCell | undefined {
    try {
      const style = this.getTypeStyle(kind, widget) ?? '';
      const { scale } = widget.scale;
      const [width, height] = [widget.size.width * scale, widget.size.height * scale];
      const { x, y } = widget.position;
      // The board gives the centre and the geometry wants the upper left corner: x 300 with a
      // width of 200 starts at 200.
      const geometry = new qzGeometry(x - width / 2, y - height / 2, width, height);
      const vertex = new qzCell(Graph.sanitizeHtml(String(widget.text ?? '')), geometry);
      // A function sets the whole style itself, including the widget's own fields. To a string
      // they are added here.
      if (typeof style === 'function') style(vertex, widget, tags, graph);
      else vertex.style = this.buildStyleString(style, this.parseStyles(widget));
      vertex.setVertex(true);
      return graph.addCell(vertex) ?? undefined;
    } catch (error) {
      console.error(error);
      this.leftOut++;
      return undefined;
    }
  }

  importEdge(line: LineRecord, vertices: (qzCell | undefined)[], _tags: Tag[], graph: Graph): void {
    try {
      const geometry = new qzGeometry(0, 0, 100, 100);
      geometry.relative = true;
      const edge = new qzCell('', geometry, 'orthogonalLoop=1;jettySize=auto;');
      edge.edge = true;
      // The meaning of the point depends on the end. On a vertex it is a share of its width and
      // height, so 1 and 0.5 give "exitX=1;exitY=0.5;", the middle of the right side. Without a
      // vertex, be it for index -1 or a damaged widget, it is a place on the page.
      const connect = ({ widgetIndex, point }: LineEnd, isSource: boolean): qzCell | undefined => {
        const vertex = vertices[widgetIndex];
        const [x, y] = [Number(point.x), Number(point.y)];
        const prefix = isSource ? 'exit' : 'entry';
        if (vertex) edge.style += `${prefix}X=${x};${prefix}Y=${y};`;
        else geometry.setTerminalPoint(new qzPoint(x, y), isSource);
        return vertex;
      };
      const source = connect(line.primary, true);
      const target = connect(line.secondary, false);
      const captions = line.line?.captions ?? [];
      if (captions.length) {
        // An edge has one label, so the texts are joined and the first caption decides on place,
        // size and colour.
        const [{ position, fontSize, color }] = captions;
        edge.value = Graph.sanitizeHtml(captions.map(({ text }) => text).join(''));
        if (position) geometry.offset = new qzPoint(position.x, position.y);
        edge.style += `labelBackgroundColor=none;fontSize=${Number(fontSize) || 12};fontColor=${this.colorNum2Hex(color)};html=1;`;
      }
      // Comes after the captions, because keys that are already set stay: the caption's font size
      // and colour win over those of the line.
      edge.style = this.buildStyleString(edge.style!, this.parseStyles(line));
      graph.addCell(edge, null, null, source, target);
    } catch (error) {
      console.error(error);
      this.leftOut++;
    }
  }
}
