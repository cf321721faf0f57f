/*
 * Builds the sections for the diagram as a whole: view, options, paper size and two commands; a
 * graph that isn't enabled gets the first alone. Page colour and paper size go through the model
 * as ChangePageSetup, while grid and autosave are set directly on the graph and the editor. Check
 * boxes and colour controls are tied by follow to events of the UI or the editor, after which they
 * read their value again instead of keeping a copy.
 */
import { qzConstants } from '../../core/util/qzConstants';
import { qzEventObject } from '../../core/util/qzEventObject';
import type { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import { qzGraph } from '../../core/view/qzGraph';
import { getLookColors } from '../graph/styles/looks';
import { ChangePageSetup } from '../ui/ChangePageSetup';
import { Editor } from '../ui/Editor';
import { PageSetupDialog } from '../ui/PageSetupDialog';
import { BaseFormatPanel, type PanelListener, type Refresh } from './BaseFormatPanel';
import { isTyped, readTyped, showText } from './fieldTexts';

/**
 * Both the UI and the editor serve as a source. Removal takes no event name, so one call is enough
 * for a listener added under several.
 */
interface EventSource {
  addListener(name: string, listener: () => void): void;
  removeListener(listener: () => void): void;
}

/**
 * Stands in when the typed size can't be read as a number; the field itself starts with the
 * graph's present size.
 */
const defaultGridSize = 10;

/** The options of the page on view, while nothing is selected. */
export class DiagramFormatPanel extends BaseFormatPanel {
  override init(): void {
    const { container } = this;
    container.append(this.addView(this.createPanel()));
    if (!this.editorUi.editor.graph.isEnabled()) return;
    container.append(this.addOptions(this.createPanel()));
    container.append(this.addPaperSize(this.createPanel()));
    container.append(this.addStyleOps(this.createPanel()));
  }

  /** Lets a control show a value again whenever `source` tells that it changed. */
  private follow(read: () => any, source: EventSource, ...names: string[]): PanelListener {
    // Made only on install and kept here because destroy has to hand over the very same function;
    // install therefore comes first.
    let listener: () => void;
    return {
      install: apply => {
        listener = () => apply(read());
        for (const name of names) source.addListener(name, listener);
      },
      destroy: () => source.removeListener(listener),
    };
  }

  /** A check box for an option that a command switches. */
  private createActionOption(name: string, isOn: () => boolean, event: string): HTMLElement {
    const ui = this.editorUi;
    const action = ui.actions.get(name);
    // The checked state isn't passed on: the action switches the option by itself, and the event
    // then makes the box read isOn again. Without such an action, a click changes nothing.
    const run = (): unknown => action?.funct();
    const option = this.createOption(qzResources.get(name), isOn, run, this.follow(isOn, ui, event));
    if (!action?.help) return option;
    option.append(ui.createHelpIcon(action.help));
    // All that stands in the line would be its name.
    option.querySelector('input')!.ariaLabel = option.title;
    return option;
  }

  addView(container: HTMLElement): HTMLElement {
    const { graph } = this.editorUi.editor;
    container.append(this.createTitle(qzResources.get('view')));
    this.addGridOption(container);
    container.append(this.createActionOption('pageView', () => graph.pageVisible, 'pageViewChanged'));
    if (graph.isEnabled()) container.append(this.createBackgroundOption());
    return container;
  }

  private createBackgroundOption(): HTMLElement {
    const ui = this.editorUi;
    const { graph } = ui.editor;
    const read = (): string | null => graph.background;
    const change = (color: string): void => {
      // Null stands for no colour. Only the colour is given, so ignoreImage has to be set before
      // the setup is executed, to keep the background image out of the change.
      const setup = new ChangePageSetup(ui, color === qzConstants.NONE ? null : color);
      setup.ignoreImage = true;
      graph.model.execute(setup);
    };
    const label = qzResources.get('background');
    const listener = this.follow(read, ui, 'backgroundColorChanged');
    // The colour stays in the document: that of dark windows would be behind black lines in all others, and in print.
    const { defaultPageBackgroundColor: white } = getLookColors(false);
    return this.createColorOption(label, read, change, white, listener);
  }

  /** The grid's colour, which also switches it, and its size. */
  addGridOption(container: HTMLElement): void {
    const ui = this.editorUi;
    const { graph } = ui.editor;
    const { view } = graph;
    // A grid that is off reads as null, whatever colour the view still holds, so that one control
    // can show both the state and the colour.
    const read = (): string | null => (graph.isGridEnabled() ? view.gridColor : null);
    const change = (color: string): void => {
      const isOn = color !== qzConstants.NONE;
      // Has to be worked out before setGridEnabled, after which both sides would be equal. Going
      // from one colour to another gives false and ends below without gridEnabledChanged; going
      // from none to a colour gives true.
      const isSwitched = isOn !== graph.isGridEnabled();
      graph.setGridEnabled(isOn);
      if (isOn) {
        ui.setGridColor(color);
        ui.fireEvent(new qzEventObject('gridColorChosen'));
      } else view.validateBackground();
      if (!isSwitched) return;
      graph.defaultGridEnabled = isOn;
      ui.fireEvent(new qzEventObject('gridEnabledChanged'));
    };
    const listener = this.follow(read, ui, 'gridColorChanged', 'gridEnabledChanged');
    // Worked out once is enough: Format builds the panel anew on darkModeChanged.
    const defaultColor = Editor.isDarkMode() ? view.defaultDarkGridColor : view.defaultGridColor;
    // Refers to size, which is declared further down, so the field has to be created before
    // createColorOption receives this function.
    const showSize = (color?: string | null): void => {
      size.parentElement!.hidden = !color || color === qzConstants.NONE;
    };
    const fields = document.createElement('div');
    const size = this.createGridSizeField(fields);
    const row = this.createColorOption(qzResources.get('grid'), read, change, defaultColor, listener, showSize);
    // Tab goes from left to right
    row.lastElementChild!.before(fields);
    row.classList.add('geGridOption');
    container.append(row);
  }

  private createGridSizeField(container: HTMLElement): HTMLInputElement {
    const { graph } = this.editorUi.editor;
    const apply = (): void => {
      if (!isTyped(input)) return;
      const typed = readTyped(input, this.isFloatUnit());
      // Unreadable input gives 10, and anything that converts to less than 1, such as 0.4, gives
      // 1, so the grid size never becomes zero or negative here.
      const size = Number.isNaN(typed) ? defaultGridSize : Math.max(1, this.fromUnit(typed));
      if (size !== graph.getGridSize()) {
        graph.setGridSize(size);
        // Graphs that are made later have the same grid.
        qzGraph.prototype.gridSize = size;
      }
      // Forced, since the field may still have the keyboard; it then shows the accepted size even
      // where that is the one from before.
      refresh(null, null, true);
    };
    const input = this.addUnitInput(
      container,
      this.getUnit(),
      58,
      48,
      apply,
      this.getUnitStep(),
      undefined,
      undefined,
      this.isFloatUnit(),
    );
    input.ariaLabel = qzResources.get('gridSize');
    const refresh: Refresh = (_sender, _event, force) => {
      // Unless forced, a field that has the keyboard is left alone, so that half-typed text isn't
      // overwritten.
      if (force || document.activeElement !== input) showText(input, this.formatLength(graph.getGridSize()));
    };
    input.addEventListener('change', apply);
    // Leaving the field can bring both events; the isTyped check at the top of apply ends a call
    // that finds nothing typed.
    input.addEventListener('blur', apply);
    this.addKeyHandler(input, refresh);
    refresh();
    return input;
  }

  /** How the diagram answers to the mouse. */
  addOptions(container: HTMLElement): HTMLElement {
    const { graph } = this.editorUi.editor;
    if (!graph.isEnabled()) return container;
    container.append(
      this.createTitle(qzResources.get('options')),
      this.createActionOption('connectionArrows', () => graph.connectionArrowsEnabled, 'connectionArrowsChanged'),
      this.createActionOption('connectionPoints', () => graph.connectionHandler.isEnabled(), 'connectionPointsChanged'),
      this.createActionOption('guides', () => graph.graphHandler.guidesEnabled, 'guidesEnabledChanged'),
    );
    this.addAutosaveOption(container);
    this.addMathOption(container);
    return container;
  }

  addPaperSize(container: HTMLElement): HTMLElement {
    const ui = this.editorUi;
    const { graph } = ui.editor;
    const change = (format: qzRectangle): void => {
      const present = graph.pageFormat;
      // Choosing the present size again adds no step to the history. Width and height are compared
      // separately, so turning 850 by 1100 into 1100 by 850 does count as a change.
      if (present && format.width === present.width && format.height === present.height) return;
      const setup = new ChangePageSetup(ui, null, null, format);
      // Colour and image were passed as null only to reach the third argument; the flags keep
      // those nulls from being taken as values to apply.
      setup.ignoreColor = setup.ignoreImage = true;
      graph.model.execute(setup);
    };
    container.append(this.createTitle(qzResources.get('paperSize')));
    const accessor = PageSetupDialog.addPageFormatPanel(container, 'formatpanel', graph.pageFormat, change);
    const refresh = (): void => accessor.set(graph.pageFormat);
    this.addKeyHandler(accessor.widthInput, refresh);
    this.addKeyHandler(accessor.heightInput, refresh);
    this.listen(ui, 'pageFormatChanged', refresh);
    return container;
  }

  addStyleOps(container: HTMLElement): HTMLElement {
    this.addActions(container, ['editData']);
    this.addActions(container, ['clearDefaultStyle']);
    return container;
  }

  /**
   * Asked by addMathOption before anything else; a subclass that returns false leaves the row out.
   */
  isMathOptionVisible(): boolean {
    return true;
  }

  /** Saving by itself, where the file leaves that to the user. */
  addAutosaveOption(container: HTMLElement): void {
    const ui = this.editorUi;
    const { editor } = ui;
    // No file, or one without this method, means no option.
    if (!ui.getCurrentFile()?.isAutosaveOptional?.()) return;
    const isOn = (): boolean => editor.autosave;
    const change = (checked: boolean): void => {
      editor.setAutosave(checked);
      // Asked for again, as the current file may have changed since the panel was built. One that
      // is already modified gets fileChanged at once when autosave goes on, without waiting for
      // the next edit.
      const file = ui.getCurrentFile();
      if (editor.autosave && file?.isModified()) file.fileChanged();
    };
    const listener = this.follow(isOn, editor, 'autosaveChanged');
    container.append(this.createOption(qzResources.get('autosave'), isOn, change, listener));
  }

  /** Formulas in labels, once what typesets them is there. */
  addMathOption(container: HTMLElement): void {
    const ui = this.editorUi;
    // Checked only while building: if the renderer arrives later, the row appears when the panel
    // is next built.
    if (!this.isMathOptionVisible() || !(Editor as any).MathJaxRender) return;
    const row = this.createActionOption('mathematicalTypesetting', () => ui.isMathEnabled(), 'mathEnabledChanged');
    container.append(row);
  }
}
