/*
 * Turns SVG text into a data URI via UTF-8 bytes.
 */
import { toBase64 } from './base64';

export const createSvgDataUri = (svg: string): string =>
  `data:image/svg+xml;base64,${toBase64(new TextEncoder().encode(svg))}`;
