/*
 * Places the texts of lines as child cells of the edge, and gives turned texts of shapes a cell of
 * their own. insertLabel converts the text first, then builds its style and works out how far it
 * sits from the line. The font family travels through the shared field gFontFamilyStyle, which
 * getEdgeLabelStyle uses and then empties, so the next label starts without it.
 */
import { extend, feature } from '../../../core/compose';
import { qzCell } from '../../../core/model/qzCell';
import { qzGeometry } from '../../../core/model/qzGeometry';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../../editor/graph';
import { fix1Digit, getHolder, type LucidCell, type LucidObject, type Properties, toDegrees } from '../lucidTypes';
import { LucidConverter } from './LucidConverter';

const GAP = 5;

const toOffset = (textArea: Properties, line: LucidObject, value: string, ends: (qzCell | null)[]): qzPoint | null => {
  // A side that is 0, missing or not a number means that the text sits on the line, and no offset
  // is needed.
  const side = Number(textArea['Side']);
  if (!side) return null;
  const { Endpoint1: start, Endpoint2: end } = getHolder(line);
  // The boxes of the cells are used only when both ends have one. Otherwise both points come from
  // the line itself. A missing link position means the middle, 0.5.
  const isAttached = ends.every(cell => cell?.geometry);
  const [from, to] = [start, end].map((endpoint, i) => {
    const box = isAttached ? ends[i]!.geometry! : null;
    return box
      ? { x: box.x + box.width * (endpoint.LinkX ?? 0.5), y: box.y + box.height * (endpoint.LinkY ?? 0.5) }
      : endpoint;
  });
  const dx = Math.abs(from.x - to.x);
  const dy = Math.abs(from.y - to.y);
  const size = qzUtils.getSizeForString(value.replaceAll('\n', '<br>'));
  // Steep lines push the text sideways, flat ones up or down, and the sign follows the direction
  // of the line. For a flat line to the right with side 1, dy = 10 and a text 20 high, the offset
  // is 10 + 5 + 10 = 25 downwards.
  return dx === 0 || dx < dy
    ? new qzPoint(Math.sign(start.y - end.y) * side * (size.width / 2 + GAP + dx), 0)
    : new qzPoint(0, Math.sign(end.x - start.x) * side * (size.height / 2 + GAP + dy));
};

const lineLabels = feature<LucidConverter>()({
  insertLabel(
    textArea: Properties,
    edge: qzCell,
    line: LucidObject,
    source: qzCell | null,
    target: qzCell | null,
    _graph: Graph,
  ): qzCell {
    const location = [textArea['Location'], textArea['Text']?.Location]
      .map(value => Number.parseFloat(value))
      .find(value => Number.isFinite(value));
    const value = this.convertText(textArea);
    // Locations run from 0 to 1 along the line, relative geometry from -1 to 1: 0.75 becomes 0.5,
    // and no location gives the middle.
    const geometry = new qzGeometry(location === undefined ? 0 : (location - 0.5) * 2, 0, 0, 0);
    geometry.relative = true;
    const style = this.labelStyle + this.getEdgeLabelStyle(textArea, line, this.isLastLblHTML);
    const label: LucidCell = new qzCell(value, geometry, style);
    label.setVertex(true);
    label.lucidchartObject = textArea;
    // A failure here costs only the offset; the label is still inserted.
    try {
      geometry.offset = toOffset(textArea, line, value, [source, target]);
    } catch (error) {
      console.warn(error);
    }
    edge.insert(label);
    return edge;
  },

  getEdgeLabelStyle(textArea: Properties, line: LucidObject, noLblStyle: boolean): string {
    let size = this.defaultFontSize;
    let style = '';
    if (noLblStyle) {
      style = this.gFontFamilyStyle;
    } else {
      const runs = textArea['Value']?.m;
      if (Array.isArray(runs)) {
        style += this.getFontStyleString(runs);
        for (const { n, v } of runs) {
          // When several runs set a size, the last one counts. A size of 0 is passed over and
          // leaves the default.
          if (n === 's' && Number(v)) size = fix1Digit(Number(v) * this.scale);
          else if (n === 'c' && v) style += `fontColor=${this.toFontColor(v)};`;
        }
        style += this.getFontFamily(line);
      }
    }
    this.gFontFamilyStyle = '';
    return `${style};fontSize=${size};`;
  },

  /** Gives the label of a cell and takes it away from it, but not the cell's data. */
  takeLabel(cell: qzCell, isWanted: boolean): string {
    const data = cell.value instanceof Element ? cell.value : null;
    // With data present only the label attribute is emptied, so the other attributes stay with the
    // cell. An unwanted label is neither returned nor removed.
    const label = isWanted ? (data ? (data.getAttribute('label') ?? '') : String(cell.value ?? '')) : '';
    if (label && data) data.setAttribute('label', '');
    else if (label) cell.value = '';
    return label;
  },

  /** A text that is turned against its shape gets a cell of its own. */
  handleTextRotation(vertex: qzCell, properties: Properties): void {
    const { Text_TRotation: first, TextRotation: second, Rotation: own } = properties;
    if (!first && !second) return;
    const angle = toDegrees(first ?? 0) + toDegrees(second ?? 0) || 0;
    const text = this.takeLabel(vertex, angle !== 0);
    if (!text) return;
    try {
      const { width: w, height: h } = vertex.geometry!;
      const isUpright = angle === -90 || angle === -270;
      // For upright text width and height change places around the same centre. A shape of 100 by
      // 40 gives x = 0.3, y = -0.75 and a box of 40 by 100.
      const box = isUpright ? new qzGeometry(-(h - w) / 2 / w, (h - w) / 2 / h, h, w) : new qzGeometry(0, 0, w, h);
      box.relative = true;
      const kept = (vertex.style ?? '')
        .split(';')
        .filter(token => token && !/(fillColor|strokeColor|rotation)=/.test(token));
      // The shape's rotation was filtered out above, so it is added to the angle of the text here:
      // -90 in a shape turned by 30 gives -60.
      const style = `${kept.map(token => `${token};`).join('')}fillColor=none;strokeColor=none;rotation=${angle + toDegrees(own ?? 0)};`;
      const label = new qzCell(text, box, style);
      label.setVertex(true);
      vertex.insert(label);
    } catch (error) {
      console.warn(error);
    }
  },
});

type LineLabels = typeof lineLabels;
declare module './LucidConverter' {
  interface LucidConverter extends LineLabels {}
}
extend(LucidConverter, lineLabels);
