/** What a diagram on view takes to be shown and changed, beside the floor: the same drawing as one SVG text. */
import type { qzGraph } from '../../src/core/view/qzGraph';
import { painted, pause, type Result, time, wholePageScale } from './measuring';

/**
 * Measures a live graph first, then a static copy of its drawing put through similar steps by
 * plain DOM and CSS changes. measureDiagram hands over its times and the copied SVG, measureFloor
 * repeats the steps on that copy, and compareWithFloor joins both by the names of the steps. A
 * step therefore needs the same name in both functions to get a ratio.
 */
const width = 1200;
/**
 * 1200 / (100 * 160) = 0.075.
 */
const whole = wholePageScale(width);

type Times = Record<string, number>;
type Measure = (name: string, runs: number, step: (run: number) => void) => Promise<void>;

export function createPane(): HTMLElement {
  document.querySelector('.pane')?.remove();
  const pane = document.createElement('div');
  pane.className = 'pane';
  pane.style.cssText = `position:absolute;left:0;top:0;width:${width}px;height:800px;overflow:hidden;background:#fff`;
  document.body.append(pane);
  return pane;
}

const recordTimes = (): { times: Times; measure: Measure } => {
  const times: Times = {};
  const measure: Measure = async (name, runs, step) => {
    times[name] = (await time(runs, step)).painted;
  };
  return { times, measure };
};

async function measureDiagram(load: () => qzGraph): Promise<{ times: Times; svg: Blob }> {
  const { times, measure } = recordTimes();
  let graph!: qzGraph;
  // Three loads, of which the last graph is used for all further steps.
  await measure('load', 3, () => {
    graph = load();
  });
  const { model, view } = graph;
  const cell = model.getCell('v5')!;
  const move = (run: number): void => {
    const geometry = cell.geometry!.clone();
    // Right on even runs and back on odd ones, so each run really changes the position. After 15
    // runs the vertex is left 30 to the right.
    geometry.x += run % 2 ? -30 : 30;
    model.setGeometry(cell, geometry);
  };
  await measure('move one vertex just after loading', 15, run => {
    // Reports a pressed button before each move; the pointerup below ends this before paintAll is
    // measured.
    window.dispatchEvent(new PointerEvent('pointermove', { buttons: 1 }));
    move(run);
  });
  window.dispatchEvent(new PointerEvent('pointerup'));
  await measure('paint what is out of sight', 1, () => view.paintAll());
  // A shallow clone: the svg element with its attributes but without children. The cells are added
  // from copyCells, after paintAll has run and before panning and zooming begin. Clip and
  // transform are cleared so that the copy isn't tied to the current view.
  const svg = (view.drawPane as SVGGElement).ownerSVGElement!.cloneNode() as SVGSVGElement;
  svg.style.clip = '';
  const drawing = view.copyCells();
  drawing.style.transform = '';
  svg.append(drawing);

  await measure('move one vertex', 15, move);
  await measure('pan, one step of a drag', 15, run => graph.panGraph(-20 * (run + 1), -10 * run));
  // Where the container scrolls, there is nothing left to do when the drag ends.
  if (getComputedStyle(graph.container!).overflow === 'auto') times['pan for good'] = times['pan, one step of a drag'];
  else {
    // Takes back the temporary shift of the drag steps, so that setTranslate alone decides the
    // position.
    graph.panGraph(0, 0);
    await measure('pan for good', 15, run => view.setTranslate(-20 * (run + 1), -10 * run));
  }
  await measure('first jump to the whole page', 1, () => view.scaleAndTranslate(whole, 0, 0));
  // The scale alternates between 0.075 * 1.2 = 0.09 and 0.075 * 1.1 = 0.0825, so no run repeats
  // the scale before it.
  await measure('zoom with the whole page in view', 15, run => view.setScale(whole * (run % 2 ? 1.1 : 1.2)));
  // A text would count as memory of the program
  return { times, svg: new Blob([svg.outerHTML]) };
}

async function measureFloor(markup: string): Promise<Times> {
  const { times, measure } = recordTimes();
  let svg!: SVGSVGElement;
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
  // A shift of the static drawing is already final, so there is no separate step to measure.
  times['pan for good'] = times['pan, one step of a drag'];
  await measure('first jump to the whole page', 1, () => show(whole, 0, 0));
  await measure('zoom with the whole page in view', 15, run => show(whole * (run % 2 ? 1.1 : 1.2), 0, 0));
  return times;
}

/** What is still in use: without a collection, the figure would mostly tell when the last one was. */
const usedMemory = async (): Promise<number> => {
  // The gc function exists only because run.mjs starts the browser with the flag that exposes it.
  for (let run = 0; run < 3; run++) {
    (globalThis as unknown as { gc(): void }).gc();
    await pause(100);
  }
  const { usedJSHeapSize } = (performance as unknown as { memory: { usedJSHeapSize: number } }).memory;
  return Math.round(usedJSHeapSize / 2 ** 20);
};

/** `load` shows the page in a new or emptied graph, `close` takes it away for the floor. */
export async function compareWithFloor(title: string, load: () => qzGraph, close: () => void): Promise<Result> {
  const { times, svg } = await measureDiagram(load);
  // Read while the graph is still open. Only then is it closed, and its removal painted, so that
  // this work doesn't fall into the floor's times.
  const memory = await usedMemory();
  close();
  await painted();
  const floor = await measureFloor(await svg.text());
  const rows = Object.entries(times).map(([name, program]) => {
    // Rounded to one decimal: 12.3 against 4 gives 3.1. A floor that is missing or 0 leaves the
    // ratio empty, which also avoids a division by zero.
    const ratio = floor[name] ? Math.round((program / floor[name]) * 10) / 10 : '';
    return [name, { program, floor: floor[name] ?? '', ratio }];
  });
  return {
    title: `${title}: ms until painted (${memory} MB of script memory)`,
    rows: Object.fromEntries(rows),
  };
}
