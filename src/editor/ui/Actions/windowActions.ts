import { isByKeys } from '../../../core/util/menuKeys';
import { qzResources } from '../../../core/util/qzResources';
import { canAdd, isShown } from './conditions';
import { type Command, defineActions } from './defineActions';
import { getLaterClass } from './laterParts';

interface FloatingWindow extends Pick<Command, 'keys'> {
  className: Parameters<typeof getLaterClass>[0];
  /** The field that keeps the window, of the commands or of the menus. */
  field: 'outlineWindow' | 'layersWindow' | 'tagsWindow';
  width: number;
  height: number;
  /** Distance from the top of the page, so that the windows don't open upon each other. */
  top: number;
}

const RIGHT_MARGIN = 20;

const windows: Record<string, FloatingWindow> = {
  outline: {
    keys: 'Ctrl+Shift+O',
    className: 'OutlineWindow',
    field: 'outlineWindow',
    width: 240,
    height: 200,
    top: 90,
  },
  layers: { keys: 'Ctrl+Shift+L', className: 'LayersWindow', field: 'layersWindow', width: 240, height: 220, top: 300 },
  tags: { keys: 'Ctrl+Shift+K', className: 'TagsWindow', field: 'tagsWindow', width: 240, height: 180, top: 530 },
};

/** Floating windows are made when they are first opened, and only hidden when they are closed. */
defineActions(({ ui, actions }) => {
  const toggle = ({ keys, className, field, width, height, top }: FloatingWindow): Command | null => {
    const WindowClass = getLaterClass(className);
    if (!WindowClass) return null;
    const getHolder = (): any => (field === 'tagsWindow' ? ui.menus : actions);
    return {
      keys,
      isAvailable: isShown,
      isSelected: () => getHolder()[field]?.window.isVisible() ?? false,
      run: (_trigger, event) => {
        const holder = getHolder();
        const isVisible: boolean = holder[field]?.window.isVisible() ?? false;
        holder[field] ??= new WindowClass(
          ui,
          Math.max(0, ui.getFreeRight() - width - RIGHT_MARGIN),
          top,
          width,
          height,
        );
        if (isVisible) holder[field].window.setVisible(false);
        else holder[field].window.showContent();
        // Whoever opens it by keys goes on with keys; menus pass the click or the key.
        if (!isVisible && (!event || isByKeys(event))) holder[field].focus();
      },
    };
  };
  return Object.fromEntries(Object.entries(windows).map(([name, description]) => [name, toggle(description)]));
});

/** One window only searches; the other one, for diagrams that can be edited, replaces too. */
defineActions(({ ui, graph, actions }) => {
  const FindWindow = getLaterClass('FindWindow');
  if (!FindWindow) return {};
  const action = actions.define('findReplace', {
    keys: 'Ctrl+F',
    isAvailable: isShown,
    run: () => {
      const { menus } = ui;
      // A text that is being typed can be found too.
      graph.stopEditing(false);
      const canReplace = graph.isEnabled();
      const [field, other] = canReplace
        ? (['findReplaceWindow', 'findWindow'] as const)
        : (['findWindow', 'findReplaceWindow'] as const);
      menus[other]?.window.setVisible(false);
      const [width, height] = canReplace ? [300, 296] : [260, 212];
      // Beside the other windows
      const x = Math.max(0, ui.getFreeRight() - width - 2 * RIGHT_MARGIN - windows.outline.width);
      menus[field] ??= new FindWindow(ui, x, windows.outline.top, width, height, canReplace);
      // Who calls it once more wants to search again.
      menus[field].window.showContent();
      menus[field].focus();
    },
  })!;
  const updateLabel = (): void => {
    const names = graph.isEnabled() ? ['find', 'replace'] : ['find'];
    action.label = names.map(name => qzResources.get(name)).join('/');
  };
  graph.addListener('enabledChanged', updateLabel);
  updateLabel();
  return {};
});

/** The tool for drawing freehand comes with a window for its settings. */
defineActions(({ ui }) => {
  const FreehandWindow = getLaterClass('FreehandWindow');
  const toggleWindow = (): void => {
    const isVisible: boolean = ui.freehandWindow?.window.isVisible() ?? false;
    const [width, height] = [270, 252];
    const x = Math.max(0, ui.getFreeRight() - width - RIGHT_MARGIN);
    ui.freehandWindow ??= new FreehandWindow(ui, x, windows.outline.top, width, height);
    if (isVisible) ui.freehandWindow.window.setVisible(false);
    else ui.freehandWindow.window.showContent();
  };
  return { insertFreehand: FreehandWindow ? { isAvailable: canAdd, run: toggleWindow } : null };
});
