import type { Gaps, OrgBox } from './OrgBox';

/** Places the branches below a box, and the lines to them. */
export type Arrangement = (box: OrgBox, gaps: Gaps) => void;

/** Lets a line go down from the middle of the box, across to a trunk and down along that. */
const startAt = (middle: number, trunk: number, y: number): { x: number; y: number }[] =>
  middle === trunk
    ? []
    : [
        { x: middle, y },
        { x: trunk, y },
      ];

/** Puts branches side by side, from x on. Gives where the last one ends. */
const placeRow = (row: OrgBox[], x: number, y: number, gap: number): number => {
  let next = x;
  for (const child of row) {
    child.x = next;
    child.y = y;
    next += child.branchWidth + gap;
  }
  return next - gap;
};

/** How much room branches take side by side. */
const getRowWidth = (row: OrgBox[], gap: number): number =>
  row.reduce((sum, child) => sum + child.branchWidth + gap, row.length > 0 ? -gap : 0);

const getDepth = (row: OrgBox[]): number => Math.max(0, ...row.map(child => child.branchHeight));

const chunk = (boxes: OrgBox[], size: number): OrgBox[][] =>
  Array.from({ length: Math.ceil(boxes.length / size) }, (_, i) => boxes.slice(i * size, (i + 1) * size));

/** One row below the box. */
export const linear: Arrangement = (box, { level, sibling }) => {
  const { children } = box;
  placeRow(children, 0, box.height + level, sibling);
  const middle = (children[0].centre + children[children.length - 1].centre) / 2;
  for (const child of children) child.bends = startAt(middle, child.centre, box.height + level / 2);
  box.close(middle);
};

/** Rows below each other. The line to the lower ones leads through the middle of those above. */
export const hanger =
  (columns: number): Arrangement =>
  (box, gaps) => {
    if (box.children.length <= columns) {
      linear(box, gaps);
      return;
    }
    const { level, sibling } = gaps;
    let y = box.height + level;
    for (const row of chunk(box.children, columns)) {
      if (row.length === 1) {
        // Only the last row can have one box, and no line leads through that
        placeRow(row, -row[0].middle, y, sibling);
        continue;
      }
      const half = Math.ceil(row.length / 2);
      const left = row.slice(0, half);
      placeRow(left, -sibling / 2 - getRowWidth(left, sibling), y, sibling);
      placeRow(row.slice(half), sibling / 2, y, sibling);
      for (const child of row) {
        child.bends = [
          { x: 0, y: y - level / 2 },
          { x: child.centre, y: y - level / 2 },
        ];
      }
      y += getDepth(row) + level;
    }
    box.close(0);
  };

/** Pairs at both sides of a line, or of several lines beside each other. */
export const fishbone =
  (trunks: number): Arrangement =>
  (box, { level, sibling }) => {
    const groups = chunk(box.children, Math.max(2, Math.ceil(box.children.length / trunks)));
    let x = 0;
    const lines = groups.map(group => {
      const left = group.filter((_child, index) => index % 2 === 0);
      const right = group.filter((_child, index) => index % 2 === 1);
      const trunk = x + Math.max(...left.map(child => child.branchWidth)) + sibling / 2;
      let y = box.height + level;
      for (const row of chunk(group, 2)) {
        for (const child of row) {
          child.x = left.includes(child) ? trunk - sibling / 2 - child.branchWidth : trunk + sibling / 2;
          child.y = y;
        }
        y += getDepth(row) + sibling;
      }
      x = trunk + sibling / 2 + Math.max(0, ...right.map(child => child.branchWidth)) + sibling;
      return trunk;
    });
    const middle = (lines[0] + lines[lines.length - 1]) / 2;
    groups.forEach((group, index) => {
      for (const child of group) {
        const start = startAt(middle, lines[index], box.height + level / 2);
        child.bends = [...start, { x: lines[index], y: child.y + child.height / 2 }];
      }
    });
    box.close(middle);
  };

/** One below the other, at one side of a line. */
export const column =
  (side: 'left' | 'right'): Arrangement =>
  (box, { level, sibling }) => {
    let y = box.height + level;
    for (const child of box.children) {
      child.x = side === 'right' ? sibling / 2 : -sibling / 2 - child.branchWidth;
      child.y = y;
      child.bends = [{ x: 0, y: y + child.height / 2 }];
      y += child.branchHeight + sibling;
    }
    box.close(0);
  };

/** What suits each box: few branches below each other, many leaves in pairs, and large branches in rows. */
export const smart: Arrangement = (box, gaps) => {
  const { length } = box.children;
  const branches = box.children.filter(child => child.children.length > 0).length;
  if (length === 1) linear(box, gaps);
  else if (branches > 1) hanger(4)(box, gaps);
  else if (length <= 4) column('right')(box, gaps);
  else fishbone(length <= 8 ? 1 : 2)(box, gaps);
};
