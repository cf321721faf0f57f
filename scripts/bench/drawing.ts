/**
 * How long the library takes to draw and change a large page, beside the floor: the same drawing as one SVG text
 * that is set into the page. Runs in a page that `npm run bench` opens.
 */
import { qzCodec } from '../../src/core/io/qzCodec';
import { qzUtils } from '../../src/core/util/qzUtils';
import { qzGraph } from '../../src/core/view/qzGraph';

export type Timings = Record<'load' | 'move' | 'pan' | 'zoom' | 'wholePage', number>;

const columns = 100;
const pitch = { x: 160, y: 100 };
const size = { width: 100, height: 40 };

/** Until the browser has painted what changed before. */
const painted = (): Promise<void> =>
  new Promise(resolve => {
    requestAnimationFrame(() => {
      const channel = new MessageChannel();
      channel.port1.onmessage = () => resolve();
      channel.port2.postMessage(0);
    });
  });

/** The median of a few runs, in milliseconds from the call to the painted result. */
async function time(runs: number, step: (run: number) => void): Promise<number> {
  const times: number[] = [];
  for (let run = 0; run < runs; run++) {
    await painted();
    const start = performance.now();
    step(run);
    await painted();
    times.push(performance.now() - start);
  }
  return times.sort((a, b) => a - b)[runs >> 1];
}

/** A page of labelled vertices in rows, each with an orthogonal edge to a vertex of the next row. */
function pageXml(count: number): string {
  const cells = ['<qzCell id="0"/><qzCell id="1" parent="0"/>'];
  for (let i = 0; i < count; i++) {
    const x = (i % columns) * pitch.x;
    const y = Math.floor(i / columns) * pitch.y;
    cells.push(
      `<qzCell id="v${i}" value="Step ${i}" style="rounded=1;" vertex="1" parent="1">` +
        `<qzGeometry x="${x}" y="${y}" width="${size.width}" height="${size.height}" as="geometry"/></qzCell>`,
    );
  }
  for (let i = 0; i < count; i++) {
    const target = (i + columns + 1) % count;
    cells.push(
      `<qzCell id="e${i}" style="edgeStyle=orthogonalEdgeStyle;" edge="1" parent="1" source="v${i}" target="v${target}">` +
        '<qzGeometry relative="1" as="geometry"/></qzCell>',
    );
  }
  return `<qzGraphModel><root>${cells.join('')}</root></qzGraphModel>`;
}

function pane(): HTMLElement {
  document.querySelector('.pane')?.remove();
  const element = document.createElement('div');
  element.className = 'pane';
  document.body.append(element);
  return element;
}

async function measureLibrary(count: number): Promise<{ timings: Timings; svg: string }> {
  const xml = pageXml(count);
  let graph!: qzGraph;
  const load = await time(1, () => {
    graph = new qzGraph(pane());
    const document = qzUtils.parseXml(xml);
    new qzCodec(document).decode(document.documentElement, graph.getModel());
  });
  const model = graph.getModel();
  const cell = model.getCell('v5')!;
  const svg = graph.container!.querySelector('svg')!.outerHTML;
  const move = await time(9, run => {
    const geometry = cell.geometry!.clone();
    geometry.x += run % 2 ? -30 : 30;
    model.setGeometry(cell, geometry);
  });
  const pan = await time(9, run => graph.view.setTranslate(-20 * run, -10 * run));
  const zoom = await time(9, run => graph.view.setScale(run % 2 ? 1 : 1.2));
  const whole = 1200 / (columns * pitch.x);
  const wholePage = await time(1, () => graph.view.scaleAndTranslate(whole, 0, 0));
  graph.destroy();
  return { timings: { load, move, pan, zoom, wholePage }, svg };
}

async function measureFloor(markup: string): Promise<Timings> {
  let svg!: SVGSVGElement;
  const load = await time(1, () => {
    const element = pane();
    element.innerHTML = markup;
    svg = element.querySelector('svg')!;
    svg.style.transformOrigin = '0 0';
  });
  const shape = svg.querySelector('g g g') as SVGGElement;
  const move = await time(9, run => shape.setAttribute('transform', `translate(${run % 2 ? 0 : 30},0)`));
  const transform = (scale: number, x: number, y: number) => {
    svg.style.transform = `translate(${x}px,${y}px) scale(${scale})`;
  };
  const pan = await time(9, run => transform(1, -20 * run, -10 * run));
  const zoom = await time(9, run => transform(run % 2 ? 1 : 1.2, 0, 0));
  const wholePage = await time(1, () => transform(1200 / (columns * pitch.x), 0, 0));
  return { load, move, pan, zoom, wholePage };
}

declare global {
  interface Window {
    benchDrawing: (count: number) => Promise<{ library: Timings; floor: Timings }>;
  }
}

window.benchDrawing = async count => {
  const { timings, svg } = await measureLibrary(count);
  return { library: timings, floor: await measureFloor(svg) };
};
