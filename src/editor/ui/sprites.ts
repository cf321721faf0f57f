import { drawEdge } from './edgePictures';
import { spriteIcons } from './spriteIcons';

const size = 24;
const line = { endArrow: 'none', startArrow: 'none' };
const broad = { shape: 'flexArrow', width: 5, startSize: 3, startWidth: 7, endSize: 3, endWidth: 7 };
const level = '2,12 22,12';

/** Routes and shapes of edges, which look as they do in diagrams: the style and the points. */
const edges: Record<string, [style: Record<string, unknown>, points: string]> = {
  straight: [line, '4,20 20,4'],
  orthogonal: [line, '4,21 4,13 14,13 14,4 21,4'],
  horizontalelbow: [line, '3,20 12,20 12,4 21,4'],
  verticalelbow: [line, '4,21 4,12 20,12 20,3'],
  horizontalisometric: [line, '3,20 12,15 12,9 21,4'],
  verticalisometric: [line, '4,21 4,16 20,8 20,3'],
  curved: [{ ...line, curved: '1' }, '3,19 13,19 11,5 21,5'],
  entity: [line, '2,19 7,19 17,5 22,5'],
  connection: [{ endArrow: 'classic', endSize: 6 }, level],
  linkedge: [{ ...line, shape: 'link', width: 5 }, level],
  arrow: [{ ...broad, endArrow: 'block' }, level],
  simplearrow: [{ ...broad, shape: 'arrow', width: 3, endArrow: 'block', fillColor: '#000000' }, level],
  startblocktrans: [{ ...broad, startArrow: 'block', endArrow: 'none' }, level],
  endblocktrans: [{ ...broad, endArrow: 'block' }, level],
  noarrow: [line, level],
};

type Picture = [name: string, svg: string];

/**
 * Thinner than the family's usual stroke, since a bar of many icons should stay quiet, and without what isn't seen:
 * browsers read these texts while the window starts.
 */
const lighten = (svg: string): string =>
  svg
    .replace(/<!--[\s\S]*?-->|<path stroke="none"[^>]*>|\sclass="[^"]*"/g, '')
    .replace(/\s+/g, ' ')
    .replace('stroke-width="2"', 'stroke-width="1.75"');

/** Defines classes "geSprite-…". Each holds its picture as a mask, which the style sheet paints in the colour of the text. */
function installSprites(pictures: Picture[]): void {
  const style = document.createElement('style');
  const rules = pictures.map(([name, svg]) => {
    const image = `url("data:image/svg+xml,${encodeURIComponent(svg)}")`;
    return `.geSprite.geSprite-${name}:empty::before{mask:${image} 0 0/100% no-repeat}`;
  });
  style.textContent = rules.join('\n');
  document.head.append(style);
}

export const installIcons = (icons: Record<string, string>): void =>
  installSprites(Object.entries(icons).map(([name, svg]) => [name, lighten(svg)]));

installIcons(spriteIcons);
installSprites(
  Object.entries(edges).map(([name, [style, points]]) => [name, drawEdge(size, size, style, points, 1.75)]),
);
