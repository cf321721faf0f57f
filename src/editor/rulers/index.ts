import { wrap } from '../../core/compose';
import { qzGuide } from '../../core/handler/qzGuide';
import { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import type { qzGraph } from '../../core/view/qzGraph';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import { atStart } from '../ui/EditorUi/startSteps';
import { qzDualRuler } from './qzDualRuler';
import { qzRuler } from './qzRuler';

declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi {
    /** Null while the rulers are off. */
    ruler: qzDualRuler | null;
  }
}
EditorUi.prototype.ruler = null;

/** The canvas leaves room for the rulers, and for the split bar beside them: both are pressed. */
wrap(
  EditorUi.prototype,
  'getDiagramContainerOffset',
  previous =>
    function () {
      if (!this.ruler) return previous.call(this);
      const { RULER_THICKNESS } = qzRuler;
      const bar = this.hsplit.parentNode === this.container ? this.splitSize : 0;
      return new qzPoint(RULER_THICKNESS + bar, RULER_THICKNESS);
    },
);

wrap(
  EditorUi.prototype,
  'refresh',
  previous =>
    function (sizeDidChange) {
      previous.call(this, sizeDidChange);
      this.ruler?.place();
    },
);

/** The windows of graphs with rulers, for guides: these know only their graph. */
const windows = new WeakMap<qzGraph, EditorUi>();

atStart({
  run: ui => {
    windows.set(ui.editor.graph, ui);
    ui.destroyFunctions?.push(() => ui.ruler?.destroy());
  },
});

/** While cells are moved, the rulers show where they would go, as long as guides tell that. */
wrap(
  qzGuide.prototype,
  'move',
  previous =>
    function (bounds, delta, gridEnabled) {
      const moved = previous.call(this, bounds, delta, gridEnabled);
      const ruler = windows.get(this.graph)?.ruler;
      ruler?.showExtent(new qzRectangle(bounds.x + moved.x, bounds.y + moved.y, bounds.width, bounds.height));
      return moved;
    },
);

for (const name of ['hide', 'destroy'] as const) {
  wrap(
    qzGuide.prototype,
    name,
    previous =>
      function () {
        previous.call(this);
        windows.get(this.graph)?.ruler?.showExtent(null);
      },
  );
}

export { qzDualRuler, qzRuler };
