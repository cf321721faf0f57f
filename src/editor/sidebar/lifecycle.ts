/*
 * Builds the sidebar's palettes, builds them again on demand and takes everything down at the end.
 * A first build and a rebuild both run through `build`, which raises the `isBuilding` flag around
 * `init`; whatever is registered meanwhile counts as built and is dropped before the next rebuild,
 * while entries added at other times survive. A rebuild passes on the old palette elements, since
 * their display styles are the record of what was open or hidden. Listeners are kept in fields so
 * that `destroy` can remove the same functions that were added.
 */
import plus from '@tabler/icons/outline/plus.svg?raw';
import { extend, feature } from '../../core/compose';
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import { paletteFamilies } from './families';
import { letFingersPickUp } from './insertion/pickingUp';
import type { PaletteFamily } from './paletteTypes';
import { type PaletteMap, Sidebar } from './Sidebar';

/** The listeners on the document, by the field that keeps each. */
const documentEvents = [
  ['pointerUpHandler', 'pointerup'],
  ['pointerDownHandler', 'pointerdown'],
  ['pointerMoveHandler', 'pointermove'],
  ['pointerOutHandler', 'pointerout'],
] as const;

const lifecycle = feature<Sidebar>()({
  createWrapper(): HTMLElement {
    const wrapper = document.createElement('div');
    wrapper.className = 'geSidebarScroller';
    wrapper.style.bottom = `${this.moreShapesHeight}px`;
    letFingersPickUp(wrapper);
    return wrapper;
  },

  /** The large picture of an item goes away when the pointer leaves the items or something is pressed. */
  addListeners(): void {
    this.escapeListener = () => this.hideTooltip();
    this.editorUi.editor.graph.addListener(qzEvent.ESCAPE, this.escapeListener);
    const isOnItem = (event: Event): boolean => !!this.currentElt?.contains(event.target as Node);
    const isOnTooltip = (event: Event): boolean => !!this.tooltip?.contains(event.target as Node);
    // A press on the item itself hides the picture too; a press inside the picture doesn't.
    this.pointerDownHandler = event => {
      if (!isOnTooltip(event)) this.hideTooltip();
    };
    this.pointerMoveHandler = event => {
      if (!isOnItem(event) && !isOnTooltip(event)) this.hideTooltip();
    };
    // A null `relatedTarget` means that the pointer has left the page, after which no move would
    // tell.
    this.pointerOutHandler = event => {
      if ((event as PointerEvent).relatedTarget === null) this.hideTooltip();
    };
    // Fields without a handler are skipped, here and on removal.
    for (const [field, name] of documentEvents) {
      if (this[field]) document.addEventListener(name, this[field]);
    }
  },

  /** Opens the choice of libraries, at the bottom of the sidebar. */
  createMoreShapes(): HTMLElement {
    const footer = document.createElement('div');
    footer.className = 'geSidebarFooter';
    footer.style.height = `${this.moreShapesHeight}px`;
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'geBtn gePrimaryBtn';
    const sign = document.createElement('span');
    sign.className = 'geSidebarFooterIcon';
    sign.innerHTML = plus;
    button.append(sign, qzResources.get('moreShapes'));
    button.addEventListener('pointerdown', event => event.preventDefault());
    button.addEventListener('click', event => {
      this.editorUi.actions.get('shapes')?.funct();
      qzEvent.consume(event);
    });
    footer.append(button);
    return footer;
  },

  /** Builds all palettes. `_previous` are those of before a rebuild. */
  init(_previous?: PaletteMap): void {
    this.updateEntries();
    this.initPalettes();
  },

  initPalettes(): void {
    this.addSearchPalette(true);
    this.initFamilies(paletteFamilies);
  },

  initFamilies(families: readonly PaletteFamily[]): void {
    // The operations are called by their names, since plug-ins replace them.
    for (const { operation } of families) (this as any)[operation]();
  },

  /** Builds the palettes anew, in the current theme. Open ones stay open and hidden ones hidden. */
  refresh(): void {
    const { graph, wrapper, palettes } = this;
    // A deep copy, so that changes to the styles of this graph don't reach those of the editor.
    graph.stylesheet.styles = structuredClone(this.editorUi.editor.graph.getDefaultStylesheet().styles);
    const { scrollTop } = wrapper;
    this.hideTooltip();
    this.getEntryContainer().replaceChildren();
    this.palettes = Object.create(null) as PaletteMap;
    // `addPalette` may already be replaced on this instance. Its descriptor is kept to put that
    // replacement back afterwards; without one, deleting the wrapper uncovers the method of the
    // prototype again.
    const own = Object.getOwnPropertyDescriptor(this, 'addPalette');
    const { addPalette } = this;
    this.addPalette = (id, title, expanded, onInit) =>
      addPalette.call(this, id, title, this.wasPaletteExpanded(palettes, id, expanded), onInit);
    // Must precede the build: entries of the last build would otherwise be found next to their
    // successors.
    this.dropBuiltEntries();
    try {
      this.build(palettes);
    } finally {
      if (own) Object.defineProperty(this, 'addPalette', own);
      else delete (this as Partial<Sidebar>).addPalette;
    }
    // The emptied container has lost its scroll position, and the new content gets its layout
    // later.
    window.setTimeout(() => {
      wrapper.scrollTop = scrollTop;
    }, 0);
  },

  build(previous?: PaletteMap): void {
    this.container.classList.toggle('geSidebarTitles', this.sidebarTitles);
    this.isBuilding = true;
    // True during a first build, false during a rebuild, which has previous palettes.
    this.isOpening = !previous;
    try {
      this.init(previous);
    } finally {
      this.isBuilding = false;
      this.isOpening = false;
    }
    // Hidden palettes are hidden again after all exist; an id that is no longer built is passed
    // over by `showPalette`.
    for (const [id, [title]] of Object.entries(previous ?? {})) {
      if (title.style.display === 'none') this.showPalette(id, false);
    }
  },

  // The old content decides over the argument: a palette registered as expanded but closed by the
  // user stays closed. Without an id or a predecessor, `expanded` counts.
  wasPaletteExpanded(previous: PaletteMap, id: string | null, expanded: boolean): boolean {
    const content = id === null ? null : (previous[id]?.[1].firstElementChild as HTMLElement | null);
    return content ? content.style.display !== 'none' : expanded;
  },

  destroy(): void {
    this.hideTooltip();
    // Registrations still waiting would otherwise keep their closures and could run on a sidebar
    // without a graph.
    this.laterWork.clear();
    if (this.graph) {
      this.graph.container?.remove();
      this.graph.destroy();
      // With the graph set to null, a second call skips this part.
      (this as { graph: Sidebar['graph'] | null }).graph = null;
    }
    if (this.escapeListener) this.editorUi.editor.graph.removeListener(this.escapeListener);
    this.escapeListener = null;
    for (const [field, name] of documentEvents) {
      if (this[field]) document.removeEventListener(name, this[field]);
      this[field] = null;
    }
  },
});

type Lifecycle = typeof lifecycle;
declare module './Sidebar' {
  interface Sidebar extends Lifecycle {}
}
extend(Sidebar, lifecycle);
