/*
 * Turns shapes drawn by the user into stencils and puts them on vertices. addStencil must run
 * first for a shape, as it fills stencilsMap, which findStencil reads. Each outline becomes a
 * compressed path text, in which curves are broken down by NURBSTo. addStencilParts then combines
 * those outlines with the style tokens of the object.
 */
import { extend, feature } from '../../../core/compose';
import { qzCell } from '../../../core/model/qzCell';
import { qzGeometry } from '../../../core/model/qzGeometry';
import { Graph } from '../../../editor/graph';
import type { Action, CustomShape, Outline, Properties, StencilRecord } from '../lucidTypes';
import { Nurbs } from '../Nurbs';
import { LucidConverter } from './LucidConverter';

/** A coordinate as a share of the box. */
const percent = (value: number, size: number): number => Math.round((value * 10000) / size) / 100;

const stencils = feature<LucidConverter>()({
  /** Keeps a shape that the user has drawn for the objects that show it. */
  addStencil(id: string, record: CustomShape): void {
    try {
      const { x, y, w, h } = record.BoundingBox;
      // The stroke colour is renamed to LineColor, the name that the style getters look for. A
      // shape that fails to parse is not stored, and just a warning remains.
      const outlines = record.Shapes.map(outline => ({
        shapeStencil: `stencil(${Graph.compress(this.toStencilText(outline, w, h))})`,
        FillColor: outline.FillColor,
        LineColor: outline.StrokeColor,
        LineWidth: outline.LineWidth,
      }));
      this.stencilsMap.set(id, { text: record.Text, x, y, w, h, stencils: outlines });
    } catch (error) {
      console.warn('Stencil parsing error:', error);
    }
  },

  toStencilText({ Points: points, Lines: lines }: Outline, w: number, h: number): string {
    // Points are written as percentages of the box with two decimals: 1 in a width of 3 gives
    // 33.33. Width and height must therefore not be 0.
    const place = (index: number): string => `x="${percent(points[index].x, w)}" y="${percent(points[index].y, h)}"`;
    let last = -1;
    const steps = lines.map(({ p1, p2, n1, n2 = n1 }) => {
      const move = p1 === last ? '' : `<move ${place(p1)}/>`;
      last = p2;
      // A line without a control point is straight. With one alone, it serves both ends.
      if (!n1) return `${move}<line ${place(p2)}/>`;
      const [start, end] = [points[p1], points[p2]];
      // The order of start, control, end, control has to match the last eight parameters of
      // NURBSTo.
      const shares = [start, n1, end, n2!].flatMap(point => [point.x / w, point.y / h]);
      return move + this.NURBSTo(end.x, end.y, w, h, ...(shares as Parameters<typeof Nurbs.create>));
    });
    return `<shape strokewidth="inherit"><foreground><path>${steps.join('')}</path><fillstroke/></foreground></shape>`;
  },

  /** The curve to (x, y). All but that and the size are shares of the box. */
  NURBSTo(
    x: number,
    y: number,
    w: number,
    h: number,
    px1: number,
    py1: number,
    n1x: number,
    n1y: number,
    px2: number,
    py2: number,
    n2x: number,
    n2y: number,
  ): string {
    const curve = Nurbs.create(px1, py1, n1x, n1y, px2, py2, n2x, n2y);
    const count = curve.getSize();
    let result = '';
    // Each curve takes three points, and the last one ends at the target itself. With 8 points i
    // is 0, 3 and 6, and the third curve uses points 6 and 7 plus the end.
    for (let i = 0; i < count - 1; i += 3) {
      const [x3, y3] = i < count - 2 ? [curve.getX(i + 2), curve.getY(i + 2)] : [percent(x, w), percent(y, h)];
      const controls = `x1="${curve.getX(i)}" y1="${curve.getY(i)}" x2="${curve.getX(i + 1)}" y2="${curve.getY(i + 1)}"`;
      result += `<curve ${controls} x3="${x3}" y3="${y3}"/>`;
    }
    return result;
  },

  findStencil(properties: Properties, className: string): StencilRecord | undefined {
    const { Stencil: reference } = properties;
    // The reference may be an object with an id or the id itself. When it leads nowhere, the class
    // name is tried.
    return this.stencilsMap.get(String(reference?.id ?? reference ?? '')) ?? this.stencilsMap.get(className);
  },

  /** Gives a vertex the outlines of a drawn shape. Several lie on top of one another. */
  addStencilParts(vertex: qzCell, record: StencilRecord, properties: Properties, action: Action): void {
    if (!vertex.value && record.text) vertex.value = this.convertText(record.text);
    const toStyle = ({ shapeStencil, ...looks }: StencilRecord['stencils'][number], cell: qzCell): string => {
      const own = Object.fromEntries(Object.entries(looks).filter(([, value]) => value !== undefined));
      const style = `html=1;whiteSpace=wrap;shape=${shapeStencil};`;
      // Properties of the object win over the looks of the outline. They are merged into a new
      // object, so the colours that getOpacity writes back do not reach the original.
      return style + this.addAllStyles(style, { ...own, ...properties }, action, cell, true);
    };
    if (record.stencils.length === 1) {
      // A single outline replaces the whole style of the vertex, so no child is needed.
      vertex.style = toStyle(record.stencils[0], vertex);
      return;
    }
    const { width, height } = vertex.geometry!;
    for (const outline of record.stencils) {
      const part = new qzCell('', new qzGeometry(0, 0, width, height));
      part.setVertex(true);
      part.style = `${toStyle(outline, part)}part=1;connectable=0;`;
      vertex.insert(part);
    }
    // The vertex keeps the text and holds the parts, but paints nothing itself.
    vertex.style += 'fillColor=none;strokeColor=none;';
  },
});

type Stencils = typeof stencils;
declare module './LucidConverter' {
  interface LucidConverter extends Stencils {}
}
extend(LucidConverter, stencils);
