/*
 * Keeps one table of paper sizes and reads it in two directions. getPageFormats turns it into
 * titled choices for a list, and findPageFormat goes back from a width and height to the key of a
 * format and its orientation. Both use the same rows, so a key that is found is also one in the
 * list. A size that fits no row gives null.
 */
import { qzConstants } from '../../core/util/qzConstants';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';

export interface PageFormat {
  key: string;
  title: string;
  /** In pixels and upright; null for sizes that users enter. */
  format: qzRectangle | null;
}

const letter = qzConstants.PAGE_FORMAT_LETTER_PORTRAIT;
const a4 = qzConstants.PAGE_FORMAT_A4_PORTRAIT;

/** In the titles, {1} stands for millimetres. */
const sizes: [key: string, title: string, width: number, height: number][] = [
  ['letter', 'US-Letter (215 {1} × 279 {1})', letter.width, letter.height],
  ['legal', 'US-Legal (215 {1} × 355 {1})', 850, 1400],
  ['tabloid', 'US-Tabloid (279 {1} × 431 {1})', 1100, 1700],
  ['executive', 'US-Executive (177 {1} × 254 {1})', 700, 1000],
  ['a0', 'A0 (841 {1} × 1189 {1})', 3300, 4681],
  ['a1', 'A1 (594 {1} × 841 {1})', 2339, 3300],
  ['a2', 'A2 (420 {1} × 594 {1})', 1654, 2336],
  ['a3', 'A3 (297 {1} × 420 {1})', 1169, 1654],
  ['a4', 'A4 (210 {1} × 297 {1})', a4.width, a4.height],
  ['a5', 'A5 (148 {1} × 210 {1})', 583, 827],
  ['a6', 'A6 (105 {1} × 148 {1})', 413, 583],
  ['a7', 'A7 (74 {1} × 105 {1})', 291, 413],
  ['b4', 'B4 (250 {1} × 353 {1})', 980, 1390],
  ['b5', 'B5 (176 {1} × 250 {1})', 690, 980],
  ['16-9', '16:9 (1600 × 900)', 900, 1600],
  ['16-10', '16:10 (1920 × 1200)', 1200, 1920],
  ['4-3', '4:3 (1600 × 1200)', 1200, 1600],
];

/**
 * Built anew for each call, so titles follow the texts loaded by then and callers get rectangles
 * of their own.
 */
export const getPageFormats = (): PageFormat[] => [
  ...sizes.map(([key, title, width, height]) => ({
    key,
    title: title.replaceAll('{1}', qzResources.get('mm')),
    format: new qzRectangle(0, 0, width, height),
  })),
  { key: 'custom', title: qzResources.get('custom'), format: null },
];

/** Sides that earlier releases stored for some formats, and what they are now. */
const formerSides: Record<string, [former: number, present: number]> = { a4: [826, 827], a5: [584, 583] };

/** The named format that a size is, with the size as it is today; null for other sizes. */
export function findPageFormat(size: qzRectangle): { key: string; isLandscape: boolean; size: qzRectangle } | null {
  for (const [key, , width, height] of sizes) {
    // A copy, so that the caller's size stays as it is and a side corrected for one format isn't
    // carried to the next.
    const corrected = new qzRectangle(0, 0, size.width, size.height);
    const [former, present] = formerSides[key] ?? [];
    if (former && present) {
      // One side at most is replaced: 826 × 1169 becomes 827 × 1169, upright A4, while 1169 × 826
      // gets its height corrected and is A4 on its side.
      if (corrected.width === former) corrected.width = present;
      else if (corrected.height === former) corrected.height = present;
    }
    if (corrected.width === width && corrected.height === height) return { key, isLandscape: false, size: corrected };
    if (corrected.width === height && corrected.height === width) return { key, isLandscape: true, size: corrected };
  }
  return null;
}
