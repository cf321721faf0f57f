import { extend, feature, wrap } from '../../../core/compose';
import { keepTrying } from '../../../core/util/keepTrying';
import { qzEvent } from '../../../core/util/qzEvent';
import type { Graph } from '../../../editor/graph';
import { hasFormula } from '../../../editor/graph/labels/formulas';
import { measureDrawing } from '../../../editor/graph/svg/measureDrawing';
import { Editor } from '../../../editor/ui/Editor';
import { addFormulaSpacing } from './formulaSpacing';

/** What the editor uses of the library that typesets formulas. Before it loads, its configuration stands in its place. */
interface Typesetter {
  startup: { promise: Promise<void> };
  typeset?(elements: Element[]): void;
  typesetClear(elements: Element[]): void;
  typesetPromise(elements: Element[]): Promise<void>;
}

const page = globalThis as unknown as { MathJax?: Typesetter };

const scriptId = 'MathJax-script';

/** What the typesetter loads to draw formulas as pictures. */
export const typesetterFiles = [
  ...['startup', 'core', 'output/svg', 'output/svg/fonts/tex', 'input/tex-full', 'input/asciimath', 'ui/safe'],
].map(name => `math/es5/${name}.js`);

/** `loader` says where the parts of the typesetter come from. */
export const createTypesetterConfiguration = (loader?: object): object => {
  const output = urlParams['math-output'] === 'html' ? 'output/chtml' : 'output/svg';
  return {
    // All of TeX at once: what loads later would come too late for a picture that is exported now.
    loader: { load: [output, 'input/tex-full', 'input/asciimath', 'ui/safe'], ...loader },
    startup: { typeset: false },
    options: {
      skipHtmlTags: { '[+]': ['text'] },
      // The label that is being edited shows its source.
      ignoreHtmlClass: 'geDisableMathJax|qzCellEditor',
    },
  };
};

let source: { url?: string | null; configuration?: object | null } = {};
let loading: Promise<void> | null = null;
/** The first formulas wait for the typesetter, however long the network is gone. */
let isWaiting = false;
/** The container that waits until the typesetter has loaded more of itself. */
let busy: Element | null = null;

function addTypesetterScript(): HTMLScriptElement {
  page.MathJax ??= (source.configuration ?? createTypesetterConfiguration()) as Typesetter;
  const script = document.createElement('script');
  script.id = scriptId;
  script.src = source.url ?? `${globalThis.VOVO_DORO_DIV ?? 'math/es5'}/startup.js`;
  document.head.append(script);
  addFormulaSpacing(document);
  return script;
}

/**
 * Loads the typesetter, once, when the first formula is there. After a failure, the next call tries again. Pages with
 * several diagrams may run this code several times.
 */
function loadTypesetter(): Promise<void> {
  loading ??= new Promise<void>((resolve, reject) => {
    const start = (): void => void page.MathJax!.startup.promise.then(resolve, reject);
    const begun = document.querySelector<HTMLScriptElement>(`#${scriptId}`);
    if (begun && page.MathJax?.startup.promise) {
      start();
      return;
    }
    const script = begun ?? addTypesetterScript();
    script.addEventListener('load', start);
    script.addEventListener('error', () => {
      script.remove();
      loading = null;
      reject(new Error(`${script.src} cannot be loaded`));
    });
  });
  return loading;
}

function advance(): void {
  busy = null;
  const next = Editor.mathJaxQueue.shift();
  if (next) Editor.doMathJaxRender(next);
  else Editor.onMathJaxDone();
}

