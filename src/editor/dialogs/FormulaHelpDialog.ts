import { qzResources } from '../../core/util/qzResources';
import { typesetFormulas } from '../graph/labels/formulas';
import { createDialogButton, createDialogTitle } from '../ui/dialogParts';
import type { EditorUi } from '../ui/EditorUi';

/** TeX in a line of its own and within a text, and AsciiMath. */
const examples = ['$$\\frac{a+b}{2}$$', '\\(x^2 + \\sqrt{y}\\)', '`sum_(i=1)^n i^3`'];

/** How formulas are typed, and what they look like then. */
export class FormulaHelpDialog {
  readonly container = document.createElement('div');

  constructor(editorUi: EditorUi) {
    this.container.className = 'geFormulaHelp';
    const hint = document.createElement('p');
    hint.textContent = qzResources.get('formulaHelp');
    const list = document.createElement('dl');
    for (const example of examples) {
      const source = document.createElement('dt');
      source.className = 'geDisableMathJax';
      const result = document.createElement('dd');
      source.textContent = result.textContent = example;
      list.append(source, result);
    }
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    const close = createDialogButton(qzResources.get('close'), () => editorUi.hideDialog());
    close.classList.add('gePrimaryBtn');
    buttons.append(close);
    this.container.append(createDialogTitle(qzResources.get('mathematicalTypesetting')), hint, list, buttons);
  }

  /** The typesetter measures in the page. */
  init(): void {
    typesetFormulas(this.container);
  }
}
