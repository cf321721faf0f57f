/*
 * Reads one master from its list entry: the constructor keeps the cells of the page sheet and
 * follows the Rel child through the model to the part with the contents. A recursive walk over
 * that part fills a flat index of shapes by id, next to the list of top-level ones. Shapes of
 * pages look up their counterpart there and fall back on the first shape, so the model builds its
 * masters before its pages.
 */
import { qzVsdxUtils } from '../qzVsdxUtils';
import { Shape } from '../sheet/Shape';
import type { XmlElement } from '../xml/types';
import { qzVsdxConnect } from './qzVsdxConnect';
import type { qzVsdxModel } from './qzVsdxModel';

/** A shape offered for reuse; the shapes of pages inherit from it. */
export class qzVsdxMaster {
  readonly Id: string;
  masterShape: Shape | null = null;
  /** The shapes at any depth. */
  readonly childShapes = new Map<string, Shape>();
  readonly firstLevelShapes: Shape[] = [];
  readonly connects = new Map<number, qzVsdxConnect>();
  readonly pageSheet = new Map<string, XmlElement>();
  /**
   * Stays null when the part is missing or has no MasterContents; the model's getMaster then notes
   * a lost master.
   */
  contents: XmlElement | null = null;

  constructor(
    readonly master: XmlElement,
    model: qzVsdxModel,
  ) {
    this.Id = master.getAttribute('ID') ?? '';
    for (const child of qzVsdxUtils.getDirectChildElements(master)) {
      if (child.nodeName === 'Rel') this.readContents(child, model);
      else if (child.nodeName === 'PageSheet') this.readPageSheet(child);
    }
  }

  private readPageSheet(pageSheet: XmlElement): void {
    for (const cell of qzVsdxUtils.getDirectChildNamedElements(pageSheet, 'Cell')) {
      this.pageSheet.set(cell.getAttribute('N') ?? '', cell);
    }
  }

  private readContents(rel: XmlElement, model: qzVsdxModel): void {
    const part = model.getContents(rel, 'masters', 'master');
    this.contents = (part && qzVsdxUtils.getDirectChildNamedElements(part.document, 'MasterContents')[0]) ?? null;
    if (this.contents) this.processMasterShape(this.contents, model, false);
  }

  private processMasterShape(parent: XmlElement, model: qzVsdxModel, nested: boolean): void {
    for (const child of qzVsdxUtils.getDirectChildElements(parent)) {
      if (child.nodeName === 'Shapes') {
        for (const element of qzVsdxUtils.getDirectChildNamedElements(child, 'Shape')) {
          const shape = new Shape(element, model);
          // The walk sets this before it descends, so it is the first top-level shape and never a
          // member of a group.
          this.masterShape ??= shape;
          // Ids from every depth share this map, so a repeated id keeps the later shape.
          this.childShapes.set(element.getAttribute('ID') ?? '', shape);
          if (!nested) this.firstLevelShapes.push(shape);
          this.processMasterShape(element, model, true);
        }
      } else if (child.nodeName === 'Connects') {
        this.connects.clear();
        for (const element of qzVsdxUtils.getDirectChildNamedElements(child, 'Connect')) {
          const connect = new qzVsdxConnect(element);
          this.connects.set(connect.getFromSheet(), connect);
        }
      }
    }
  }

  getId(): string {
    return this.Id;
  }

  getMasterShape(): Shape | null {
    return this.masterShape;
  }

  getMasterElement(): XmlElement | null {
    return this.masterShape?.getShape() ?? null;
  }

  getSubShape(id: string): Shape | null {
    return this.childShapes.get(id) ?? null;
  }
}
