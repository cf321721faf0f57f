/*
 * Builds the buttons of a viewer's toolbar from tokens. `createToolbarItem` looks a token up among
 * the built-in `items` first, then among the `toolbar-buttons` of the viewer's config, and returns
 * a list of elements, empty where there is nothing to show. Both ways lead to
 * `createToolbarButton`, which makes the element and its listeners. The `pageChanged` event keeps
 * the page number and the visibility of buttons current. For buttons from the config, the element
 * and its click listener are written back into the definition, and `disableButton` does nothing
 * until that has happened.
 */
import larger from '@tabler/icons/outline/arrows-maximize.svg?raw';
import previous from '@tabler/icons/outline/chevron-left.svg?raw';
import next from '@tabler/icons/outline/chevron-right.svg?raw';
import layers from '@tabler/icons/outline/stack-2.svg?raw';
import tags from '@tabler/icons/outline/tags.svg?raw';
import plus from '@tabler/icons/outline/zoom-in.svg?raw';
import minus from '@tabler/icons/outline/zoom-out.svg?raw';
import fit from '@tabler/icons/outline/zoom-reset.svg?raw';
import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import type { Graph } from '../../editor/graph';
import { iconUri } from '../../editor/pictures';
import { GraphViewer } from './GraphViewer';

/**
 * The zoom buttons use reciprocal factors, 1.25 and 1 / 1.25 = 0.8, whose product is 1.
 */
const ZOOM_STEP = 1.25;
const icon = (svg: string): string => iconUri(svg, 24, '#000000');
const icons = Object.fromEntries(
  Object.entries({ plus, minus, fit, larger, next, previous, layers, tags }).map(([name, svg]) => [name, icon(svg)]),
);

/**
 * Touches only the class and `aria-disabled`, no listeners, so the next page change can turn it
 * back, unlike `disableButton`.
 */
const setEnabled = (button: HTMLElement, enabled: boolean): void => {
  button.classList.toggle('qzViewerIdle', !enabled);
  button.ariaDisabled = String(!enabled);
};

/** Pages that have nothing to choose from do without the button. */
function showWhereUseful(viewer: GraphViewer, button: HTMLElement, isUseful: (graph: Graph) => boolean): HTMLElement[] {
  const update = (): void => {
    button.style.display = viewer.graph && isUseful(viewer.graph) ? 'inline-flex' : 'none';
  };
  viewer.addListener('pageChanged', update);
  // The event tells only of later changes, so the first state is set here.
  update();
  return [button];
}

/** What each item of the toolbar adds to it. */
const items: Record<string, (viewer: GraphViewer) => HTMLElement[]> = {
  pages(viewer) {
    if (viewer.diagrams.length < 2) return [];
    const turn = (step: number): void => viewer.selectPage(viewer.currentPage + step);
    const back = viewer.createToolbarButton(() => turn(-1), icons.previous, qzResources.get('previousPage'));
    const forth = viewer.createToolbarButton(() => turn(1), icons.next, qzResources.get('nextPage'));
    const place = document.createElement('div');
    place.className = 'qzViewerText';
    const update = (): void => {
      const { currentPage, diagrams } = viewer;
      // `currentPage` counts from 0: with three diagrams, page 0 reads "1 / 3" and leaves `back`
      // idle, while page 2 reads "3 / 3" and leaves `forth` idle.
      place.textContent = `${currentPage + 1} / ${diagrams.length}`;
      place.title = String(viewer.getPageVariable('page'));
      setEnabled(back, currentPage > 0);
      setEnabled(forth, currentPage < diagrams.length - 1);
    };
    viewer.addListener('pageChanged', update);
    update();
    return [back, place, forth];
  },

  zoom: viewer => [
    viewer.createToolbarButton(() => viewer.zoomBy(1 / ZOOM_STEP), icons.minus, qzResources.get('zoomOut')),
    viewer.createToolbarButton(() => viewer.zoomBy(ZOOM_STEP), icons.plus, qzResources.get('zoomIn')),
    viewer.createToolbarButton(() => viewer.resetPlace(), icons.fit, qzResources.get('showWhole')),
  ],

  layers(viewer) {
    const button = viewer.createToolbarButton(
      () => viewer.toggleLayersMenu(button),
      icons.layers,
      qzResources.get('layers'),
    );
    // A single child of the root leaves nothing to choose between, so it takes at least two.
    return showWhereUseful(viewer, button, ({ model }) => model.getChildCount(model.getRoot()) > 1);
  },

  tags(viewer) {
    const button = viewer.createToolbarButton(() => viewer.toggleTagsMenu(button), icons.tags, qzResources.get('tags'));
    return showWhereUseful(viewer, button, graph => graph.getAllTags().length > 0);
  },

  lightbox: viewer => [
    viewer.createToolbarButton(() => viewer.openLightbox(), icons.larger, qzResources.get('fullscreen')),
  ],
};

