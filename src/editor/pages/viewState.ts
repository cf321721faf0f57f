/*
 * Moves the way a page is shown between three forms: the live fields of the graph, a view state
 * object, and the attributes of the page's model element. A state is taken from the graph or read
 * from the attributes, put back on the graph when its page is shown, and written to attributes on
 * saving. Reader and writer must agree on the attribute names and on what a missing attribute
 * means. Web fonts travel along as a list, while their style elements stay in the head of the
 * document, found by font name. The methods become part of every graph through the extension at
 * the end.
 */
import { extend, feature } from '../../core/compose';
import { qzClient } from '../../core/util/qzClient';
import { qzEventObject } from '../../core/util/qzEventObject';
import type { qzRectangle } from '../../core/util/qzRectangle';
import { Graph } from '../graph';
import type { ExternalFont } from '../graph/Graph';
import { readPageFormat } from '../graph/pages/readPageFormat';
import type { ViewState } from './DiagramPage';

/** The address from which style sheets of web fonts come. */
const GOOGLE_FONTS = 'https://fonts.googleapis.com/css?family=';

/**
 * Undefined counts as off, so an option missing from the given object is written as "0".
 */
const flag = (value: unknown): string => (value ? '1' : '0');
/**
 * Makes a CSS string. Each special character becomes a backslash, its hexadecimal code and a
 * space, so a quote turns into \22 and a space. The space ends the code: without it, a quote
 * followed by "b" would be read as the single code 22b.
 */
const quoted = (text: string): string =>
  `"${text.replace(/[\\"\n\r<]/g, character => `\\${character.charCodeAt(0).toString(16)} `)}"`;

/** "|" and "^" separate fonts and their parts, so they are encoded inside addresses. */
const encodePart = (text: string): string => text.replaceAll('|', '%7C').replaceAll('^', '%5E');

/**
 * Two fonts A and B with the addresses u and v become "A^u|B^v", the form that readFonts splits
 * again.
 */
const writeFonts = (fonts: ExternalFont[]): string =>
  fonts.map(({ name, url }) => `${encodePart(name)}^${encodePart(url)}`).join('|');

/** Leaves out what lacks its name or its address: such a font could be neither loaded nor saved. */
function readFonts(text: string | null): ExternalFont[] {
  // An empty attribute is treated like a missing one. Splitting it would give one empty entry,
  // which would be logged as an error.
  return (
    (text || null)?.split('|').flatMap(entry => {
      // "A^u|B" yields the font A alone; B has no address, so it is logged and contributes an
      // empty list.
      const [name, url] = entry.split('^');
      if (name && url) return [{ name, url }];
      console.error(`ExtFonts format error: ${entry}`);
      return [];
    }) ?? []
  );
}

/**
 * Everything is optional, so that a view state, a graph or a bare object with one option can be
 * passed.
 */
interface DocumentOptions {
  backgroundImage?: any;
  mathEnabled?: boolean;
  shadowVisible?: boolean;
  extFonts?: ExternalFont[] | null;
}

