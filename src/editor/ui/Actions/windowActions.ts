import { defineActions, type Toggle } from './defineActions';
import { getLaterClass } from './laterParts';

interface FloatingWindow {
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
  outline: { className: 'OutlineWindow', field: 'outlineWindow', width: 240, height: 200, top: 100 },
  layers: { className: 'LayersWindow', field: 'layersWindow', width: 240, height: 220, top: 140 },
  tags: { className: 'TagsWindow', field: 'tagsWindow', width: 240, height: 180, top: 180 },
};

/** Floating windows are made when they are first opened, and only hidden when they are closed. */
defineActions(({ ui, actions }) => {
  const toggle = ({ className, field, width, height, top }: FloatingWindow): Toggle | null => {
    const WindowClass = getLaterClass(className);
    if (!WindowClass) return null;
    const getHolder = (): any => (field === 'tagsWindow' ? ui.menus : actions);
    return {
      isSelected: () => getHolder()[field]?.window.isVisible() ?? false,
      run: () => {
        const holder = getHolder();
        const existing = holder[field]?.window;
        if (existing) {
          existing.setVisible(!existing.isVisible());
          return;
        }
        const area = ui.diagramContainer.getBoundingClientRect();
        holder[field] = new WindowClass(ui, Math.max(0, area.right - width - RIGHT_MARGIN), top, width, height);
        holder[field].window.setVisible(true);
      },
    };
  };
  return Object.fromEntries(Object.entries(windows).map(([name, description]) => [name, toggle(description)]));
});

/** One window only searches; the other one, for diagrams that can be edited, replaces too. */
defineActions(({ ui, graph }) => {
  const FindWindow = getLaterClass('FindWindow');
  const toggleFindWindow = (): void => {
    const { menus } = ui;
    const canReplace = graph.isEnabled();
    const field = canReplace ? 'findReplaceWindow' : 'findWindow';
    const existing = menus[field]?.window;
    if (existing) {
      existing.setVisible(!existing.isVisible());
      return;
    }
    const area = ui.diagramContainer.getBoundingClientRect();
    const [width, height] = [260, canReplace ? 240 : 160];
    menus[field] = new FindWindow(ui, Math.max(0, area.right - width - RIGHT_MARGIN), 110, width, height, canReplace);
    menus[field].window.setVisible(true);
  };
  return { findReplace: FindWindow ? toggleFindWindow : null };
});