const toolbarButtons = feature<GraphViewer>()({
  createToolbarButton(
    fn: (event: Event) => void,
    imgSrc: string,
    tip?: string | null,
    enabled: boolean = true,
  ): HTMLElement {
    const button = document.createElement('div');
    button.className = 'qzViewerButton';
    button.style.cssText = 'display:inline-flex;align-items:center;padding:6px;border-right:1px solid #d0d0d0';
    button.role = 'button';
    button.tabIndex = 0;
    if (tip) {
      button.title = tip;
      button.ariaLabel = tip;
    }
    button.addEventListener('click', fn);
    // A div gets no clicks from the keyboard by itself. `preventDefault` keeps Space from
    // scrolling the page, and going through `click()` means that removing the click listener
    // silences the keys as well.
    button.addEventListener('keydown', event => {
      if (event.key !== 'Enter' && event.key !== ' ') return;
      event.preventDefault();
      button.click();
    });
    const image = document.createElement('img');
    image.alt = '';
    image.src = imgSrc;
    image.className = 'geAdaptiveAsset';
    image.style.cssText = 'width:18px;border:0';
    button.append(image);
    if (enabled) {
      button.addEventListener('mouseenter', () => {
        button.style.backgroundColor = '#ddd';
      });
      button.addEventListener('mouseleave', () => {
        button.style.backgroundColor = '#eee';
      });
      qzUtils.setOpacity(image, 60);
      button.style.cursor = 'pointer';
    } else {
      qzUtils.setOpacity(button, 30);
    }
    return button;
  },

  createToolbarItem(token: string): HTMLElement[] {
    // Built-in items win over a button of the same name in the config. `Object.hasOwn` keeps a
    // token such as "toString" from finding an inherited member.
    if (Object.hasOwn(items, token)) return items[token](this);
    const definitions = this.graphConfig['toolbar-buttons'] ?? {};
    const definition = Object.hasOwn(definitions, token) ? definitions[token] : null;
    if (!definition) return [];
    const { handler, url, enabled } = definition;
    const run = (event: Event): void => {
      if (handler) handler(event);
      else if (url) this.graph?.openLink(url);
    };
    const button = this.createToolbarButton(run, definition.image ?? '', definition.title, enabled);
    // `disableButton` can remove the listener only with the very function that was added, so `run`
    // takes the place of `handler`. When the toolbar is filled again, the new `run` calls the
    // earlier one, which still holds the page's own handler or address.
    Object.assign(definition, { elem: button, handler: run });
    return [button];
  },

  /** For the page around the viewer: greys out a button that it has added. */
  disableButton(token: string, tooltip?: string | null): void {
    const definitions = this.graphConfig['toolbar-buttons'] ?? {};
    const definition = Object.hasOwn(definitions, token) ? definitions[token] : null;
    if (!definition?.elem) return;
    const { elem, handler } = definition;
    qzUtils.setOpacity(elem, 30);
    if (handler) elem.removeEventListener('click', handler);
    // Listeners run in the order they were added, so this one follows the `#ddd` from
    // `createToolbarButton` and the colour stays `#eee` under the pointer.
    elem.addEventListener('mouseenter', () => {
      elem.style.backgroundColor = '#eee';
    });
    if (tooltip) elem.title = tooltip;
  },

  openLightbox(): void {
    try {
      this.showLightbox();
    } catch (error) {
      alert((error as Error).message);
    }
  },
});

type ToolbarButtons = typeof toolbarButtons;
declare module './GraphViewer' {
  interface GraphViewer extends ToolbarButtons {}
}
extend(GraphViewer, toolbarButtons);
