import { readLength } from './lengths';
import { apply, getScale } from './matrix';
import { type Prepare, setStyles } from './Setting';

/** Images lie upright in a box of the page, which turns about its centre. */
export const prepareImage: Prepare = (element, { matrix, styles, viewport }) => {
  const image = element.cloneNode(true) as Element;
  element.replaceWith(image);
  const scale = getScale(matrix);
  const [x, y, width, height] = ['x', 'y', 'width', 'height'].map(name => readLength(element, name, viewport));
  const centre = apply(matrix, x + width / 2, y + height / 2);
  const size = { width: width * scale, height: height * scale };
  const place = { x: centre.x - size.width / 2, y: centre.y - size.height / 2, ...size };
  for (const [name, value] of Object.entries(place)) image.setAttribute(name, String(Number(value.toFixed(3))));
  const angle = (Math.atan2(matrix[1], matrix[0]) * 180) / Math.PI;
  const style = setStyles(image, styles, name => name === 'opacity');
  if (Math.abs(angle) > 0.01) style.setStyle('transform', `rotate(${Number(angle.toFixed(2))})`);
  return [image];
};
