/*
 * Puts a small toolbar into the window when the editor starts in its chromeless view. The start
 * step makes the container and hands one callback for adding buttons to the methods that choose
 * the items. Items that depend on the diagram have an update function, which runs once while the
 * toolbar is built and again on events of the model or the editor. Pages are turned and popups
 * opened by other methods of the window.
 */
import camera from '@tabler/icons/outline/camera.svg?raw';
import previous from '@tabler/icons/outline/chevron-left.svg?raw';
import next from '@tabler/icons/outline/chevron-right.svg?raw';
import edit from '@tabler/icons/outline/edit.svg?raw';
import close from '@tabler/icons/outline/x.svg?raw';
import { extend, feature } from '../../core/compose';
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../../editor/ui/EditorUi';
import { atStart } from '../../editor/ui/EditorUi/startSteps';
import { installIcons } from '../../editor/ui/sprites';
import type { ToolbarItem } from '../../editor/ui/Toolbar';
import { canvasTest } from '../formats/pictures/capabilities';
import { decodeText } from '../storage/addresses';
import { ChromelessToolbar } from './ChromelessToolbar';

// The keys are the icon names that the buttons below pass on, where they become `geSprite-`
// classes.
installIcons({ previouspage: previous, nextpage: next, camera, editcopy: edit, closewindow: close });

/**
 * After each of these the number, the name or the choice of pages may differ, so the page items
 * are written anew.
 */
const pageEvents = ['pageSelected', 'pagesPatched', 'fileLoaded'];

/** Adds a button with a tooltip, and an icon that is named here or has an address. */
type AddButton = (run: (event: MouseEvent) => void, icon: string, tooltip: string) => ToolbarItem;

const toolbarItems = feature<EditorUi>()({
  createChromelessToolbar(): void {
    const container = document.createElement('div');
    container.className = 'geChromelessToolbar';
    const toolbar = new ChromelessToolbar(this, container);
    // Kept on the window because the tags popup measures this element to find its place above the
    // toolbar.
    this.chromelessToolbar = container;
    this.addChromelessToolbarItems((run, icon, tooltip) => {
      const button = toolbar.addButton(`geSprite-${icon}`, tooltip, run);
      const picture = button.firstElementChild as HTMLElement;
      // A name of letters, digits and underscores, such as `zoomin`, keeps the picture of its
      // class. One other character, even a hyphen, makes it an address that is drawn as the
      // background.
      if (/\W/.test(icon)) picture.style.background = `url("${icon}") center / contain no-repeat`;
      return button;
    });
    this.container.append(container);
  },

  /** What the user can do here. Links to a diagram tell which of it is offered. */
  addChromelessToolbarItems(addButton: AddButton): void {
    const { editor } = this;
    const { graph } = editor;
    if (urlParams.tags !== undefined) {
      const tags = addButton(event => this.toggleTagsDialog(tags, event), 'tags', qzResources.get('tags'));
      const update = (): void => {
        tags.hidden = !graph.getAllTags().length;
      };
      graph.model.addListener(qzEvent.CHANGE, update);
      update();
    }
    this.addPageItems(addButton);
    addButton(() => graph.zoomOut(), 'zoomout', qzResources.get('zoomOut'));
    addButton(() => graph.zoomIn(), 'zoomin', qzResources.get('zoomIn'));
    addButton(() => this.showWholeDiagram(), 'fitwindow', qzResources.get('fitWindow'));
    // The callback may name `layers` before it has its value, since it runs only on a click.
    const layers = addButton(event => this.toggleLayersDialog(layers, event), 'layers', qzResources.get('layers'));
    const updateLayers = (): void => {
      // Layers are the children of the root: with one there is nothing to choose, so the button
      // shows from two on.
      layers.hidden = graph.model.getChildCount(graph.model.root) < 2;
    };
    graph.model.addListener(qzEvent.CHANGE, updateLayers);
    updateLayers();
    if (this.isChromelessImageExportEnabled()) {
      const picture = addButton(() => this.actions.get('exportPng')!.funct(), 'camera', qzResources.get('export'));
      const updatePicture = (): void => {
        picture.hidden = !this.isExportToCanvas();
      };
      updatePicture();
      // The test may end after the toolbar is built, so the button is updated again then.
      canvasTest.then(updatePicture);
    }
    if (urlParams.edit) addButton(() => this.editElsewhere(), 'editcopy', qzResources.get('edit'));
    if (urlParams.close === '1') addButton(() => window.close(), 'closewindow', qzResources.get('close'));
  },

  /** Whoever deploys the editor may not want pictures to be taken here. */
  isChromelessImageExportEnabled(): boolean {
    // Asked while the items are added, so an override that comes later neither adds nor removes
    // the button.
    return true;
  },

  /** Leads to where the link to the diagram says that it is edited, or to the editor with a copy. */
  editElsewhere(): void {
    const { editor } = this;
    const place = decodeText(urlParams.edit);
    // What is shown here lacks the page and its grid, and may have other layers on view.
    const data = this.getCurrentFile()?.getData();
    // `_blank` stands for no address but asks for a copy; without a file or its data nothing
    // happens then.
    if (place !== '_blank') editor.graph.openLink(place, '_blank');
    else if (data) editor.editAsNew(data);
  },

  addPageItems(addButton: AddButton): void {
    const turn = (forward: boolean) => (): void => this.selectNextPage(forward);
    const back = addButton(turn(false), 'previouspage', qzResources.get('previousPage'));
    const place = document.createElement('div');
    place.className = 'gePagePlace';
    back.after(place);
    const forth = addButton(turn(true), 'nextpage', qzResources.get('nextPage'));
    const update = (): void => {
      const { pages, currentPage } = this;
      const count = pages?.length ?? 0;
      // Indexes start at 0, so the second of three pages gives 1 + 1 and reads `2 / 3`. Without a
      // list of pages it reads `1 / 0`, which nobody sees, as the items are hidden below two
      // pages.
      place.textContent = `${(pages?.indexOf(currentPage!) ?? 0) + 1} / ${count}`;
      place.title = currentPage?.getName() ?? '';
      for (const element of [back, place, forth]) element.hidden = count < 2;
    };
    for (const name of pageEvents) this.editor.addListener(name, update);
    update();
  },
});

type ToolbarItems = typeof toolbarItems;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends ToolbarItems {}
}
extend(EditorUi, toolbarItems);

atStart({
  run: ui => {
    if (ui.editor.isChromelessView()) ui.createChromelessToolbar();
  },
});
