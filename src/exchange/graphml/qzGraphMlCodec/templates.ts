/*
 * Fills a template with the size and data of a node and stores the result as an SVG image in the
 * style. `handleTemplates` replaces the bindings first, using `bind` and the converters for those
 * that refer to data, and only then runs `showContents` over the lines, since the contents it
 * copies may come from bindings. The vertex must have its geometry by then. Malformed JSON in the
 * user tags throws.
 */
import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../../editor/graph';
import { type CellStyle, type DataRecord, findText } from '../dataRecords';
import { qzGraphMlConverters } from '../qzGraphMlConverters';
import { qzGraphMlCodec } from './qzGraphMlCodec';

/** " Converter=" and " Parameter=" have the same length. */
const ARGUMENT_START = 11;

/**
 * In `title, Converter=name, Parameter=x` the field is `title`, and the fixed offset cuts the
 * other two parts down to `name` and `x`. A field that the data lacks leaves the binding as it
 * was, and an unknown converter leaves the value unconverted.
 */
const bind = (binding: string, expression: string, tags: Record<string, unknown>): string => {
  const [field, converter, parameter] = expression.split(',');
  let value = Object.hasOwn(tags, field) ? tags[field] : undefined;
  if (!value) return binding;
  const name = converter?.slice(ARGUMENT_START) ?? '';
  if (Object.hasOwn(qzGraphMlConverters, name)) {
    value = qzGraphMlConverters[name](value, parameter?.slice(ARGUMENT_START));
  }
  // Escaping comes last because what a converter returns goes into the markup too.
  return qzUtils.htmlEntities(String(value));
};

/** Text elements name what they show in an attribute. */
const showContents = (line: string): string => {
  // Works within one line, so a text element spread over several lines stays unchanged.
  const start = line.indexOf('<text');
  const end = line.lastIndexOf('</text>');
  if (start < 0 || end < start) return line;
  // The last `data-content` counts: `<text data-content="Ada"></text>` gets `Ada` before its
  // closing tag. The content is already escaped as an attribute value, so it is copied as it is.
  const content = [...line.slice(start, end).matchAll(/data-content="([^"]*)"/g)].at(-1)?.[1] ?? '';
  return line.slice(0, end) + content + line.slice(end);
};

const templates = feature<qzGraphMlCodec>()({
  /** Draws a template with the data of a node, as a picture. */
  handleTemplates(template: string, userTags: DataRecord | undefined, vertex: qzCell, style: CellStyle): void {
    const { width, height } = vertex.geometry!;
    const size: Record<string, number> = { width, height };
    const json = findText(userTags, 'y:Json.#text');
    const tags = json === undefined ? undefined : JSON.parse(json);
    // An unknown name in a template binding gives an empty string, while a data binding without
    // data stays in the text.
    const text = template
      .replace(/\{TemplateBinding\s([^}]*)\}/g, (_binding, name: string) =>
        Object.hasOwn(size, name.trim()) ? String(size[name.trim()]) : '',
      )
      .replace(/\{Binding\s([^}]*)\}/g, (binding, expression: string) =>
        tags && typeof tags === 'object' ? bind(binding, expression.trimStart(), tags) : binding,
      );
    const svg =
      `<svg xmlns="${qzConstants.NS_SVG}" xmlns:xlink="${qzConstants.NS_XLINK}" viewBox="0 0 ${width} ${height}">` +
      `<g>${text.split('\n').map(showContents).join('\n')}</g></svg>`;
    style['shape'] = 'image';
    // `btoa` throws on characters above 255, so the text is turned into its UTF-8 bytes first.
    const bytes = new TextEncoder().encode(svg);
    style['image'] = `data:image/svg+xml,${btoa(Graph.arrayBufferToString(bytes))}`;
  },
});

type Templates = typeof templates;
declare module './qzGraphMlCodec' {
  interface qzGraphMlCodec extends Templates {}
}
extend(qzGraphMlCodec, templates);
