import type { StyleMap } from '../types';
import { qzConstants } from '../util/qzConstants';
import { qzUtils } from '../util/qzUtils';
import { rememberForTexts } from '../util/rememberForTexts';
import { qzPerimeter } from './qzPerimeter';

/** The names under which the defaults stand among the named styles, so that replacing these replaces them too. */
const DEFAULT_VERTEX = 'defaultVertex';
const DEFAULT_EDGE = 'defaultEdge';

/** A key with its value, or the name of a named style when there is no value. */
type Token = [key: string, value?: string | number];

const parse = rememberForTexts((style: string): Token[] => {
  const tokens: Token[] = [];
  for (const token of style.split(';')) {
    const equals = token.indexOf('=');
    if (equals < 0) {
      if (token !== '') tokens.push([token]);
      continue;
    }
    const value = token.slice(equals + 1);
    tokens.push([token.slice(0, equals), qzUtils.isNumeric(value) ? Number.parseFloat(value) : value]);
  }
  return tokens;
});

/** Turns the style strings of cells into style maps, over default styles and named styles. */
export class qzStylesheet {
  /** The named styles. */
  styles: Record<string, StyleMap> = {};

  constructor() {
    this.putDefaultVertexStyle(this.createDefaultVertexStyle());
    this.putDefaultEdgeStyle(this.createDefaultEdgeStyle());
  }

  createDefaultVertexStyle(): StyleMap {
    return {
      [qzConstants.STYLE_SHAPE]: qzConstants.SHAPE_RECTANGLE,
      [qzConstants.STYLE_PERIMETER]: qzPerimeter.RectanglePerimeter,
      [qzConstants.STYLE_VERTICAL_ALIGN]: qzConstants.ALIGN_MIDDLE,
      [qzConstants.STYLE_ALIGN]: qzConstants.ALIGN_CENTER,
      [qzConstants.STYLE_FILLCOLOR]: '#C3D9FF',
      [qzConstants.STYLE_STROKECOLOR]: '#6482B9',
      [qzConstants.STYLE_FONTCOLOR]: '#774400',
    };
  }

  createDefaultEdgeStyle(): StyleMap {
    return {
      [qzConstants.STYLE_SHAPE]: qzConstants.SHAPE_CONNECTOR,
      [qzConstants.STYLE_ENDARROW]: qzConstants.ARROW_CLASSIC,
      [qzConstants.STYLE_VERTICAL_ALIGN]: qzConstants.ALIGN_MIDDLE,
      [qzConstants.STYLE_ALIGN]: qzConstants.ALIGN_CENTER,
      [qzConstants.STYLE_STROKECOLOR]: '#6482B9',
      [qzConstants.STYLE_FONTCOLOR]: '#446299',
    };
  }

  /** The default itself, for reading: copy it to change it. */
  getDefaultVertexStyle(): StyleMap {
    return this.styles[DEFAULT_VERTEX];
  }

  putDefaultVertexStyle(style: StyleMap): void {
    this.putCellStyle(DEFAULT_VERTEX, style);
  }

  /** The default itself, for reading: copy it to change it. */
  getDefaultEdgeStyle(): StyleMap {
    return this.styles[DEFAULT_EDGE];
  }

  putDefaultEdgeStyle(style: StyleMap): void {
    this.putCellStyle(DEFAULT_EDGE, style);
  }

  putCellStyle(name: string, style: StyleMap): void {
    this.styles[name] = style;
  }

  /**
   * Resolves a style string, such as "ellipse;html=1;fillColor=none;", over a default style; one that begins with ";"
   * drops the default. "none" removes a key unless `resolve` is off. Without a string the result is the default
   * itself, else a new map.
   */
  getCellStyle<T extends StyleMap | null | undefined>(
    name: string | null | undefined,
    defaultStyle: T,
    resolve = true,
  ): StyleMap | T {
    if (name == null || name === '') return defaultStyle;

    const style: StyleMap = name.startsWith(';') ? {} : { ...defaultStyle };
    for (const [key, value] of parse(name)) {
      if (value === undefined) {
        if (Object.hasOwn(this.styles, key)) Object.assign(style, this.styles[key]);
      } else if (value === qzConstants.NONE && resolve) {
        delete style[key];
      } else {
        style[key] = value;
      }
    }
    return style;
  }
  /** A single value of what `getCellStyle` gives without `resolve`, for whoever asks thousands of cells for it. */
  getValue(name: string | null | undefined, defaultStyle: StyleMap | null, key: string): unknown {
    const tokens = name ? parse(name) : [];
    for (let i = tokens.length - 1; i >= 0; i--) {
      const [token, value] = tokens[i];
      if (value !== undefined) {
        if (token === key) return value;
      } else if (Object.hasOwn(this.styles, token) && Object.hasOwn(this.styles[token], key)) {
        return this.styles[token][key];
      }
    }
    return name?.startsWith(';') ? undefined : defaultStyle?.[key];
  }
}
