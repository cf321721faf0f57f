/**
 * How long the library takes to show and change a large page, beside the floor: the same drawing as one SVG text that
 * is set into the page.
 */
import { qzCodec } from '../../src/core/io/qzCodec';
import { qzUtils } from '../../src/core/util/qzUtils';
import { qzGraph } from '../../src/core/view/qzGraph';
import { type Benchmark, createPage, painted, time, wholePageScale } from './measuring';

const width = 1200;
const whole = wholePageScale(width);

type Times = Record<string, number>;

function createPane(): HTMLElement {
  document.querySelector('.pane')?.remove();
  const pane = document.createElement('div');
  pane.className = 'pane';
  document.body.append(pane);
  return pane;
}

async function measureLibrary(xml: string): Promise<{ times: Times; svg: string; graph: qzGraph }> {
  const times: Times = {};
  let graph!: qzGraph;
  const measure = async (name: string, runs: number, step: (run: number) => void): Promise<void> => {
    times[name] = (await time(runs, step)).painted;
  };
  await measure('load', 3, () => {
    graph?.destroy();
    graph = new qzGraph(createPane());
    const document = qzUtils.parseXml(xml);
    new qzCodec(document).decode(document.documentElement, graph.getModel());
  });
  const { model, view } = graph;
  await measure('paint what is out of sight', 1, () => view.largeDrawing?.queue.paintAll());
  const svg = (view.drawPane as SVGGElement).ownerSVGElement!.outerHTML;

  const cell = model.getCell('v5')!;
  await measure('move one vertex', 15, run => {
    const geometry = cell.geometry!.clone();
    geometry.x += run % 2 ? -30 : 30;
    model.setGeometry(cell, geometry);
  });
  await measure('pan, one step of a drag', 15, run => graph.panGraph(-20 * (run + 1), -10 * run));
  graph.panGraph(0, 0);
  await measure('pan for good', 15, run => view.setTranslate(-20 * (run + 1), -10 * run));
  await measure('first jump to the whole page', 1, () => view.scaleAndTranslate(whole, 0, 0));
  await measure('zoom with the whole page in view', 15, run => view.setScale(whole * (run % 2 ? 1.1 : 1.2)));
  return { times, svg, graph };
}

async function measureFloor(markup: string): Promise<Times> {
  const times: Times = {};
  let svg!: SVGSVGElement;
  const measure = async (name: string, runs: number, step: (run: number) => void): Promise<void> => {
    times[name] = (await time(runs, step)).painted;
  };
  await measure('load', 3, () => {
    const pane = createPane();
    pane.innerHTML = markup;
    svg = pane.querySelector('svg')!;
    Object.assign(svg.style, { transformOrigin: '0 0', transform: '' });
  });
  const shape = svg.querySelector('g g') as SVGGElement;
  const show = (scale: number, x: number, y: number): void => {
    svg.style.transform = `translate(${x}px,${y}px) scale(${scale})`;
  };
  await measure('move one vertex', 15, run => shape.setAttribute('transform', `translate(${run % 2 ? 0 : 30},0)`));
  await measure('pan, one step of a drag', 15, run => show(1, -20 * (run + 1), -10 * run));
  times['pan for good'] = times['pan, one step of a drag'];
  await measure('first jump to the whole page', 1, () => show(whole, 0, 0));
  await measure('zoom with the whole page in view', 15, run => show(whole * (run % 2 ? 1.1 : 1.2), 0, 0));
  return times;
}

const usedMemory = (): number => {
  const { usedJSHeapSize } = (performance as unknown as { memory: { usedJSHeapSize: number } }).memory;
  return Math.round(usedJSHeapSize / 2 ** 20);
};

export const run: Benchmark = async (count = 10_000) => {
  const { times, svg, graph } = await measureLibrary(createPage({ count }));
  const memory = usedMemory();
  graph.destroy();
  await painted();
  const floor = await measureFloor(svg);
  const rows = Object.entries(times).map(([name, library]) => {
    const ratio = floor[name] ? Math.round((library / floor[name]) * 10) / 10 : '';
    return [name, { library, floor: floor[name] ?? '', ratio }];
  });
  return [
    {
      title: `A page of ${count} vertices and as many edges: ms until painted (${memory} MB of script memory)`,
      rows: Object.fromEntries(rows),
    },
  ];
};
