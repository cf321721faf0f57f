/*
 * Works out how a node looks, from either a graphics record or a style object. For the first kind
 * findNodeGraphics picks the record of the current state and addGraphicsStyle maps it; for the
 * second addNodeStyle does the mapping. Both fill a style map that the caller owns, and both leave
 * labels until last, because the first label writes its own alignment and colours into that same
 * map. Tables, classes, pictures and templates branch off to methods of their own.
 */
import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../../editor/graph';
import { Editor } from '../../../editor/ui/Editor';
import { toStyleAddress } from '../../../editor/ui/toStyleAddress';
import { type CellStyle, type DataRecord, findRecord, findText, isRecord, toNumber, toRecords } from '../dataRecords';
import { qzGraphMlConstants as names } from '../qzGraphMlConstants';
import { findStyleObject } from '../styleObjects';
import { graphicsNode, styledNode } from '../tables/nodeMappings';
import { qzGraphMlShapesMap } from '../tables/qzGraphMlShapesMap';
import { qzGraphMlCodec } from './qzGraphMlCodec';

/** The graphics record of a node. A closed group also has one for its open state. */
interface NodeGraphics {
  /**
   * The member name the record was found under, such as y:UMLClassNode, by which addGraphicsStyle
   * tells special nodes apart.
   */
  name: string;
  record: DataRecord;
  open?: DataRecord;
}

/**
 * Case and a shadow suffix don't matter: "abc.withShadow" is looked up as "abc". An unknown name
 * gives undefined, which styleMap2Str leaves out.
 */
const shapeOf = (name: string): string | undefined => {
  const key = name.toLowerCase().replace(/\.withshadow$/, '');
  return Object.hasOwn(qzGraphMlShapesMap.shapes, key) ? qzGraphMlShapesMap.shapes[key] : undefined;
};

/**
 * Document text is escaped before the break tags are added, so it can't bring in tags of its own.
 * A missing text gives an empty one.
 */
const toMarkup = (text: string | undefined): string =>
  qzUtils
    .htmlEntities(text ?? '', false, false)
    .trim()
    .replaceAll('\n', '<br>');

