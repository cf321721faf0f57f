import type { CellsEntry, Size, VertexTemplate } from '../../editor/sidebar';
import { toTitle } from './pictures';

/** White cards with one icon, which moves along and carries most of the labels. */

const BODY = 'strokeColor=#dddddd;shadow=1;strokeWidth=1;rounded=1;absoluteArcSize=1;arcSize=2;';
const DOUBLED_SHAPE = 'shape=qzgraph.gcp2.doubleRect;';
const DOUBLED = `${DOUBLED_SHAPE}strokeColor=#dddddd;shadow=1;strokeWidth=1;`;
/** How far the second card of a doubled one looks out behind the first. */
const BEHIND = 8;

const ICON = 'sketch=0;dashed=0;connectable=0;html=1;';
const PRODUCT = `${ICON}fillColor=#5184F3;strokeColor=none;`;
const SERVICE = `${ICON}fillColor=#757575;strokeColor=none;`;
const LABEL_RIGHT = 'labelPosition=right;verticalLabelPosition=middle;align=left;';
const LABEL_MIDDLE = `part=1;${LABEL_RIGHT}verticalAlign=middle;spacingLeft=5;`;
/** For labels of several lines beside the upper end of the icon. */
export const LABEL_TOP = `${LABEL_RIGHT}verticalAlign=top;spacingLeft=5;fontColor=#999999;fontSize=12;spacingTop=-8;`;
const STENCIL = 'shape=qzgraph.gcp2.';

const NAME = '<font color="#000000">Name</font><br>';
const ATTRIBUTE = '<hr><font style="font-size: 11px">Attribute Name</font>';

const getCardTitle = (label: string): string => toTitle(label).replace('- ', '-');

const createCard = (
  { title, tags }: { title: string; tags: string },
  size: Size,
  icon: VertexTemplate,
  body: Pick<VertexTemplate, 'style' | 'value'> = { style: BODY },
): CellsEntry => ({ title, tags, size, cells: [{ ...body, size, children: [icon] }] });

interface CardSet {
  /** On the plain card, perhaps in two lines. */
  label: string;
  title?: string;
  /** The widths of the plain card and of cards with a name. */
  widths: Size;
  tags: string;
  icon: VertexTemplate;
  /** The style of the doubled card. */
  doubled?: string;
}

/** A plain card, one with a name, and the same doubled. */
export function createCardSet(set: CardSet): CellsEntry[] {
  const { label, title = getCardTitle(label), widths, tags, icon, doubled = DOUBLED } = set;
  const entry = { title, tags };
  const named = { ...icon, value: NAME + title };
  const [plainWidth, namedWidth] = widths;
  return [
    createCard(entry, [plainWidth, 60], { ...icon, value: label }),
    createCard(entry, [namedWidth, 60], named),
    createCard(entry, [namedWidth + BEHIND, 60 + BEHIND], named, { style: doubled }),
  ];
}

/** What draws its own icons keeps the corners of the card in the style of the doubled one. */
export const DOUBLED_BODY = DOUBLED_SHAPE + BODY;

/** With the product on a hexagon. */
export const createHexagonCards = (label: string, icon: string, widths: Size, tags: string): CellsEntry[] =>
  createCardSet({
    label,
    widths,
    tags,
    icon: {
      anchor: [0, 0.5],
      offset: [5, -19.5],
      size: [44, 39],
      style: `${PRODUCT}shape=qzgraph.gcp2.hexIcon;prIcon=${icon};${LABEL_MIDDLE}fontColor=#999999;fontSize=12;`,
    },
  });

/** With the logo of a product, whose scales are parts of the largest one. */
export const createProductCards = (
  label: string,
  icon: string,
  [scaleX, scaleY]: Size,
  widths: Size,
  tags: string,
): CellsEntry[] =>
  createCardSet({
    label,
    widths,
    tags,
    icon: {
      anchor: [0, 0],
      offset: [5, 7 + (1 - scaleY) * 22.5],
      size: [45 * scaleX, 45 * scaleY],
      style: `${PRODUCT}${STENCIL}${icon};${LABEL_MIDDLE}fontColor=#999999;fontSize=12;`,
    },
  });

export const createServiceCard = (label: string, icon: string, size: Size, tags: string): CellsEntry =>
  createCard({ title: getCardTitle(label), tags }, size, {
    value: label,
    anchor: [0, 0.5],
    offset: [5, -16],
    size: [32, 32],
    style: `${SERVICE}${STENCIL}${icon};${LABEL_MIDDLE}fontSize=12;`,
  });

/** A card that also has an attribute, and the same doubled. */
export function createExpandedCards(label: string, icon: VertexTemplate, width: number, tags: string): CellsEntry[] {
  const title = getCardTitle(label);
  const entry = { title, tags };
  const labelled = { ...icon, value: NAME + title + ATTRIBUTE };
  return [
    createCard(entry, [width, 70], labelled),
    createCard(entry, [width + BEHIND, 70 + BEHIND], labelled, { style: DOUBLED }),
  ];
}

export const createExpandedProductCards = (label: string, icon: string, width: number, tags: string): CellsEntry[] =>
  createExpandedCards(
    label,
    { anchor: [0, 0], offset: [5, 7], size: [44, 39], style: `${PRODUCT}${STENCIL}${icon};part=1;${LABEL_TOP}` },
    width,
    tags,
  );

/** An icon above the label, for which the card may be higher. */
export const createUserDeviceCard = (
  label: string,
  icon: string,
  [scaleX, scaleY]: Size,
  more: number,
  tags: string,
): CellsEntry =>
  createCard(
    { title: getCardTitle(label), tags },
    [70, 85 + more],
    {
      anchor: [0.5, 0],
      offset: [-25 * scaleX, 10 + (1 - scaleY) * 25],
      size: [50 * scaleX, 50 * scaleY],
      style: `${SERVICE}${STENCIL}${icon};part=1;`,
    },
    {
      value: label,
      style:
        `${BODY}labelPosition=center;verticalLabelPosition=middle;align=center;verticalAlign=bottom;spacingLeft=0;` +
        'fontColor=#999999;fontSize=12;whiteSpace=wrap;spacingBottom=2;html=1;',
    },
  );
