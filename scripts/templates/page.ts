/** Writes the templates: `npm run templates` opens this page and takes what it draws. */
import '../../src/editor/shapes';
import '../../src/stencils';
import { qzCodec } from '../../src/core/io/qzCodec';
import { transaction } from '../../src/core/model/transaction';
import { qzResources } from '../../src/core/util/qzResources';
import { qzUtils } from '../../src/core/util/qzUtils';
import { Graph } from '../../src/editor/graph';
import { createCells } from '../../src/editor/sidebar/createCells';
import { business } from './business';
import { flowcharts } from './flowcharts';
import { places } from './places';
import { software } from './software';
import type { Template } from './template';

const all: Template[] = [...flowcharts, ...business, ...software, ...places];
const A4 = [827, 1169];
const MARGIN = 8;

Object.assign(globalThis, { STENCIL_PATH: '/webapp/stencils' });
qzResources.resources = {};
const preview = document.getElementById('preview')!;
let graph: Graph | null = null;

/** Shows a template as large as it fits, and gives its file. */
function draw(id: string, isRussian: boolean): string {
  graph?.destroy();
  preview.replaceChildren();
  const { isLandscape, draw: describe } = all.find(template => template.id === id)!;
  const shown = new Graph(preview);
  graph = shown;
  shown.setEnabled(false);
  shown.gridVisible = shown.pageVisible = false;
  shown.gridEnabled = false;
  transaction(shown.model, () =>
    shown.addCells(createCells(describe((russian, english) => (isRussian ? russian : english)))),
  );

  const node = new qzCodec(qzUtils.createXmlDocument()).encode(shown.model) as Element;
  const [width, height] = isLandscape ? A4.toReversed() : A4;
  for (const [name, value] of Object.entries({
    grid: 1,
    gridSize: 10,
    guides: 1,
    tooltips: 1,
    connect: 1,
    arrows: 1,
    fold: 1,
    page: 1,
    pageScale: 1,
    pageWidth: width,
    pageHeight: height,
    math: 0,
    shadow: 0,
  })) {
    node.setAttribute(name, String(value));
  }

  // Small pictures have no room for icons.
  shown.foldingEnabled = false;
  shown.refresh();
  const bounds = shown.getGraphBounds();
  const { clientWidth, clientHeight } = preview;
  const scale = Math.min((clientWidth - 2 * MARGIN) / bounds.width, (clientHeight - 2 * MARGIN) / bounds.height);
  shown.view.scaleAndTranslate(
    scale,
    (clientWidth / scale - bounds.width) / 2 - bounds.x,
    (clientHeight / scale - bounds.height) / 2 - bounds.y,
  );
  return qzUtils.getPrettyXml(node);
}

Object.assign(globalThis, {
  templates: { list: all.map(({ id, section, title, tags }) => ({ id, section, title, tags })), draw },
});