const nodeStyles = feature<qzGraphMlCodec>()({
  findNodeGraphics(data: DataRecord | undefined): NodeGraphics | undefined {
    // The first member that is a record decides the kind of the node; plain text members are
    // passed over.
    const entry = Object.entries(data ?? {}).find(([, value]) => isRecord(value));
    if (!entry) return undefined;
    const [name, record] = entry as [string, DataRecord];
    const realizers = findRecord(record, 'y:Realizers');
    if (!realizers) return { name, record };
    const states = Object.entries(realizers).flatMap(([kind, value]) =>
      toRecords(value).map(item => [kind, item] as const),
    );
    const index = toNumber(realizers['active']);
    // An index beyond the list falls back to the first state, and an empty list to the outer
    // record.
    const [kind, state] = states[index] ?? states[0] ?? [name, record];
    // Some closed groups show their content all the same.
    const isShown = findText(state, 'y:State.innerGraphDisplayEnabled') === 'true';
    const isClosed = findText(state, 'y:State.closed') === 'true' && !isShown && states.length > 1;
    // With two states and active 1, where the second is closed, the second is drawn and the first
    // is returned as the open one. importNode folds the vertex only if this is set.
    const open = isClosed ? states.find(([, item]) => item !== state)?.[1] : undefined;
    return { name: kind, record: state, open };
  },

  /** The style and the labels of a node with a graphics record. */
  addGraphicsStyle(vertex: qzCell, graphics: NodeGraphics, style: CellStyle, graph: Graph, isGroup: boolean): void {
    const { name, record } = graphics;
    // What the properties say replaces the defaults that come with a shape.
    style['shape'] = shapeOf(findText(record, 'configuration') ?? '');
    this.mapObject(record, graphicsNode, style);
    // Tables and classes return early, so their labels don't pass through addLabels here.
    if (findRecord(record, 'y:Table')) {
      this.addGraphicsTable(vertex, record, style, graph);
      return;
    }
    if (name === 'y:UMLClassNode') {
      this.addClass(vertex, record, style);
      return;
    }
    if (name === 'y:UMLNoteNode') style['shape'] = 'note;size=14';
    // A picture replaces the shape set so far, and a title bar of a group in turn replaces the
    // picture's shape.
    this.addPicture(record, style);
    // This has to run between mapping and labels: it reads the mapped fill and shape, and takes
    // the background away from the title before addLabels maps it.
    if (isGroup) this.handleCompoundShape(record, style);
    const labels = record[names.NODE_LABEL];
    if (labels) this.addLabels(vertex, labels, style, graph);
  },

  /** A group is a container. Where its title fills the upper edge, that becomes a bar. */
  handleCompoundShape(record: DataRecord, style: CellStyle): void {
    const title = toRecords(record[names.NODE_LABEL])[0];
    const isBar = findText(title, 'modelPosition') === 't' && findText(title, 'autoSizePolicy') === 'node_width';
    style['container'] = 1;
    // A group without a title ends here too, so the title exists in the lines below.
    if (!isBar) return;
    const isRounded = String(style['shape']).includes('rounded=1');
    style['shape'] = isRounded ? 'swimlane;rounded=1;arcSize=8;absoluteArcSize=1' : 'swimlane';
    // A title height of 22.4 gives a bar of 22, a missing one a bar of 24.
    style['startSize'] = Math.round(toNumber(title['height'], 24));
    // In a swimlane fillColor paints the bar and swimlaneFillColor the body. The group's fill must
    // move to the body before the title's background takes its place.
    style['swimlaneFillColor'] = style['fillColor'];
    // Semicolons separate style entries, so they are removed from this text, which goes into the
    // style without a conversion.
    style['fillColor'] = findText(title, 'backgroundColor')?.replaceAll(';', '') ?? style['fillColor'];
    // The bar shows this colour now; left in the record, it would be mapped into the style again
    // with the label.
    title['backgroundColor'] = undefined;
  },

  addPicture(record: DataRecord, style: CellStyle): void {
    const svg = findText(record, 'y:SVGModel.y:SVGContent.y:Resource.#text');
    const picture = findText(record, 'y:Image.y:Resource.#text');
    const link = findText(record, 'y:Image.href');
    let address: string | undefined;
    // Embedded SVG goes before an embedded bitmap, and that before a link. Links that are neither
    // web addresses nor image data leave the node's shape as it was.
    if (svg) address = Editor.createSvgDataUri(svg);
    else if (picture) address = `data:image/png,${picture.replace(/\s/g, '')}`;
    else if (link && /^(https?:|data:image\/)/i.test(link)) address = link;
    if (!address) return;
    this.setImage(style, address);
  },

  setImage(style: CellStyle, address: string): void {
    style['shape'] = 'image;imageAspect=0';
    style['image'] = toStyleAddress(address);
    // Together these two put the label below the picture instead of over it.
    style['verticalLabelPosition'] = 'bottom';
    style['verticalAlign'] = 'top';
  },

  /** A class with the compartments for its attributes and operations. */
  addClass(vertex: qzCell, record: DataRecord, style: CellStyle): void {
    const uml = findRecord(record, 'y:UML');
    const name = toRecords(record[names.NODE_LABEL])[0];
    const { stereotype, constraint } = uml ?? {};
    // Stereotype and constraint appear only if they are text that isn't empty, while the name
    // always gets its bold line. A stereotype "entity" gives «entity» above the name.
    const head = [
      typeof stereotype === 'string' && stereotype ? `«${toMarkup(stereotype)}»<br>` : '',
      `<b>${toMarkup(findText(name, '#text'))}</b>`,
      typeof constraint === 'string' && constraint ? `<br>{${toMarkup(constraint)}}` : '',
    ].join('');
    const parts = ['y:AttributeLabel', 'y:MethodLabel'].map(part => toMarkup(findText(uml, `${part}.#text`)));
    // Both compartments are written even when empty, so each class keeps its dividing lines.
    vertex.value =
      `<p style="margin:4px 0 0;text-align:center;">${head}</p>` +
      parts.map(part => `<hr size="1" style="border-style:solid;"><p style="margin:0 6px;">${part}</p>`).join('');
    Object.assign(style, { align: 'left', verticalAlign: 'top', overflow: 'fill' });
  },

  /** The style and the labels of a node with a style object. */
  addNodeStyle(vertex: qzCell, data: Map<string, DataRecord>, style: CellStyle, graph: Graph, isGroup: boolean): void {
    // Nodes without a style object need the defaults too, since mapObject doesn't run for them.
    Object.assign(style, styledNode.defaults);
    const found = findStyleObject(data.get(names.NODE_STYLE));
    const labels = data.get(names.NODE_LABELS);
    if (found) {
      const { name, record } = found;
      style['shape'] = shapeOf(name);
      this.mapObject(record, styledNode, style);
      // Only text with a "<" can be a template; anything else is passed over, and an image address
      // is tried instead.
      const template = ['svgContent', 'SvgContent', 'svgContent.#text', 'SvgContent.#text', '#text']
        .map(path => findText(record, path))
        .find(text => text?.includes('<'));
      const image = findText(record, 'image') ?? findText(record, 'href') ?? findText(record, 'Image');
      if (template) this.handleTemplates(template, data.get(names.USER_TAGS), vertex, style);
      else if (image && /^(https?:|data:image\/)/i.test(image)) this.setImage(style, image);
      const table = findRecord(record, 'table.y:Table') ?? findRecord(record, 'Table.y:Table');
      if (table) this.addStyledTable(vertex, table, style);
    }
    // Set after the mapping, so group titles go to the top whatever the style object says. A
    // label's own place can still change that below.
    if (isGroup) Object.assign(style, { container: 1, verticalAlign: 'top' });
    if (labels) this.addLabels(vertex, labels, style, graph);
  },

  /** What a document without graphics calls a node. */
  getPlainLabel(data: Map<string, DataRecord>, id: string): string {
    // Blank texts are passed over, so a node with none of the three shows its id.
    const text = [names.LABEL, 'name', names.TEXT].map(name => findText(data.get(name), '#text')?.trim()).find(Boolean);
    return toMarkup(text ?? id);
  },
});

type NodeStyles = typeof nodeStyles;
declare module './qzGraphMlCodec' {
  interface qzGraphMlCodec extends NodeStyles {}
}
extend(qzGraphMlCodec, nodeStyles);
