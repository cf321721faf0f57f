/** How long people wait for the longest work: in windows of the built program, until its result is painted. */
import type { Graph } from '../../src/editor/graph';
import type { EditorUi } from '../../src/editor/ui/EditorUi';
import { Program } from '../../tests/Program';
import { createPage, type Result } from './measuring';

/** Runs in the window, where nothing of this file is known. Gets what the step before has made. */
type Step = (ui: EditorUi & Record<string, any>, graph: Graph, input: any) => unknown;

/**
 * One window of the program with its work. The functions in prepare and steps are sent to the
 * window as source text, so they can use their parameters and the window's globals but no constant
 * or import from here. The page and input strings are built beforehand and may use both.
 */
interface Group {
  /** What is open. */
  page?: string;
  /** What the first step gets. */
  input?: string;
  /** What users do some time before. */
  prepare?: () => void;
  /**
   * Run in the order written; what one returns, once awaited, is the input of the next. The names
   * become rows of one common table, so they must differ between groups too.
   */
  steps: Record<string, Step>;
}

const vertexStyle = 'whiteSpace=wrap;html=1;';

const groups: Group[] = [
  {
    page: createPage({ count: 15_000, vertexStyle }),
    steps: {
      'write a VSDX package of 30,000 cells': ui =>
        new Promise(resolve => {
          // Replaced before the export starts, to catch the finished data instead of saving it.
          // The resulting blob is what the next step imports.
          ui.saveData = (_name: string, _format: string, data: string) => resolve(ui.base64ToBlob(data));
          ui.exportVisio();
        }),
      'read the package': (ui, _graph, file) =>
        new Promise((resolve, reject) => ui.importVisio(file, resolve, reject, 'drawing.vsdx')),
    },
  },
  {
    page: createPage({ count: 3000, vertexStyle, endsOf: () => null }),
    // Its page loads while they choose the options.
    prepare: () => (globalThis as any).ui.showPdfExport(),
    steps: {
      'write a PDF file of 3,000 boxes': ui =>
        new Promise(resolve => {
          ui.saveData = resolve;
          ui.exportPdf({ allPages: true, scale: 1, border: 0 } as any);
        }),
    },
  },
  {
    input: createPage({ count: 1250, vertexStyle }),
    prepare: () => document.querySelector<HTMLInputElement>('.geSearchField input')!.focus(),
    steps: {
      'search all palettes for the first time': async (_ui, _graph, input) => {
        const field = document.querySelector<HTMLInputElement>('.geSearchField input')!;
        field.value = 'router';
        field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
        // Looks once per frame, so the step ends soon after the first result is in the page.
        while (!document.querySelector('.geSearchResults .geItem')) await new Promise(requestAnimationFrame);
        // Passes the XML on, since the next step would otherwise get nothing to paste.
        return input;
      },
      'paste 2,500 cells': (ui, _graph, input) => void ui.pasteXml(input),
    },
  },
  {
    page: createPage({
      count: 2000,
      vertexStyle: `${vertexStyle}treeFolding=1;`,
      // Gives each node up to three children: 1, 2 and 3 hang on 0, and 4, 5 and 6 on 1. The root
      // has no edge of its own.
      endsOf: index => (index ? [Math.floor((index - 1) / 3), index] : null),
    }),
    steps: {
      'fold a tree of 2,000 nodes': (_ui, graph) => void graph.foldCells(true, false, [graph.model.getCell('v0')!]),
      'unfold it': (_ui, graph) => void graph.foldCells(false, false, [graph.model.getCell('v0')!]),
    },
  },
];

/** Long enough for what a window does in the first pauses. */
const settled = (): Promise<void> => new Promise(resolve => setTimeout(resolve, 3000));

async function measure({ page, input, prepare, steps }: Group): Promise<Result['rows']> {
  const program = new Program();
  const rows: Result['rows'] = {};
  try {
    const empty = createPage({ count: 0 });
    const window = await program.start(program.write('page.kestle', page ?? empty));
    // Zero switches off Playwright's time limit, as the steps may take long.
    window.setDefaultTimeout(0);
    await window.evaluate(async input => {
      const scope = globalThis as any;
      // Globals, because the source text of the steps below refers to made and ui by these bare
      // names.
      scope.made = input;
      scope.ui = await new Promise(resolve => scope.Kestle.loadPlugin(resolve));
      // The plugin callback may come before the document is there, so this waits for the current
      // file as well.
      while (!scope.ui.getCurrentFile()) await new Promise(requestAnimationFrame);
    }, input);
    await settled();
    if (prepare) await window.evaluate(prepare);
    for (const [name, step] of Object.entries(steps)) {
      await settled();
      // The clock runs inside the window, so the exchange with Playwright doesn't count. The
      // timeout set within a frame callback ends the measurement after that frame has had its
      // chance to paint.
      const time = await window.evaluate<number>(`(async () => {
        const start = performance.now();
        made = await (${step})(ui, ui.editor.graph, made);
        await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)));
        return performance.now() - start;
      })()`);
      rows[name] = { milliseconds: Math.round(time) };
    }
  } finally {
    // Ends the program even when a step fails, before the next group could start its own.
    await program.dispose();
  }
  return rows;
}

export async function run(): Promise<Result[]> {
  const rows: Result['rows'] = {};
  // One group after another, so that no two windows compete for the computer.
  for (const group of groups) Object.assign(rows, await measure(group));
  return [{ title: 'Long work', rows }];
}
