import { qzConstants } from '../../../core/util/qzConstants';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import type { Graph } from '../../graph';
import { clamp } from '../drawing/numbers';
import { arcHandles } from './arcHandle';
import { createHandle } from './createHandle';
import type { HandleFactory } from './families';

const KEY = qzConstants.STYLE_STARTSIZE;

/** The rows of a table, and the cells of a row, keep titles of one size unless Shift or Control is held. */
const applyToSiblings = ({ cell, style, view }: qzCellState, me: qzMouseEvent): void => {
  const graph = view.graph as Graph;
  const event = me.getEvent();
  if (qzEvent.isShiftDown(event) || qzEvent.isControlDown(event)) return;
  if (!graph.isTablePart(cell)) return;
  const direction = graph.getSwimlaneDirection(style);
  const siblings = (cell.parent?.children ?? []).filter(
    other =>
      other !== cell &&
      graph.isSwimlane(other) &&
      graph.getSwimlaneDirection(graph.getCurrentCellStyle(other)) === direction,
  );
  graph.setCellStyles(KEY, style[KEY], siblings);
};

/** The size of the title. This handle comes last: a press on the border of a table's title drags the last one. */
export const createSwimlaneHandles: HandleFactory = state => {
  const getStart = (): number => qzUtils.getNumber(state.style, KEY, qzConstants.DEFAULT_STARTSIZE);
  const isHorizontal = (): boolean => qzUtils.getNumber(state.style, qzConstants.STYLE_HORIZONTAL, 1) === 1;
  return [
    ...arcHandles(state, getStart() / 2),
    createHandle(
      state,
      [KEY],
      ({ x, y, width: w, height: h }) =>
        isHorizontal()
          ? new qzPoint(x + w / 2, y + clamp(getStart(), 0, h))
          : new qzPoint(x + clamp(getStart(), 0, w), y + h / 2),
      ({ x, y, width: w, height: h }, point) => {
        state.style[KEY] = Math.round(isHorizontal() ? clamp(point.y - y, 0, h) : clamp(point.x - x, 0, w));
      },
      false,
      false,
      me => applyToSiblings(state, me),
    ),
  ];
};
