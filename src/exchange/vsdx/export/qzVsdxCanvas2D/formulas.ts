import { extend, feature } from '../../../../core/compose';
import { qzConstants } from '../../../../core/util/qzConstants';
import { qzUtils } from '../../../../core/util/qzUtils';
import type { qzCellState } from '../../../../core/view/qzCellState';
import { Graph } from '../../../../editor/graph';
import { hasFormula, typesetFormulas } from '../../../../editor/graph/labels/formulas';
import { replaceContainers } from '../../../../editor/graph/labels/typesetFormulas';
import { type LabelPlace, layOut, type RunStyle } from './labelRuns';
import { emptyPicture } from './pictures';
import { qzVsdxCanvas2D } from './qzVsdxCanvas2D';

/** Pixels for each unit of the diagram: formulas are read on paper, too. */
const zoom = 4;

/** Packages hold no formulas, so the labels around these are pictures. */
const formulas = feature<qzVsdxCanvas2D>()({
  /** Such a label belongs above its shape, while a text may come first. */
  showsFormulas({ cell, text, view }: qzCellState): boolean {
    const { mathEnabled } = view.graph as Graph;
    return cell.vertex && mathEnabled && typeof text?.value === 'string' && hasFormula({ textContent: text.value });
  },

  /** False when the formulas can't be typeset: then their source is better than nothing. */
  drawFormulas(markup: string | Node, style: RunStyle, { x, y, width, align, valign }: LabelPlace): boolean {
    const label = layOut(markup, style);
    label.style.width = width === null ? 'max-content' : `${width}px`;
    label.style.lineHeight = String(qzConstants.LINE_HEIGHT);
    let size: DOMRect;
    try {
      typesetFormulas(label);
      if (hasFormula(label)) return false;
      replaceContainers(label);
      size = label.getBoundingClientRect();
    } finally {
      label.remove();
    }
    label.style.position = label.style.visibility = '';
    const [w, h] = [Math.ceil(size.width), Math.ceil(size.height)];
    const anchor = qzUtils.getAlignmentAsPoint(align ?? null, valign ?? null);
    this.image(x + anchor.x * w, y + anchor.y * h, w, h, `data:image/png,${emptyPicture}`, false);
    const name = this.images.at(-1)!;
    const html = new XMLSerializer().serializeToString(label);
    const draw = new Promise<string | null>(resolve => Graph.htmlToPng(html, w, h, resolve, null, zoom));
    this.load(draw.then(uri => void (uri && this.files.set(name, uri.slice(uri.indexOf(',') + 1)))));
    return true;
  },
});

type Formulas = typeof formulas;
declare module './qzVsdxCanvas2D' {
  interface qzVsdxCanvas2D extends Formulas {}
}
extend(qzVsdxCanvas2D, formulas);
