import { extend, feature } from '../../../core/compose';
import { drawingSettings } from '../drawingSettings';
import { Graph } from '../Graph';

/** The beginnings of formulas: TeX between brackets, dollars or as an environment, AsciiMath between backquotes. */
const formula = /\\[([]|\$\$|\\begin\{|`[^`]+`/;

/** Typeset formulas no longer hold their source, so this finds only new ones. */
export const hasFormula = ({ textContent }: Pick<Node, 'textContent'>): boolean => formula.test(textContent ?? '');

/** Typesets what is still the source of formulas, as soon as the typesetter is there. */
export const typesetFormulas = (element: Element): void => drawingSettings.MathJaxRender?.(element);

const formulas = feature<Graph>()({
  getTypesetter(text: string): ((element: HTMLElement) => void) | null {
    return this.mathEnabled && hasFormula({ textContent: text }) ? typesetFormulas : null;
  },
});

type Formulas = typeof formulas;
declare module '../Graph' {
  interface Graph {
    getTypesetter: Formulas['getTypesetter'];
  }
}
extend(Graph, formulas);