const statics = {
  /** Elements that wait to be typeset. */
  mathJaxQueue: [] as Element[],

  /** Says where the typesetter lies and how it works, in place of the defaults. The first call counts. */
  initMath(scriptUrl?: string | null, configuration?: object | null): void {
    if (!loading && !source.url) source = { url: scriptUrl, configuration };
  },

  /** Typesets the formulas inside an element, now or as soon as the typesetter is there. */
  MathJaxRender(container: Element): void {
    if (page.MathJax?.typeset) {
      Editor.doMathJaxRender(container);
    } else if (hasFormula(container)) {
      if (!Editor.mathJaxQueue.includes(container)) Editor.mathJaxQueue.push(container);
      if (!isWaiting) keepTrying(loadTypesetter).then(advance);
      isWaiting = true;
    } else if (!Editor.mathJaxQueue.length) {
      Editor.onMathJaxDone();
    }
  },

  doMathJaxRender(container: Element): void {
    const typesetter = page.MathJax!;
    if (busy) {
      if (busy !== container && !Editor.mathJaxQueue.includes(container)) Editor.mathJaxQueue.push(container);
      return;
    }
    // Formulas are measured in the page: a picture that has left it meanwhile cannot be typeset any more.
    if (!document.contains(container) || !hasFormula(container)) {
      advance();
      return;
    }
    typesetter.typesetClear([container]);
    try {
      typesetter.typeset!([container]);
    } catch (error) {
      typesetter.typesetClear([container]);
      const { retry } = error as { retry?: Promise<void> };
      if (retry) {
        busy = container;
        retry
          .then(() => typesetter.typesetPromise([container]))
          .catch(console.error)
          .then(advance);
        return;
      }
      // The others, and whoever waits for the end, don't have to suffer from one that is broken.
      console.error(error);
    }
    advance();
  },

  prepareFormulas,

  /** Called when nothing is left to typeset. */
  onMathJaxDone(): void {},
};

const typesetting = feature<Editor>()({
  /** Takes the typesetter's style sheets along into an SVG document. */
  addMathCss(svgRoot: Element): void {
    const defs = svgRoot.getElementsByTagName('defs')[0];
    if (!defs) return;
    const known = new Set(Array.from(defs.getElementsByTagName('style'), style => style.id).filter(Boolean));
    for (const style of document.getElementsByTagName('style')) {
      const css = style.textContent ?? '';
      if (!css.includes('mjx-') || css.includes('qzPageSelector') || known.has(style.id)) continue;
      defs.append(svgRoot.ownerDocument.importNode(style, true));
    }
  },
});

/** Exports cannot wait for the typesetter while they draw: this is to be waited for before. */
export async function prepareFormulas(graph: Graph): Promise<void> {
  const { mathEnabled, container } = graph;
  if (!mathEnabled || !container) return;
  // In large diagrams, formulas out of sight may not be painted yet.
  measureDrawing(graph);
  if (page.MathJax?.typeset || !hasFormula(container)) return;
  await loadTypesetter().catch(console.error);
  measureDrawing(graph);
}

type Typesetting = typeof typesetting;
type Statics = typeof statics;
declare module '../../../editor/ui/Editor/Editor' {
  interface Editor extends Typesetting {}
  namespace Editor {
    let mathJaxQueue: Statics['mathJaxQueue'];
    let initMath: Statics['initMath'];
    let MathJaxRender: Statics['MathJaxRender'];
    let doMathJaxRender: Statics['doMathJaxRender'];
    let onMathJaxDone: Statics['onMathJaxDone'];
  }
}
extend(Editor, typesetting);
Object.assign(Editor, statics);

wrap(
  Editor.prototype,
  'init',
  previous =>
    function () {
      previous.call(this);
      const { graph } = this;
      const typeset = (): void => {
        if (graph.container && graph.mathEnabled) Editor.MathJaxRender(graph.container);
      };
      graph.model.addListener(qzEvent.CHANGE, typeset);
      graph.addListener(qzEvent.REFRESH, typeset);
      // When a formula has been typed, its size is asked for at once.
      graph.addListener(qzEvent.EDITING_STARTED, () => {
        if (graph.mathEnabled) loadTypesetter().catch(console.error);
      });
    },
);
