import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { Menubar } from '../../editor/ui/Menubar';
import type { App } from '../App/App';
import { createGroup, createMenuButton, createName, namedButton, type ThemeParts } from './parts';

/** Tells how many cells are selected. */
function createSelectionCount({ editor }: EditorUi): HTMLElement {
  const count = createGroup('geSelectionCount');
  const model = editor.graph.getSelectionModel();
  const update = (): void => {
    const { length } = model.cells;
    count.textContent = length ? qzResources.get('selectedCells', [length]) : '';
  };
  model.addListener(qzEvent.CHANGE, update);
  update();
  return count;
}

/** There is no other place that tells which document this is and where it is kept. */
function nameDocument(ui: EditorUi, bar: HTMLElement): void {
  const app = ui as App;
  const update = (): void => {
    const file = app.getCurrentFile();
    const mode = file?.getMode();
    const place = mode && app.getTitleForService(mode);
    // Not every place has a name.
    bar.title = [file?.getTitle(), place && place !== mode && `(${place})`].filter(Boolean).join(' ');
  };
  app.addListener('fileDescriptorChanged', update);
  app.editor.addListener('fileLoaded', update);
  update();
}

/** With Shift or Alt, a click on the scale needs no menu. */
function addShortWays({ actions }: EditorUi, zoomMenu: HTMLElement): void {
  const follow = (event: MouseEvent): void => {
    if (!event.altKey && !event.shiftKey) return;
    actions.get(event.altKey ? 'customZoom' : 'smartFit')!.funct();
    qzEvent.consume(event);
    event.stopImmediatePropagation();
  };
  zoomMenu.addEventListener('click', follow, true);
}

/** One row of few groups above a canvas that has the rest of the window. The narrower the window, the fewer groups. */
export function createMinimalBar(ui: EditorUi): ThemeParts {
  const toolbar = ui.toolbar!;
  const mainMenu = createGroup('geMainMenu');
  const picker = createGroup('gePicker');
  const menubar = new Menubar(ui, mainMenu);
  const addMenu = (group: HTMLElement, name: string, icon: string): void => {
    const button = createMenuButton(menubar, name, icon, { className: namedButton });
    button.append(createName(qzResources.get(name)));
    group.append(button);
  };
  const addCommand = (group: HTMLElement, action: string, name = action): void => {
    const button = toolbar.addItem(`geSprite-${action.toLowerCase()}`, action, group);
    button?.classList.add(namedButton);
    button?.append(createName(qzResources.get(name)));
  };
  addMenu(mainMenu, 'diagram', 'mainmenu');
  addCommand(mainMenu, 'toggleShapes', 'shapes');
  addCommand(mainMenu, 'format');
  addMenu(picker, 'insert', 'insert');
  addCommand(picker, 'delete');
  const history = createGroup('geHistoryButtons');
  toolbar.addItems(['undo', 'redo'], history);
  const footer = createGroup('geFooterMenu');
  addShortWays(ui, toolbar.addZoomMenu(footer));
  toolbar.addItems(['zoomOut', 'zoomIn'], footer);
  const status = createGroup('geThemeStatus');
  const wrapper = createGroup('geThemeBar', mainMenu, picker, history, footer, createSelectionCount(ui), status);
  nameDocument(ui, wrapper);
  return { wrapper, mainMenu, picker, footer, status };
}
