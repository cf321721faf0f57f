/*
 * Builds three boxes that float over the canvas: the main menu with a few commands, a column of
 * shapes, and a footer with status, pages, zoom and panel buttons. The main menu and the column
 * share one menubar, while the footer's menus come from the toolbar. The boxes are made once, so
 * the pages button and the collapse button keep themselves up to date through listeners.
 */
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { Menubar } from '../../editor/ui/Menubar';
import { createGroup, createMenuButton, type ThemeParts } from './parts';
import { fillPicker } from './picker';

const pageEvents = ['pageSelected', 'pageRenamed', 'pageMoved', 'pagesPatched', 'fileLoaded'];

/** Stands for the tabs of the pages: shows the name of the current one and leads to the others. */
function addPagesMenu(ui: EditorUi, container: HTMLElement): void {
  const { menus, editor } = ui;
  const fill = (popup: any, parent: any): void => menus.addMenu('pages', popup, parent);
  const button = ui.toolbar!.addMenuFunction('', qzResources.get('pages'), true, fill, container);
  button.classList.add('gePagesMenu');
  const label = button.querySelector('.geLabelText')!;
  // The button is made with an empty label, which this fills. Without a current page the button is
  // hidden and the label empty.
  const update = (): void => {
    label.textContent = ui.currentPage?.getName() ?? '';
    button.hidden = !ui.currentPage;
  };
  for (const name of pageEvents) editor.addListener(name, update);
  // Changes of the model can affect the pages too, for example when a step is undone, so the
  // events of the editor are not relied on alone.
  editor.graph.model.addListener(qzEvent.CHANGE, update);
  update();
}

/** The column of shapes, which can be reduced to one button. */
function createPicker(menubar: Menubar): HTMLElement {
  const picker = createGroup('gePicker geFloatingBox');
  const commands = [
    ...['insertText', 'insertRectangle', 'insertEllipse', 'insertRhombus', 'insertNote'],
    ...['insertEdge', 'insertFreehand', 'insertImage'],
  ];
  fillPicker(menubar, picker, commands, true);
  const toggle = menubar.editorUi.toolbar!.addButton(
    'geSprite-collapse',
    qzResources.get('collapse'),
    () => {
      // The class list returns true when the class was added: the column is now reduced, so the
      // button must offer to expand it. The next click removes the class and gives false, hence
      // collapse.
      const name = picker.classList.toggle('geCollapsed') ? 'expand' : 'collapse';
      toggle.firstElementChild!.className = `geSprite geSprite-${name}`;
      toggle.title = toggle.ariaLabel = qzResources.get(name);
    },
    picker,
  );
  toggle.classList.add('geCollapseButton');
  return picker;
}

/** Small boxes over a canvas that has the whole window. */
export function createSketchBoxes(ui: EditorUi): ThemeParts {
  const toolbar = ui.toolbar!;
  const mainMenu = createGroup('geMainMenu geFloatingBox');
  const menubar = new Menubar(ui, mainMenu);
  createMenuButton(menubar, 'diagram', 'mainmenu');
  toolbar.addItems(['delete', 'undo', 'redo'], mainMenu);
  const picker = createPicker(menubar);
  // Being the first child of the footer, the status makes the whole footer the button container
  // once the theme is shown.
  const status = createGroup('geThemeStatus');
  const footer = createGroup('geFooterMenu geFloatingBox', status);
  addPagesMenu(ui, footer);
  toolbar.addItems(['zoomOut'], footer);
  toolbar.addZoomMenu(footer);
  toolbar.addItems(['zoomIn', '-', 'toggleShapes', 'format'], footer);
  const wrapper = createGroup('geThemeBoxes', mainMenu, picker, footer);
  return { wrapper, mainMenu, picker, footer, status };
}
