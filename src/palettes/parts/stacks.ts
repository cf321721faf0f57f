import type { VertexTemplate } from '../../editor/sidebar';

/** Rows below the title of a list or a class. The layout keeps them so; the small pictures are drawn without it. */
export function stack(
  title: string,
  style: string,
  [width, height]: readonly [number, number],
  startSize: number,
  rows: VertexTemplate[],
): VertexTemplate {
  let y = startSize;
  const children = rows.map(row => {
    const placed: VertexTemplate = { ...row, at: [0, y], size: [width, row.size[1]] };
    y += row.size[1];
    return placed;
  });
  return { value: title, style, size: [width, height], children };
}
