/*
 * Registers the switches for the window and the mouse, and the options stored with the document.
 * The first group is built by option, which pairs a getter with a setter, so tick and toggle rest
 * on the same value; these take effect at once and bypass the model. The second group wraps each
 * change in a ChangePageSetup and has the model execute it. The page scale asks for its value
 * first and then takes the same way.
 */
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzResources } from '../../../core/util/qzResources';
import { FormulaHelpDialog } from '../../dialogs/FormulaHelpDialog';
import { askForText, isNumber, toNumber } from '../askForText';
import { ChangePageSetup } from '../ChangePageSetup';
import { isEnabled } from './conditions';
import { type Command, defineActions } from './defineActions';

/** What the window shows, and how the diagram answers to the mouse. */
defineActions(({ ui, graph }) => {
  /** Each switch tells the panels that show it about every change. */
  const option = (isSelected: () => boolean, set: (value: boolean) => void, eventName?: string): Command => ({
    isSelected,
    // The present state is read when the command runs, not when it is defined. The event follows
    // the setter, so listeners already find the new value.
    run: () => {
      set(!isSelected());
      if (eventName) ui.fireEvent(new qzEventObject(eventName));
    },
  });

  return {
    grid: option(
      () => graph.isGridEnabled(),
      value => {
        graph.setGridEnabled(value);
        // The default is changed along with the present state, so the two don't drift apart.
        graph.defaultGridEnabled = value;
        // The background is validated again so that the switch becomes visible at once.
        graph.view.validateBackground();
      },
      'gridEnabledChanged',
    ),
    guides: {
      isAvailable: isEnabled,
      ...option(
        () => graph.graphHandler.guidesEnabled,
        value => {
          graph.graphHandler.guidesEnabled = value;
        },
        'guidesEnabledChanged',
      ),
    },
    tooltips: option(
      () => graph.tooltipHandler.isEnabled(),
      value => graph.setTooltips(value),
      'tooltipsEnabledChanged',
    ),
    animations: option(
      () => ui.allowAnimation,
      value => {
        ui.allowAnimation = value;
      },
      'animationsChanged',
    ),
    connectionArrows: {
      keys: 'Alt+Shift+A',
      isAvailable: isEnabled,
      ...option(
        () => graph.connectionArrowsEnabled,
        value => {
          graph.connectionArrowsEnabled = value;
        },
        'connectionArrowsChanged',
      ),
    },
    connectionPoints: {
      keys: 'Alt+Shift+O',
      isAvailable: isEnabled,
      ...option(
        () => graph.connectionHandler.isEnabled(),
        value => graph.setConnectable(value),
        'connectionPointsChanged',
      ),
    },
    /** An edge that is dropped on the empty canvas gets a copy of its source there. */
    copyConnect: {
      isAvailable: isEnabled,
      ...option(
        () => graph.connectionHandler.createTarget,
        value => graph.connectionHandler.setCreateTarget(value),
        'copyConnectChanged',
      ),
    },
    toggleReadOnly: option(
      () => !graph.isEnabled(),
      value => {
        // The switch is on when the graph is disabled, hence the negation: switching it on passes
        // true and calls setEnabled(false). The selection is cleared first in both directions.
        graph.clearSelection();
        graph.setEnabled(!value);
      },
      'lockedChanged',
    ),

    pageView: option(
      () => graph.pageVisible,
      value => ui.setPageVisible(value),
    ),
    format: {
      keys: 'Ctrl+Shift+P',
      // Without a format panel there is nothing to show or hide, so the command is unavailable.
      isAvailable: () => !!ui.format,
      ...option(
        () => ui.isFormatPanelVisible(),
        value => ui.toggleFormatPanel(value),
      ),
    },
    toggleShapes: {
      keys: 'Ctrl+Shift+M',
      isAvailable: () => !!ui.sidebar,
      ...option(
        () => ui.isShapesPanelVisible(),
        value => ui.toggleShapesPanel(value),
      ),
    },
    fullscreen: {
      // Pages that embed the editor decide about it.
      isAvailable: () => document.fullscreenEnabled,
      ...option(
        () => document.fullscreenElement !== null,
        value => void (value ? document.documentElement.requestFullscreen() : document.exitFullscreen()),
      ),
    },
  };
});

/** Options that belong to the document, so that changing them can be undone. */
defineActions(({ ui, graph }) => {
  /** The panels also bring changes of further options. */
  const change = (setup: { foldingEnabled?: boolean; mathEnabled?: boolean; shadowVisible?: boolean }): void => {
    // Setup holds just the one option that changes. The two ignore flags go along each time,
    // because these changes carry neither a colour nor an image for the background.
    const pageSetup = new ChangePageSetup(ui);
    graph.model.execute(Object.assign(pageSetup, { ignoreColor: true, ignoreImage: true }, setup));
  };

  return {
    collapseExpand: {
      isAvailable: isEnabled,
      // The opposite is worked out at the time of the call, so repeated calls switch back and
      // forth.
      run: () => change({ foldingEnabled: !graph.foldingEnabled }),
      isSelected: () => graph.foldingEnabled,
    },
    mathematicalTypesetting: {
      isAvailable: isEnabled,
      run: () => change({ mathEnabled: !graph.mathEnabled }),
      isSelected: () => graph.mathEnabled,
      help: () => {
        const dialog = new FormulaHelpDialog(ui);
        ui.openDialog(dialog.container, { width: 420 });
        // Follows openDialog, as the dialog is set up once its container has been handed over.
        dialog.init();
      },
    },
    shadowVisible: {
      isAvailable: isEnabled,
      run: () => change({ shadowVisible: !graph.shadowVisible }),
      isSelected: () => graph.shadowVisible,
    },
    'pageScale...': {
      isAvailable: isEnabled,
      run: () =>
        askForText(ui, {
          hint: `${qzResources.get('pageScale')} (%)`,
          value: String(Math.round(graph.pageScale * 100)),
          // The number test comes first, so that only numbers are compared. Zero is refused, since
          // it would leave the page without any size.
          validate: answer => isNumber(answer) && toNumber(answer) > 0,
          apply: answer => {
            // The answer is compared with the rounded percentage the user saw. At a scale of 0.754
            // the field shows 75, and confirming it keeps 0.754 instead of flattening it to 0.75.
            if (toNumber(answer) === Math.round(graph.pageScale * 100)) return;
            // The answer is a percentage and the scale a factor: 150 becomes 1.5.
            const pageSetup = new ChangePageSetup(ui, null, null, null, toNumber(answer) / 100);
            graph.model.execute(Object.assign(pageSetup, { ignoreColor: true, ignoreImage: true }));
          },
        }),
    },
  };
});