const viewState = feature<Graph>()({
  /** How the page on view is shown, and its options. */
  getViewState(): ViewState {
    // The scroll position is stored relative to the diagram's origin, in scaled pixels: scrolled
    // to 500 with a translation of 100 at scale 2, it is 500 - 100 * 2 = 300. The translation is
    // cloned because the view goes on using its own point, whereas the lists of tags and fonts are
    // the graph's own arrays.
    const { view, container } = this;
    return {
      defaultParent: this.defaultParent,
      currentRoot: view.currentRoot,
      gridEnabled: this.gridEnabled,
      gridSize: this.gridSize,
      guidesEnabled: this.graphHandler?.guidesEnabled ?? true,
      foldingEnabled: this.foldingEnabled,
      shadowVisible: this.shadowVisible,
      scrollbars: this.scrollbars,
      pageVisible: this.pageVisible,
      background: this.background,
      backgroundImage: this.backgroundImage,
      pageScale: this.pageScale,
      pageFormat: this.pageFormat,
      tooltips: this.tooltipHandler?.isEnabled() ?? true,
      connect: this.connectionHandler?.isEnabled() ?? true,
      arrows: this.connectionArrowsEnabled,
      scale: view.scale,
      scrollLeft: container ? container.scrollLeft - view.translate.x * view.scale : 0,
      scrollTop: container ? container.scrollTop - view.translate.y * view.scale : 0,
      translate: view.translate.clone(),
      lastPasteXml: this.lastPasteXml,
      pasteCounter: this.pasteCounter,
      mathEnabled: this.mathEnabled,
      hiddenTags: this.hiddenTags,
      extFonts: this.extFonts,
    };
  },

  /** Options of a page that was never shown, from the attributes of its model element. */
  createViewState(node: Element): ViewState {
    // A missing attribute counts as on. Options with another default need their own test: grid and
    // page ask first whether the attribute exists, and shadow and math are on only for "1".
    const isOn = (name: string): boolean => node.getAttribute(name) !== '0';
    // Gives NaN for a missing or unreadable number. NaN > 0 is false, so such values get the
    // default below, just as zero and negative ones do.
    const numberOf = (name: string): number => Number.parseFloat(node.getAttribute(name) ?? '');
    const pageScale = numberOf('pageScale');
    const gridSize = numberOf('gridSize');
    const pageVisible = node.hasAttribute('page') ? isOn('page') : this.defaultPageVisible;
    return {
      gridEnabled: node.hasAttribute('grid') ? isOn('grid') : this.defaultGridEnabled,
      gridSize: gridSize > 0 ? gridSize : Graph.prototype.gridSize,
      guidesEnabled: isOn('guides'),
      foldingEnabled: isOn('fold'),
      shadowVisible: node.getAttribute('shadow') === '1',
      scrollbars: this.defaultScrollbars,
      pageVisible: !this.isLightboxView() && pageVisible,
      background: node.getAttribute('background') || null,
      backgroundImage: this.parseBackgroundImage(node.getAttribute('backgroundImage')),
      pageScale: pageScale > 0 ? pageScale : Graph.prototype.pageScale,
      pageFormat: readPageFormat(node) ?? this.getInitialPageFormat(),
      tooltips: isOn('tooltips'),
      connect: isOn('connect'),
      arrows: isOn('arrows'),
      mathEnabled: node.getAttribute('math') === '1',
      extFonts: readFonts(node.getAttribute('extFonts')),
      hiddenTags: [],
      selectionCells: null,
      defaultParent: null,
      scale: 1,
    };
  },

  /** The paper of pages that don't name one; later layers take it from the user's settings. */
  getInitialPageFormat(): qzRectangle {
    return this.defaultPageFormat ?? Graph.prototype.pageFormat;
  },

  /** Writes the options; `ignoreTransient` leaves out those that are the reader's own. */
  saveViewState(state: ViewState | null, node: Element, ignoreTransient = false, resolveReferences = false): void {
    const set = (name: string, value: unknown): void => node.setAttribute(name, String(value));
    // What is left out here is not removed from the node either. Read back without these
    // attributes, grid and page take the graph's defaults and the other switches count as on.
    if (!ignoreTransient) {
      set('grid', flag(state ? state.gridEnabled : this.defaultGridEnabled));
      set('page', flag(state ? state.pageVisible : this.defaultPageVisible));
      set('gridSize', state ? state.gridSize : Graph.prototype.gridSize);
      set('guides', flag(!state || state.guidesEnabled));
      set('tooltips', flag(!state || state.tooltips));
      set('connect', flag(!state || state.connect));
      set('arrows', flag(!state || state.arrows));
      set('fold', flag(!state || state.foldingEnabled));
    }
    set('pageScale', state?.pageScale ?? Graph.prototype.pageScale);
    // A state without a format writes no size, and only a missing state falls back to the initial
    // format.
    const format = state ? state.pageFormat : this.getInitialPageFormat();
    if (format) {
      set('pageWidth', format.width);
      set('pageHeight', format.height);
    }
    if (state?.background) set('background', state.background);
    // Without a state only the math default is passed on, so the shadow is written as "0", and
    // image and fonts are left out.
    this.saveDocumentOptions(state ?? { mathEnabled: this.defaultMathEnabled }, node, resolveReferences);
  },

  /** Options that only the application knows. `options` may be a view state or the graph itself. */
  saveDocumentOptions(options: DocumentOptions, node: Element, resolveReferences = false): void {
    const image = this.getBackgroundImageObject(options.backgroundImage ?? null, resolveReferences);
    if (image) node.setAttribute('backgroundImage', JSON.stringify(image));
    node.setAttribute('math', flag(options.mathEnabled));
    node.setAttribute('shadow', flag(options.shadowVisible));
    if (options.extFonts?.length) node.setAttribute('extFonts', writeFonts(options.extFonts));
  },

  /** Scrolls to where a page was, told from the diagram's origin, which now lies at the given place. */
  setScrollbarPositions({ scrollLeft, scrollTop }: Partial<ViewState>, dx: number, dy: number): void {
    // Reverses the subtraction in getViewState: a stored 300 with the origin now at 150 and scale
    // 2 scrolls to 150 * 2 + 300 = 600. The stored part is in scaled pixels, so the view must
    // already have the scale of the page.
    const { container, view } = this;
    if (!container) return;
    container.scrollLeft = dx * view.scale + (scrollLeft ?? 0);
    container.scrollTop = dy * view.scale + (scrollTop ?? 0);
  },

  /** Shows the graph with the options of a page; without any, with those of a new one. */
  setViewState(state: ViewState | null, removeOldExtFonts = false): void {
    // Fields not named here, such as scale or hidden tags, get their fallbacks where they are
    // applied below.
    const values: ViewState = state ?? {
      gridEnabled: this.defaultGridEnabled,
      gridSize: Graph.prototype.gridSize,
      guidesEnabled: true,
      foldingEnabled: true,
      pageVisible: this.defaultPageVisible,
      pageScale: Graph.prototype.pageScale,
      pageFormat: this.getInitialPageFormat(),
      tooltips: true,
      connect: true,
      arrows: true,
      mathEnabled: this.defaultMathEnabled,
    };
    this.lastPasteXml = values.lastPasteXml ?? null;
    this.pasteCounter = values.pasteCounter ?? 0;
    this.mathEnabled = values.mathEnabled;
    this.gridEnabled = values.gridEnabled;
    this.gridSize = values.gridSize;
    if (this.graphHandler) this.graphHandler.guidesEnabled = values.guidesEnabled;
    this.foldingEnabled = values.foldingEnabled;
    this.setShadowVisible(!!values.shadowVisible, false);
    // Copies of pages don't take it along.
    this.scrollbars = values.scrollbars ?? this.defaultScrollbars;
    this.pageVisible = !this.isViewer() && values.pageVisible;
    this.background = values.background ?? null;
    this.pageScale = values.pageScale;
    this.pageFormat = values.pageFormat ?? this.getInitialPageFormat();
    this.view.currentRoot = values.currentRoot ?? null;
    this.defaultParent = values.defaultParent ?? null;
    this.connectionArrowsEnabled = values.arrows;
    this.setTooltips(values.tooltips);
    this.setConnectable(values.connect);
    this.setBackgroundImage(values.backgroundImage ?? null);
    this.hiddenTags = values.hiddenTags ?? [];
    this.replaceExtFonts(values.extFonts ?? [], removeOldExtFonts);
    this.view.scale = values.scale ?? 1;
    // A state may name cells that have been deleted since it was taken. The model must therefore
    // hold the cells of the page before this method runs, or valid roots and layers would be
    // dropped too.
    if (this.view.currentRoot && !this.model.contains(this.view.currentRoot)) this.view.currentRoot = null;
    if (this.defaultParent && !this.model.contains(this.defaultParent)) {
      this.setDefaultParent(null);
      this.selectUnlockedLayer();
    }
    // The view takes over the point of the state itself. A state without one, as createViewState
    // makes it, leaves the current translation alone.
    if (values.translate) this.view.translate = values.translate;
    // Both follow the graph's field and not the state, so they stay off in a viewer as well.
    this.pageBreaksVisible = this.pageVisible;
    this.preferPageSize = this.pageVisible;
    this.fireEvent(new qzEventObject('viewStateChanged', 'state', state));
  },

  // Old elements must go before new ones are added, because addExtFont skips a name whose element
  // exists. Going from A and B to B and C with removal, B is taken out and loaded again; without
  // removal A stays and only C is loaded. The list is already set, so nothing needs remembering.
  replaceExtFonts(fonts: ExternalFont[], removeOld: boolean): void {
    const previous = this.extFonts ?? [];
    this.extFonts = fonts;
    if (removeOld) for (const { name } of previous) document.getElementById(`extFont_${name}`)?.remove();
    for (const { name, url } of fonts) this.addExtFont(name, url, true);
  },

  /** Loads a web font once, and remembers it in the document unless told not to. */
  addExtFont(fontName: string | null, fontUrl: string | null, dontRemember = false): void {
    if (!fontName || !fontUrl) return;
    // The name alone identifies a font: while its element exists, another address for the same
    // name loads nothing.
    const id = `extFont_${fontName}`;
    if (!document.getElementById(id)) {
      // Such an address delivers a style sheet with its own font rules. Any other is taken as the
      // font itself and needs a rule written around it.
      if (fontUrl.startsWith(GOOGLE_FONTS)) {
        qzClient.link('stylesheet', fontUrl, null, id);
      } else {
        const style = document.createElement('style');
        style.id = id;
        style.textContent = `@font-face { font-family: ${quoted(fontName)}; src: url(${quoted(fontUrl)}); }`;
        document.head.append(style);
      }
    }
    if (dontRemember) return;
    // The list may be the very array of the view state last shown, which then gains the font too.
    this.extFonts ??= [];
    if (!this.extFonts.some(({ name }) => name === fontName)) this.extFonts.push({ name: fontName, url: fontUrl });
  },
});

type ViewStates = typeof viewState;
declare module '../graph/Graph' {
  interface Graph extends ViewStates {}
}
// The interface above only informs the compiler; this call provides the methods at run time.
extend(Graph, viewState);
