import { defaults } from '../../core/compose';
import { qzConstants } from '../../core/util/qzConstants';
import { qzImage } from '../../core/util/qzImage';
import { qzGraphView } from '../../core/view/qzGraphView';

/** What the editor keeps with a view. */
interface EditorViewFields {
  gridColor: string;
  /** The grid's colour in light and in dark mode, unless the user chose one. */
  defaultGridColor: string;
  defaultDarkGridColor: string;
  /** Cells of the grid from one strong line to the next. */
  gridSteps: number;
  /** The grid gets coarser when its lines would come closer than this, in pixels. */
  minGridSize: number;
  /** One cell of the grid, for canvases that are no SVG. */
  gridImage: qzImage;
  /** In which lengths are shown, a constant of `qzConstants`. */
  unit: number;
  /** Column and row of the first page. */
  x0: number;
  y0: number;
  /** The number that the latest numbered cell shows. */
  enumerationState: number;
}

declare module '../../core/view/qzGraphView/qzGraphView' {
  interface qzGraphView extends EditorViewFields {}
}

const gridCell =
  '<svg xmlns="http://www.w3.org/2000/svg" width="10" height="10"><path d="M10 0H0V10" fill="none" stroke="#dce0e5"/></svg>';

defaults(qzGraphView, {
  gridColor: '#dce0e5',
  defaultGridColor: '#dce0e5',
  defaultDarkGridColor: '#36393e',
  gridSteps: 5,
  minGridSize: 4,
  gridImage: new qzImage(`data:image/svg+xml,${encodeURIComponent(gridCell)}`, 10, 10),
  unit: qzConstants.POINTS,
  x0: 0,
  y0: 0,
  enumerationState: 0,
});
