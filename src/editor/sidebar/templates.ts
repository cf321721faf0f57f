/*
 * Turns a style with a size, compressed diagram data or finished cells into sidebar items, all of
 * which `createItem` makes in the end. The entry methods wrap this work in a function for
 * `addTitledEntry` or `addEntry`, so no cells are built before that function is called. Vertices
 * pass through `createVertexTemplateFromCells` and edges through `createEdgeTemplateFromCells`,
 * which bring the arguments into the order of `createItem`. The tag methods collect search words
 * from stencil names and from the `shapetags` table.
 */
import { extend, feature } from '../../core/compose';
import { qzCodec } from '../../core/io/qzCodec';
import { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzPoint } from '../../core/util/qzPoint';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../graph';
import { explainError } from '../ui/explainError';
import type { Tags } from './paletteTypes';
import { type EntryFunction, Sidebar } from './Sidebar';

type Maybe<T> = T | null | undefined;

/**
 * Items from the description of a shape. `create…Template` makes the item at once; `create…Entry` registers it for the
 * search and returns the function that makes it.
 */
const templates = feature<Sidebar>()({
  createVertexTemplateEntry(
    style: string,
    width: number,
    height: number,
    value?: Maybe<string>,
    title?: Maybe<string>,
    showLabel?: Maybe<boolean>,
    showTitle?: Maybe<boolean>,
    tags?: Maybe<string>,
  ): EntryFunction {
    // The title joins the search words only where there are tags: "network" with the title
    // "Router" gives "network Router", while null tags stay null.
    const words = tags != null && title != null ? `${tags} ${title}` : tags;
    return this.addTitledEntry(title, words, () =>
      this.createVertexTemplate(style, width, height, value, title, showLabel, showTitle),
    );
  },

  createVertexTemplate(
    style: string,
    width: number,
    height: number,
    value?: Maybe<string>,
    title?: Maybe<string>,
    showLabel?: Maybe<boolean>,
    showTitle?: Maybe<boolean>,
    allowCellsInserted?: Maybe<boolean>,
    showTooltip?: Maybe<boolean>,
    clickFn?: Maybe<(event: Event) => void>,
    thumbWidth?: Maybe<number>,
    thumbHeight?: Maybe<number>,
    icon?: Maybe<string>,
    startEditing?: Maybe<boolean>,
  ): HTMLElement {
    // The cell lies at the origin; `width` and `height` are its own size and are passed on again
    // as the size of the item.
    const cell = new qzCell(value ?? '', new qzGeometry(0, 0, width, height), style);
    cell.vertex = true;
    return this.createVertexTemplateFromCells(
      [cell],
      width,
      height,
      title,
      showLabel,
      showTitle,
      allowCellsInserted,
      showTooltip,
      clickFn,
      thumbWidth,
      thumbHeight,
      icon,
      startEditing,
    );
  },

  /** From a diagram in the form of `Graph.compress`; only its first layer counts. */
  createVertexTemplateFromData(
    data: string,
    width: number,
    height: number,
    title?: Maybe<string>,
    showLabel?: Maybe<boolean>,
    showTitle?: Maybe<boolean>,
    allowCellsInserted?: Maybe<boolean>,
    showTooltip?: Maybe<boolean>,
  ): HTMLElement {
    // Stays null if anything below fails; the item is then still created, with the error as its
    // title.
    let cells: qzCell[] | null = null;
    let shownTitle = title;
    try {
      const xml = qzUtils.parseXml(Graph.decompress(data));
      // The browser's XML parser doesn't throw on malformed input but returns a document with this
      // element, so the failure is turned into an exception here.
      const error = xml.querySelector('parsererror');
      if (error) throw new Error(error.textContent ?? '');
      const model = new qzGraphModel();
      new qzCodec(xml).decode(xml.documentElement, model);
      // The children of the root are the layers, and the shapes are the children of a layer.
      const layer = model.getChildAt(model.root, 0);
      // The item gets clones, not the cells that belong to the temporary model. An empty layer
      // gives an empty list, which is not treated as an error.
      cells = this.graph.cloneCells(model.getChildren(layer) ?? []);
    } catch (error) {
      shownTitle = `${qzResources.get('error')}: ${explainError(error)}`;
    }
    return this.createVertexTemplateFromCells(
      cells,
      width,
      height,
      shownTitle,
      showLabel,
      showTitle,
      allowCellsInserted,
      showTooltip,
    );
  },

  // Takes cells that are already built. `width` and `height` describe all of them together, so
  // with several cells the caller has to work out the common size.
  createVertexTemplateFromCells(
    cells: Maybe<qzCell[]>,
    width: number,
    height: number,
    title?: Maybe<string>,
    showLabel?: Maybe<boolean>,
    showTitle?: Maybe<boolean>,
    allowCellsInserted?: Maybe<boolean>,
    showTooltip?: Maybe<boolean>,
    clickFn?: Maybe<(event: Event) => void>,
    thumbWidth?: Maybe<number>,
    thumbHeight?: Maybe<number>,
    icon?: Maybe<string>,
    startEditing?: Maybe<boolean>,
    sourceCell?: Maybe<qzCell>,
  ): HTMLElement {
    // Mind the order: `createItem` expects the title and both flags before the size. Several
    // neighbours have the same type, so the compiler wouldn't notice all mix-ups.
    return this.createItem(
      cells,
      title,
      showLabel,
      showTitle,
      width,
      height,
      allowCellsInserted,
      showTooltip,
      clickFn,
      thumbWidth,
      thumbHeight,
      icon,
      startEditing,
      sourceCell,
    );
  },

  // Unlike the entry for vertices, this one passes `tags` on without adding the title to them.
  createEdgeTemplateEntry(
    style: string,
    width: number,
    height: number,
    value?: Maybe<string>,
    title?: Maybe<string>,
    showLabel?: Maybe<boolean>,
    tags?: Maybe<string>,
    allowCellsInserted?: Maybe<boolean>,
    showTooltip?: Maybe<boolean>,
  ): EntryFunction {
    return this.addTitledEntry(title, tags, () =>
      this.createEdgeTemplate(style, width, height, value, title, showLabel, allowCellsInserted, showTooltip),
    );
  },

  /** From the lower left to the upper right corner. */
  createEdgeTemplate(
    style: string,
    width: number,
    height: number,
    value?: Maybe<string>,
    title?: Maybe<string>,
    showLabel?: Maybe<boolean>,
    allowCellsInserted?: Maybe<boolean>,
    showTooltip?: Maybe<boolean>,
  ): HTMLElement {
    // The y axis points down, so the lower left corner is (0, height). With 50 by 40, the edge
    // runs from (0, 40) to (50, 0). Both ends are fixed points, since the edge has no source or
    // target cell.
    const geometry = new qzGeometry(0, 0, width, height);
    geometry.setTerminalPoint(new qzPoint(0, height), true);
    geometry.setTerminalPoint(new qzPoint(width, 0), false);
    geometry.relative = true;
    const cell = new qzCell(value ?? '', geometry, style);
    cell.edge = true;
    return this.createEdgeTemplateFromCells([cell], width, height, title, showLabel, allowCellsInserted, showTooltip);
  },

  // `showTitle` comes after `showTooltip` here, not after `showLabel` as it does for vertices, so
  // argument lists can't be copied from one to the other.
  createEdgeTemplateFromCells(
    cells: Maybe<qzCell[]>,
    width: number,
    height: number,
    title?: Maybe<string>,
    showLabel?: Maybe<boolean>,
    allowCellsInserted?: Maybe<boolean>,
    showTooltip?: Maybe<boolean>,
    showTitle?: Maybe<boolean>,
    clickFn?: Maybe<(event: Event) => void>,
    thumbWidth?: Maybe<number>,
    thumbHeight?: Maybe<number>,
    icon?: Maybe<string>,
  ): HTMLElement {
    // A missing `showTitle` counts as true; `createEdgeTemplate` relies on this, as it doesn't
    // pass one.
    return this.createItem(
      cells,
      title,
      showLabel,
      showTitle ?? true,
      width,
      height,
      allowCellsInserted,
      showTooltip,
      clickFn,
      thumbWidth,
      thumbHeight,
      icon,
    );
  },

  /** An entry for cells in the form of `Graph.compress`. */
  addDataEntry(tags: string, width: number, height: number, title: string, data: string): EntryFunction {
    // The data is decompressed each time the function runs, not when the entry is added. The title
    // goes to the item alone; words for the search must be in `tags`.
    return this.addEntry(tags, () => this.createVertexTemplateFromData(data, width, height, title));
  },

  /** The words by which a stencil is found: what its package and name say, and what others know of it. */
  getTagsForStencil(packageName: string, stencilName: string, moreTags?: Maybe<string>): string[] {
    // The first part of the package is dropped. Package "base.network_parts" with the stencil
    // "Big_Router" gives "network parts" and "Big Router".
    const [, ...parts] = [...packageName.split('.'), stencilName];
    const tags = parts.map(part => part.replaceAll('_', ' '));
    if (moreTags) tags.push(moreTags);
    const library = packageName.toLowerCase();
    // Looks up words for the whole package, then for the single stencil, both in lower case:
    // "base.network_parts" and "base.network_parts.big_router". If both exist, both are added.
    for (const key of [library, `${library}.${stencilName.toLowerCase()}`]) {
      if (this.shapetags && Object.hasOwn(this.shapetags, key)) tags.push(this.shapetags[key]);
    }
    return tags;
  },

  // Text is used as it stands; anything else is a list of arguments for `getTagsForStencil`.
  getTags(tags: Tags): string {
    return typeof tags === 'string' ? tags : this.getTagsForStencil(...tags).join(' ');
  },
});

type Templates = typeof templates;
/**
 * Merges the method types into the Sidebar for the compiler alone; `extend` below hands over the
 * methods at run time.
 */
declare module './Sidebar' {
  interface Sidebar extends Templates {}
}
extend(Sidebar, templates);
