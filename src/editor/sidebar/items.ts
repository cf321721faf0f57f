/*
 * Builds the sidebar's clickable and draggable elements from cells and mixes the methods for that
 * into Sidebar. The cells passed in are drawn as the picture, while clones of them go to the drop
 * handler, the drag source, the click handler and the tooltip. The drop handler and preview come
 * first because the drag source is made from them, and the click handler in turn needs that
 * source.
 */
import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { qzClient } from '../../core/util/qzClient';
import { qzEvent } from '../../core/util/qzEvent';
import { qzRectangle } from '../../core/util/qzRectangle';
import { Editor } from '../ui/Editor';
import { Sidebar } from './Sidebar';
import { getShownTitle } from './shownTitles';
import { noteTypeset } from './typesetItems';

type Maybe<T> = T | null | undefined;

const items = feature<Sidebar>()({
  /** The element that users drag or click to insert the cells. */
  createItem(
    cells: Maybe<qzCell[]>,
    title?: Maybe<string>,
    showLabel?: Maybe<boolean>,
    showTitle?: Maybe<boolean>,
    width = 0,
    height = 0,
    allowCellsInserted?: Maybe<boolean>,
    showTooltip?: Maybe<boolean>,
    clickFn?: Maybe<(event: Event) => void>,
    thumbWidth?: Maybe<number>,
    thumbHeight?: Maybe<number>,
    icon?: Maybe<string>,
    startEditing?: Maybe<boolean>,
    sourceCell?: Maybe<qzCell>,
  ): HTMLElement {
    const item = document.createElement('a');
    // While a recorder is set, it receives the cells and the caller gets a bare element, without
    // picture or listeners.
    if (this.itemRecorder) {
      this.itemRecorder(cells ?? []);
      return item;
    }
    const shownTitle = title == null ? null : getShownTitle(title, this.currentSearchEntryLibrary);
    const pictureWidth = thumbWidth ?? this.thumbWidth;
    const pictureHeight = thumbHeight ?? this.thumbHeight;
    item.className = 'geItem';
    item.role = 'button';
    item.tabIndex = 0;
    Object.assign(item.style, {
      overflow: 'hidden',
      width: `${pictureWidth + 2 * this.thumbBorder}px`,
      height: `${pictureHeight + 2 * this.thumbBorder}px`,
      padding: `${this.thumbPadding}px`,
    });
    item.addEventListener('click', event => qzEvent.consume(event));

    // Without cells there is nothing to insert: the element shows a broken image and returns
    // before any drag, drop or tooltip is set up.
    if (!cells?.length) {
      this.setItemIcon(item, Editor.svgBrokenImage.src);
      item.title = shownTitle ?? '';
      return item;
    }

    // The picture shows the initial styles; what is inserted follows the user's
    const copies = this.graph.cloneCells(cells);
    // Restyles the cells that are drawn. The clones have to be taken before this, or they would
    // carry the initial styles into the diagram.
    this.graph.pasteCellStyles(
      this.graph.includeDescendants(cells),
      this.initialDefaultVertexStyle,
      this.initialDefaultEdgeStyle,
    );
    if (icon) this.setItemIcon(item, icon);
    else {
      const size = { width: pictureWidth, height: pictureHeight };
      this.drawThumb(cells, item, { ...size, title: shownTitle, showLabel, showTitle });
    }
    item.setAttribute('aria-label', shownTitle ?? '');

    if (this.currentSearchEntryLibrary?.isTypeset) noteTypeset(copies);
    const bounds = new qzRectangle(0, 0, width, height);
    // Several cells count as a vertex even if the first one is an edge. A lone edge does not, so
    // its click handler gets no wish to start editing and its drag source keeps its own guide
    // setting.
    const isVertex = cells.length > 1 || cells[0].vertex;
    const editing = isVertex ? startEditing : null;
    const drop = this.createDropHandler(copies, isVertex, allowCellsInserted, bounds, startEditing, sourceCell);
    const preview = this.createDragPreview(width, height);
    const source = this.createDragSource(item, drop, preview, copies, bounds, startEditing);
    this.addClickHandler(item, source, copies, clickFn, editing);
    if (isVertex) source.isGuidesEnabled = () => this.editorUi.editor.graph.graphHandler.guidesEnabled;

    if (!qzClient.IS_IOS && (showTooltip ?? true)) {
      // A label that says the name already isn't repeated
      const isLabel = showLabel !== false && String(copies[0].value).replaceAll(/\s+/g, ' ') === shownTitle;
      // A label broken over two lines, such as "Data" and "Store", still equals the title "Data
      // Store", since runs of white space become one space before the comparison.
      const tooltipTitle = isLabel ? null : shownTitle;
      item.addEventListener('pointermove', event => {
        // Who drags something out of the diagram isn't looking for shapes
        if (event.buttons !== 0 || !qzEvent.isMouseEvent(event)) return;
        this.showTooltip(item, copies, width, height, tooltipTitle, showLabel);
      });
      item.addEventListener('focus', () => {
        // Browsers match this for focus that comes by keyboard, and usually not for a press with
        // the mouse.
        if (item.matches(':focus-visible')) this.showTooltip(item, copies, width, height, tooltipTitle, showLabel);
      });
      item.addEventListener('blur', () => this.hideTooltip());
    }
    return item;
  },

  setItemIcon(item: HTMLElement, icon: string): void {
    item.style.background = `url("${icon}") center / 24px 24px no-repeat`;
  },
});

type Items = typeof items;
/**
 * Merges the types of the methods into the class, so that calls to them compile; extend adds the
 * methods themselves at run time.
 */
declare module './Sidebar' {
  interface Sidebar extends Items {}
}
extend(Sidebar, items);
