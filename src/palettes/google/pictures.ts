/// <reference path="./productPictures.d.ts" />
import pictures from 'virtual:product-pictures';
import type { Size } from '../../editor/sidebar';

/** Labels may go on in a second line. */
export const toTitle = (label: string): string => label.replace('\n', ' ');

function getPicture(label: string) {
  const name = toTitle(label).toLowerCase();
  if (!Object.hasOwn(pictures, name)) throw new Error(`There is no picture for "${name}"`);
  return pictures[name];
}

/** The size in which the picture is as large as the square. */
export function fitSize(label: string, side: number): Size {
  const [, , width, height] = getPicture(label).box;
  const scale = side / Math.max(width, height);
  return [Math.round(width * scale), Math.round(height * scale)];
}

/**
 * The picture of a product as styles hold it. Its frame has the proportions of the cell, which stretches it over its
 * bounds; `below` is the height that stays free for what reaches into the cell there. The graph adds the mark for
 * base64, whose semicolon would end the property here.
 */
export function getImage(label: string, [cellWidth, cellHeight]: Size, below = 0): string {
  const { box, content } = getPicture(label);
  const [x, y, width, height] = box;
  const scale = Math.max(width / cellWidth, height / (cellHeight - below));
  const left = x - (cellWidth * scale - width) / 2;
  const top = y - ((cellHeight - below) * scale - height) / 2;
  const frame = [left, top, cellWidth * scale, cellHeight * scale].map(value => Number(value.toFixed(2))).join(' ');
  return `data:image/svg+xml,${btoa(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="${frame}">${content}</svg>`)}`;
}
