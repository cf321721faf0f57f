import { type CellStyle, type DataRecord, findText, isRecord } from './dataRecords';

/** Before the node, at its start, in the middle, at its end or behind it. */
type Side = -2 | -1 | 0 | 1 | 2;
type Place = readonly [horizontal: Side, vertical: Side];

/** What is at the middle by default needs no keys. */
const sides: Record<Exclude<Side, 0>, readonly [position: 0 | 1 | null, align: 0 | 1]> = {
  '-2': [0, 1],
  '-1': [null, 0],
  1: [null, 1],
  2: [1, 0],
};

export function setPlace([horizontal, vertical]: Place, style: CellStyle): void {
  const set = (side: Side, names: readonly string[], positionKey: string, alignKey: string): void => {
    if (!side) return;
    const [position, align] = sides[side];
    // Pictures have their labels below them unless these say otherwise.
    style[positionKey] = position === null ? undefined : names[position];
    style[alignKey] = names[align];
  };
  set(horizontal, ['left', 'right'], 'labelPosition', 'align');
  set(vertical, ['top', 'bottom'], 'verticalLabelPosition', 'verticalAlign');
}

const letters: Readonly<Record<string, Place>> = {
  c: [0, 0],
  t: [0, -1],
  b: [0, 1],
  l: [-1, 0],
  r: [1, 0],
  tl: [-1, -1],
  tr: [1, -1],
  bl: [-1, 1],
  br: [1, 1],
  n: [0, -2],
  s: [0, 2],
  w: [-2, 0],
  e: [2, 0],
  nw: [-2, -2],
  ne: [2, -2],
  sw: [-2, 2],
  se: [2, 2],
};

/** Where a label lies along one side of its node. Labels are measured a little differently everywhere. */
const getSide = (start: number, length: number, size: number): Side => {
  const middle = start + length / 2;
  if (middle >= size) return 2;
  if (middle <= 0) return -2;
  const free = size - length;
  if (free < size / 8) return 0;
  const share = start / free;
  if (share < 0.25) return -1;
  return share > 0.75 ? 1 : 0;
};

interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** The box of a label in its node, for labels that have one. */
export function getLabelBox(label: DataRecord): Box | undefined {
  const [x, y, width, height] = ['x', 'y', 'width', 'height'].map(name =>
    Number.parseFloat(findText(label, name) ?? ''),
  );
  return Number.isFinite(x + y + width + height) ? { x, y, width, height } : undefined;
}

/** The place that the layout parameter of a label names: "North" inside or outside of the node. */
const getNamedPlace = (label: DataRecord): Place | undefined => {
  const parameter = label['LayoutParameter'];
  const [model, name] = isRecord(parameter) ? (Object.entries(parameter)[0] ?? []) : [];
  if (!model || typeof name !== 'string') return undefined;
  const reach = /exterior/i.test(model) ? 2 : 1;
  const side = (start: RegExp, end: RegExp): Side => {
    if (start.test(name)) return -reach as Side;
    return end.test(name) ? reach : 0;
  };
  return [side(/west/i, /east/i), side(/north/i, /south/i)];
};

export function getPlace(label: DataRecord, node: { width: number; height: number }): Place {
  const box = getLabelBox(label);
  if (box) return [getSide(box.x, box.width, node.width), getSide(box.y, box.height, node.height)];
  const letter = findText(label, 'modelPosition') ?? '';
  return Object.hasOwn(letters, letter) ? letters[letter] : (getNamedPlace(label) ?? [0, 0]);
}
