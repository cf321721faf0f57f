/*
 * Checks that the palettes' artwork exists and that the connection points of stencils lie on what
 * is painted. The names used by each palette are gathered while the module loads, by creating its
 * entries in a sidebar and reading the styles of the resulting cells. The same pass loads the
 * palettes' stencil files, and the second test goes over the registry as that pass has left it.
 */
import pictureNames from 'virtual:picture-names';
import { expect, test } from 'vitest';
import type { qzCell } from '../core/model/qzCell';
import { createDrawing, show } from '../core/shape/paintedShape.testing';
import { qzShape } from '../core/shape/qzShape';
import { qzStencilRegistry } from '../core/shape/qzStencilRegistry';
import { qzCellRenderer } from '../core/view/qzCellRenderer';
import { getPaletteId, paletteFamilies } from '../editor/sidebar/families';
import { openSidebar } from '../editor/sidebar/sidebar.testing';
import '../editor/shapes';
import '../stencils';
import './index';

/** Shapes, stencils and pictures that a style may name, under any of its keys. */
const NAMES = /(?<==)(?:qzgraph\.[^;]+|img\/lib\/[^;]+)/g;

const sidebar = openSidebar();

function* getStyles(cells: readonly qzCell[]): Generator<string> {
  for (const cell of cells) {
    // A cell without a style is passed over, but its children are still searched, since parts of a
    // composed entry have styles of their own.
    if (cell.style) yield cell.style;
    yield* getStyles(cell.children ?? []);
  }
}

const pictures = new Set(pictureNames);

/**
 * A shape is looked up by its exact spelling, a stencil in lower case. Either will do for a
 * `qzgraph.` name; other names have to be among the pictures.
 */
const exists = (name: string): boolean =>
  name.startsWith('qzgraph.')
    ? Boolean(qzCellRenderer.defaultShapes[name] ?? qzStencilRegistry.getStencil(name.toLowerCase()))
    : pictures.has(name);

const palettes = paletteFamilies.flatMap(family =>
  family.palettes.map(palette => {
    const names = new Set<string>();
    // The recorder has to be in place before the entries are created, as it is what receives their
    // cells.
    sidebar.itemRecorder = cells => {
      for (const style of getStyles(cells)) for (const [name] of style.matchAll(NAMES)) names.add(name);
    };
    for (const entry of palette.entries?.() ?? []) sidebar.createEntry(entry)();
    sidebar.itemRecorder = null;
    const set = palette.stencils && `${STENCIL_PATH}/${palette.stencils.file}`;
    if (set) qzStencilRegistry.loadStencilSet(set);
    // A file that left no package in the registry is reported by its own path, along with the
    // names.
    const missing = set && !qzStencilRegistry.packages[set] ? [set] : [];
    missing.push(...Array.from(names).filter(name => !exists(name)));
    return { id: getPaletteId(family, palette), missing };
  }),
);

test('every picture and stencil that a palette names is there', () => {
  // Comparing with an empty list makes a failure print the palettes' ids and what they lack.
  expect(palettes.filter(({ missing }) => missing.length > 0)).toEqual([]);
});

/** True for a place on or beside what a shape has painted. */
const isPainted = ({ node }: qzShape, x: number, y: number): boolean =>
  Array.from(node.querySelectorAll<SVGGeometryElement>('path, rect, ellipse')).some(element => {
    if (element.getAttribute('visibility') === 'hidden') return false;
    // A stroke of 7 reaches 3.5 to each side of the line, which sets how far "beside" may be.
    // Without dashes, a point in a gap of a dashed line counts as well.
    element.style.cssText = 'stroke-width: 7; stroke-linecap: round; stroke-dasharray: none';
    const place = new DOMPoint(x, y);
    return element.isPointInStroke(place) || (element.getAttribute('fill') !== 'none' && element.isPointInFill(place));
  });

test('edges that end at a connection point of a stencil touch it', () => {
  const stencils = Object.entries(qzStencilRegistry.stencils).filter(([, { constraints }]) => constraints?.length);
  const drawing = createDrawing();
  const apart = stencils.filter(([, stencil]) => {
    const { w0, h0, constraints } = stencil;
    // The stencil is drawn at its own size, so a point given as a fraction maps straight to a
    // place: 0.5 on a width of 80 is 40.
    const shape = show(new qzShape(stencil), { fillColor: '#fff', strokeColor: '#000' }, [0, 0, w0, h0], { drawing });
    const isTouched = constraints!.every(({ point }) => isPainted(shape, point!.x * w0, point!.y * h0));
    // All stencils share one drawing, so a shape is removed before the next is shown.
    shape.destroy();
    return !isTouched;
  });
  // Pipes lead into the open ends of these.
  expect(apart.map(([name]) => name).sort()).toEqual([
    'qzgraph.pid.apparatus_elements.manhole',
    'qzgraph.pid.flow_sensors.flume',
  ]);
});
