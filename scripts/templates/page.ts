/** Writes the templates: `npm run templates` opens this page and takes what it draws. */
import '../../src/editor/shapes';
import '../../src/stencils';
import { qzCodec } from '../../src/core/io/qzCodec';
import { transaction } from '../../src/core/model/transaction';
import { qzResources } from '../../src/core/util/qzResources';
import { qzUtils } from '../../src/core/util/qzUtils';
import { Graph } from '../../src/editor/graph';
import { createCells } from '../../src/editor/sidebar/createCells';
import { Sidebar } from '../../src/editor/sidebar/Sidebar';
import { business } from './business';
import { flowcharts } from './flowcharts';
import { places } from './places';
import { software } from './software';
import { type Template, toStyle, usualLines, usualShapes } from './template';

const all: Template[] = [...flowcharts, ...business, ...software, ...places];
const A4 = [827, 1169];
const MARGIN = 8;

Object.assign(globalThis, { STENCIL_PATH: '/stencils' });
qzResources.resources = {};
const preview = document.getElementById('preview')!;
let graph: Graph | null = null;

/** Single windows have sizes and line ends of their own. What is added to a template looks like it even there. */
const usualFont = { fontSize: '12' };
const usualLine = {
  ...Graph.prototype.defaultEdgeStyle,
  curved: '0',
  startSize: '6',
  endArrow: 'classic',
  endSize: '6',
  sourcePerimeterSpacing: '0',
  targetPerimeterSpacing: '0',
  fontSize: '11',
};

/** Shows a template as large as it fits, and gives its file. */
function draw(id: string, isRussian: boolean): string {
  graph?.destroy();
  preview.replaceChildren();
  const template = all.find(candidate => candidate.id === id)!;
  const { isLandscape, shapes = usualShapes, lines = usualLines } = template;
  const shown = new Graph(preview);
  graph = shown;
  shown.setEnabled(false);
  shown.gridVisible = shown.pageVisible = false;
  shown.gridEnabled = false;
  const cells = createCells(template.draw((russian, english) => (isRussian ? russian : english)));
  transaction(shown.model, () => {
    const newVertexStyle = JSON.stringify({ ...usualFont, ...shapes });
    const newEdgeStyle = JSON.stringify({ ...usualLine, ...lines });
    shown.model.setStyle(shown.model.root!, toStyle({ newVertexStyle, newEdgeStyle }));
    shown.addCells(cells);
    shown.pasteCellStyles(
      shown.includeDescendants(cells),
      shapes,
      { ...Graph.prototype.defaultEdgeStyle, ...lines },
      false,
      true,
    );
  });

  const node = new qzCodec(qzUtils.createXmlDocument()).encode(shown.model) as Element;
  // All else is as in other new diagrams
  const [width, height] = isLandscape ? A4.toReversed() : A4;
  node.setAttribute('pageWidth', String(width));
  node.setAttribute('pageHeight', String(height));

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

/** The sidebar shows the libraries of a template instead of its usual ones, which users would miss. */
const list = all.map(({ id, section, title, tags, libs }) => ({
  ...{ id, section, title, tags },
  libs: libs && `${Sidebar.defaultEntries};${libs}`,
}));

Object.assign(globalThis, { templates: { list, draw } });
