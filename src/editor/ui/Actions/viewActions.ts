/*
 * Defines the commands for how a diagram is seen: zooming, fitting it to the window or to pages,
 * and the unit of lengths. Zooming by steps and to a typed percentage goes through
 * zoomAtSelection, which gets the actual zooming as a callback. The unit commands share view.unit,
 * which also tells which one of them is selected.
 */
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzResources } from '../../../core/util/qzResources';
import { askForText, isNumber, toNumber } from '../askForText';
import { zoomAtSelection } from '../zoomAtSelection';
import { type Command, defineActions } from './defineActions';

/** Lengths are shown in one of these. */
const units: Record<string, number> = {
  points: qzConstants.POINTS,
  inches: qzConstants.INCHES,
  millimeters: qzConstants.MILLIMETERS,
  meters: qzConstants.METERS,
};

/**
 * Both "150%" and "150" give the scale 1.5. Only the first percent sign is taken out, be it the
 * usual or the full-width one.
 */
const percent = (text: string): number => toNumber(text.replace(/[%％]/, '')) / 100;
/**
 * Zero and negative numbers are refused, since the answer becomes a scale.
 */
const isPercentage = (text: string): boolean => isNumber(text.replace(/[%％]/, '')) && percent(text) > 0;

defineActions(({ ui, graph }) => {
  /** What is held by the pointer has to stay under it. */
  const unlessDragging = (run: () => void) => (): void => {
    if (!graph.isMouseDown) run();
  };
  const resetView = (): void => {
    graph.zoomTo(1);
    ui.resetScrollbars();
  };
  const fitPages = (count: number, ignoreHeight: boolean) => (): void => {
    // The page view stays on after the fitting.
    if (!graph.pageVisible) ui.setPageVisible(true);
    graph.fitPages(count, ignoreHeight);
  };

  return {
    zoomIn: {
      keys: ['Ctrl++', 'Ctrl+Shift++', 'Ctrl+Numpad+', 'Numpad+'],
      run: unlessDragging(() => zoomAtSelection(graph, () => graph.zoomIn())),
    },
    zoomOut: {
      keys: ['Ctrl+-', 'Ctrl+Numpad-', 'Numpad-'],
      run: unlessDragging(() => zoomAtSelection(graph, () => graph.zoomOut())),
    },
    resetView: { keys: ['Ctrl+0', 'Home'], run: unlessDragging(resetView) },
    fitWindow: { keys: 'Ctrl+Shift+H', run: unlessDragging(() => ui.fitDiagramToWindow()) },
    /** The whole diagram, or its actual size when the window shows the whole one already. */
    smartFit: () => {
      // Has to be read before the fitting changes it. If 0.6 fits, the first call goes from 1 to
      // 0.6; the next finds 0.6 before and after, and goes back to 1.
      const { scale } = graph.view;
      ui.fitDiagramToWindow();
      if (graph.view.scale === scale) resetView();
    },
    fitPage: { keys: 'Ctrl+J', run: unlessDragging(fitPages(1, false)) },
    fitTwoPages: fitPages(2, false),
    fitPageWidth: fitPages(1, true),
    'customZoom...': () =>
      askForText(ui, {
        hint: `${qzResources.get('zoom')} (%)`,
        value: String(Math.round(graph.view.scale * 100)),
        validate: isPercentage,
        apply: answer => zoomAtSelection(graph, () => graph.zoomTo(percent(answer))),
      }),
  };
});

defineActions(({ graph: { view } }) => {
  const setUnit = (unit: number): void => {
    // Set before the event, so that listeners who read it find the new unit.
    view.unit = unit;
    view.fireEvent(new qzEventObject('unitChanged', 'unit', unit));
  };
  return Object.fromEntries(
    Object.entries(units).map(([name, unit]): [string, Command] => [
      name,
      { run: () => setUnit(unit), isSelected: () => view.unit === unit },
    ]),
  );
});
