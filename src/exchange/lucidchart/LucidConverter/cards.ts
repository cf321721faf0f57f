/*
 * Builds a card as two cells: the box itself and an icon inserted into it as a child, so that both
 * move together. The entry is addCard, which finds the icon's name and passes the card on by its
 * kind; the methods for devices and products differ in the prefix of the shape and share
 * addTopIconCard. These paths end in addIcon, which places and styles the icon. The label is
 * converted before the styles are gathered, as addAllStyles is told by isLastLblHTML what kind of
 * label it was.
 */
import { extend, feature } from '../../../core/compose';
import { qzCell } from '../../../core/model/qzCell';
import { qzGeometry } from '../../../core/model/qzGeometry';
import { qzPoint } from '../../../core/util/qzPoint';
import type { Action, Properties } from '../lucidTypes';
import type { Card } from '../tables/compositeClasses';
import { findIcon, toIconName } from '../tables/findIcon';
import { LucidConverter } from './LucidConverter';

const SERVICE = 'rounded=1;absoluteArcSize=1;fillColor=#ffffff;arcSize=2;strokeColor=#dddddd;';
/**
 * Product cards start from this too, as they also go through addTopIconCard. The label is aligned
 * to the bottom because the icon takes the upper part.
 */
const DEVICE =
  'rounded=1;absoluteArcSize=1;arcSize=2;verticalAlign=bottom;fillColor=#ffffff;strokeColor=#dddddd;whiteSpace=wrap;';

/**
 * Given to an icon whose own style has no fill colour other than white or none.
 */
const ICON_COLOUR = '#5184F3';

/** Cards of cloud services: a white card with an icon that moves along. */
const cards = feature<LucidConverter>()({
  // The size is read from the vertex, so its geometry must be set before. A name that the table of
  // icons doesn't have is turned into an icon's name by toIconName instead of failing.
  addCard(card: Card, name: string, vertex: qzCell, properties: Properties, action: Action): void {
    const icon = findIcon(card === 'product' ? 'gcp' : 'gcp2', name) ?? toIconName(name);
    const { width: w, height: h } = vertex.geometry!;
    if (card === 'service') this.addGCP2ServiceCard(icon, w, h, vertex, properties, action);
    else if (card === 'device') {
      // A device without a picture of its own still gets an icon cell, but with the plain shape
      // "transparent", to which no prefix is added later.
      this.addGCP2UserDeviceCard(icon === 'blank' ? 'transparent' : icon, 1, 1, w, h, vertex, properties, action);
    } else this.addGCP2ExpandedProductCard(icon, 1, 1, w, h, vertex, properties, action);
  },

  // The geometry becomes relative: x and y are fractions of the card, while the width, the height
  // and the offset stay in pixels.
  addIcon(
    vertex: qzCell,
    geometry: qzGeometry,
    style: string,
    value: string,
    properties: Properties,
    action: Action,
  ): void {
    geometry.relative = true;
    const icon = new qzCell(value, geometry);
    icon.setVertex(true);
    icon.style = style + this.addAllStyles(style, properties, action, icon, this.isLastLblHTML);
    // White icons wouldn't be seen on the card
    if (!/;fillColor=(?!#ffffff|none)/i.test(icon.style)) icon.style += `fillColor=${ICON_COLOUR};`;
    // The icon has to be the last child here, since addGCP2ServiceCard fetches it again from the
    // end of the list.
    vertex.insert(icon);
  },

  // The label goes to the icon, not to the card, whose own value is emptied.
  addGCP2ServiceCard(
    icon: string,
    _w: number,
    _h: number,
    vertex: qzCell,
    properties: Properties,
    action: Action,
  ): void {
    const text = this.convertText(properties);
    const isHtml = this.isLastLblHTML;
    vertex.value = '';
    vertex.style = SERVICE + this.addAllStyles(SERVICE, properties, action, vertex, isHtml);
    // The icon sits 5 pixels from the left edge, centred in height. On a card 60 high its top is
    // at 0.5 * 60 - 12 = 18 and its bottom at 42.
    const geometry = new qzGeometry(0, 0.5, 24, 24);
    geometry.offset = new qzPoint(5, -12);
    const style =
      `dashed=0;connectable=0;html=1;strokeColor=none;shape=qzgraph.gcp2.${icon};part=1;shadow=0;labelPosition=right;` +
      'verticalLabelPosition=middle;align=left;verticalAlign=middle;spacingLeft=5;';
    this.addIcon(vertex, geometry, style, text, properties, action);
    // The text stands beside the icon, which is no measure for its lines.
    vertex.children!.at(-1)!.style += 'whiteSpace=nowrap;overflow=visible;';
  },

  addGCP2UserDeviceCard(
    icon: string,
    scaleX: number,
    scaleY: number,
    w: number,
    h: number,
    vertex: qzCell,
    properties: Properties,
    action: Action,
  ): void {
    const shape = icon === 'transparent' ? 'transparent' : `qzgraph.gcp2.${icon}`;
    this.addTopIconCard(shape, scaleX, scaleY, w, h, vertex, properties, action);
  },

  addGCP2ExpandedProductCard(
    icon: string,
    scaleX: number,
    scaleY: number,
    w: number,
    h: number,
    vertex: qzCell,
    properties: Properties,
    action: Action,
  ): void {
    const shape = icon === 'transparent' ? 'transparent' : `qzgraph.gcp.${icon}`;
    this.addTopIconCard(shape, scaleX, scaleY, w, h, vertex, properties, action);
  },

  addTopIconCard(
    shape: string,
    scaleX: number,
    scaleY: number,
    w: number,
    h: number,
    vertex: qzCell,
    properties: Properties,
    action: Action,
  ): void {
    vertex.value = this.convertText(properties);
    vertex.style = DEVICE + this.addAllStyles(DEVICE, properties, action, vertex, this.isLastLblHTML);
    // On wide cards the icon leaves room for the label below it
    const side = Math.min(w * 0.7, Math.max(h - 30, 10));
    // A card of 100 by 80 gives a side of min(70, 50) = 50. With a scale of 1 the icon starts at
    // 50 - 25 = 25 from the left and 10 from the top, which leaves 20 pixels for the label. The
    // lower bound of 10 keeps the side from turning negative on very low cards.
    const geometry = new qzGeometry(0.5, 0, side * scaleX, side * scaleY);
    geometry.offset = new qzPoint((-scaleX * side) / 2, 10 + ((1 - scaleY) * side) / 2);
    const style = `shape=${shape};part=1;dashed=0;connectable=0;html=1;strokeColor=none;shadow=0;`;
    this.addIcon(vertex, geometry, style, '', properties, action);
  },
});

type Cards = typeof cards;
declare module './LucidConverter' {
  interface LucidConverter extends Cards {}
}
extend(LucidConverter, cards);
