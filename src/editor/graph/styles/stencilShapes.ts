import { wrap } from '../../../core/compose';
import { qzShape } from '../../../core/shape/qzShape';
import { qzStencil } from '../../../core/shape/qzStencil';
import { qzUtils } from '../../../core/util/qzUtils';
import { qzCellRenderer } from '../../../core/view/qzCellRenderer';
import { Graph } from '../Graph';

/** Marks a style whose shape is the stencil itself, in compressed form, instead of a name. */
const INLINE = 'stencil(';

/** Many cells can share one drawing, and each is made anew when its style changes. */
const inlineStencils = new Map<string, qzStencil>();
const MAX_INLINE_STENCILS = 500;

const readStencil = (data: string): qzStencil => {
  const known = inlineStencils.get(data);
  if (known) return known;
  const xml = qzUtils.parseXml(Graph.decompress(data));
  const error = xml.querySelector('parsererror');
  if (error) throw new Error(error.textContent ?? 'no XML');
  const stencil = new qzStencil(xml.documentElement);
  if (inlineStencils.size >= MAX_INLINE_STENCILS) inlineStencils.clear();
  inlineStencils.set(data, stencil);
  return stencil;
};

wrap(
  qzCellRenderer.prototype,
  'createShape',
  previous =>
    function (state) {
      const name = state.style?.['shape'];
      if (typeof name === 'string' && name.startsWith(INLINE)) {
        try {
          return new qzShape(readStencil(name.slice(INLINE.length, -1)));
        } catch (error) {
          console.error('Error in shape: ', error);
        }
      }
      return previous.call(this, state);
    },
);

/** Texts in stencils can show properties of the cell. */
wrap(
  qzStencil.prototype,
  'evaluateTextAttribute',
  previous =>
    function (node, attribute, shape) {
      const text = previous.call(this, node, attribute, shape);
      const { state } = shape;
      if (!text || !state || node.getAttribute('placeholders') !== '1') return text;
      return (state.view.graph as Graph).replacePlaceholders(state.cell, text);
    },
);
