import pictureNames from 'virtual:picture-names';
import { expect, test } from 'vitest';
import type { qzCell } from '../core/model/qzCell';
import { qzStencilRegistry } from '../core/shape/qzStencilRegistry';
import { qzCellRenderer } from '../core/view/qzCellRenderer';
import { getPaletteId, paletteFamilies } from '../editor/sidebar/families';
import { openSidebar } from '../editor/sidebar/sidebar.testing';
import '../editor/shapes';
import '../stencils';
import '../stencils/library';
import './index';
import './library';

/** Shapes, stencils and pictures that a style may name, under any of its keys. */
const NAMES = /(?<==)(?:qzgraph\.[^;]+|img\/lib\/[^;]+)/g;

const sidebar = openSidebar();

function* getStyles(cells: readonly qzCell[]): Generator<string> {
  for (const cell of cells) {
    if (cell.style) yield cell.style;
    yield* getStyles(cell.children ?? []);
  }
}

const pictures = new Set(pictureNames);

const exists = (name: string): boolean =>
  name.startsWith('qzgraph.')
    ? Boolean(qzCellRenderer.defaultShapes[name] ?? qzStencilRegistry.getStencil(name.toLowerCase()))
    : pictures.has(name);

test('every picture and stencil that a palette names is there', () => {
  const missing: string[] = [];
  for (const family of paletteFamilies) {
    for (const palette of family.palettes) {
      const names = new Set<string>();
      sidebar.itemRecorder = cells => {
        for (const style of getStyles(cells)) for (const [name] of style.matchAll(NAMES)) names.add(name);
      };
      for (const entry of palette.entries?.() ?? []) sidebar.createEntry(entry)();
      sidebar.itemRecorder = null;
      const id = getPaletteId(family, palette);
      const set = palette.stencils?.file;
      if (set && !qzStencilRegistry.loadStencil(`${STENCIL_PATH}/${set}`)) missing.push(`${id}: ${set}`);
      missing.push(...Array.from(names).flatMap(name => (exists(name) ? [] : `${id}: ${name}`)));
    }
  }
  expect(missing).toEqual([]);
});
