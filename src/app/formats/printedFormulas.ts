import { wrap } from '../../core/compose';
import { qzPrintPreview } from '../../core/view/qzPrintPreview';
import type { Graph } from '../../editor/graph';
import { hasFormula } from '../../editor/graph/labels/formulas';
import { addFormulaSpacing } from './resources/formulaSpacing';
import '../start/endpoints';

declare global {
  /** The folder of the scripts that typeset formulas, for the windows that this one opens. */
  var KESTLE_MATH_URL: string;
}

const getAddress = (path: string): string => new URL(path, document.baseURI).href;
globalThis.KESTLE_MATH_URL ??= getAddress(VOVO_DORO_DIV);

/** Pages without the option keep their texts as they are, whatever these look like. */
const plainClass = 'geDisableMathJax';

wrap(
  qzPrintPreview.prototype,
  'createPage',
  previous =>
    function (graph, drawing, pageClass) {
      const page = previous.call(this, graph, drawing, pageClass);
      page.classList.toggle(plainClass, !(graph as Graph).mathEnabled);
      return page;
    },
);

/** Formulas are typeset in the printed document itself, which then also prints itself. */
wrap(
  qzPrintPreview.prototype,
  'writePostfix',
  previous =>
    function (doc) {
      previous.call(this, doc);
      const pages = [...doc.body.children].filter(page => !page.classList.contains(plainClass));
      if (!pages.some(hasFormula)) return;
      addFormulaSpacing(doc);
      const script = doc.createElement('script');
      script.type = 'module';
      script.src = getAddress('js/math-print.js');
      doc.body.append(script);
    },
);
