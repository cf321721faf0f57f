/*
 * Wraps the creation of the SVG exporter so that each cell is drawn into a group of its own. The
 * canvas is pointed at the new group while the cell draws; afterwards the group is either dropped
 * or given the data of the cell as attributes.
 */
import { wrap } from '../core/compose';
import { qzConstants } from '../core/util/qzConstants';
import { qzUtils } from '../core/util/qzUtils';
import { Graph } from '../editor/graph';

/** Exported SVG keeps the cells apart, each in a group with its data. */
Kestle.loadPlugin(() => {
  wrap(
    Graph.prototype,
    'createSvgImageExport',
    previous =>
      function () {
        const exporter = previous.call(this);
        wrap(
          exporter,
          'drawCellState',
          draw =>
            function (state, canvas) {
              const { root } = canvas;
              const group = root.ownerDocument.createElementNS(qzConstants.NS_SVG, 'g');
              group.setAttribute('id', `cell-${state.cell.id}`);
              root.append(group);
              canvas.root = group;
              try {
                draw.call(this, state, canvas);
              } finally {
                // Restored even when drawing throws; otherwise the next cells would land inside
                // this group.
                canvas.root = root;
              }
              // Groups of cells that paint nothing hold empty ones of their own.
              if (!group.querySelector(':not(g)')) {
                group.remove();
                return;
              }
              const { value } = state.cell;
              // A cell whose value is no XML node keeps its group and id, without data attributes.
              if (!qzUtils.isNode(value)) return;
              group.setAttribute('content', qzUtils.getXml(value));
              // An attribute color="red" of the value becomes data-color="red" on the group.
              for (const { name, value: text } of value.attributes) group.setAttribute(`data-${name}`, text);
            },
        );
        return exporter;
      },
  );
});
