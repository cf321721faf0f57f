import { readLength } from './lengths';
import { apply, type Matrix } from './matrix';
import { type Prepare, setStyles } from './Setting';

/** Other pictures, such as metafiles, have to be converted first. */
export const isBitmap = (image: Element): boolean =>
  /^data:image\/(png|jpe?g|gif)/.test(image.getAttribute('href') ?? image.getAttribute('xlink:href') ?? '');

/** How far sides may differ from a right angle by rounding, as a cosine. */
const tolerance = 0.001;

const round = (value: number, digits = 3): number => Number(value.toFixed(digits));

/** Whether a matrix leaves the corners of boxes right-angled. */
function keepsCorners([a, b, c, d]: Matrix): boolean {
  return Math.abs(a * c + b * d) <= tolerance * Math.hypot(a, b) * Math.hypot(c, d);
}

/** Pictures that aren't simply shown in a box are drawn as they are. */
const prepareArtwork: Prepare = (element, { matrix, styles }) => {
  const group = element.ownerDocument.createElementNS(element.namespaceURI, 'g');
  element.replaceWith(group);
  const image = element.cloneNode(true) as Element;
  image.removeAttribute('style');
  group.append(image);
  const style = setStyles(group, styles, name => /^(opacity|mask|filter)$/.test(name));
  style.setStyle('transform', `matrix(${matrix.join(' ')})`);
  return [group];
};

/** Images lie upright in a box of the page, which turns about its centre and may be mirrored. */
export const prepareImage: Prepare = (element, setting) => {
  const { matrix, styles, viewport } = setting;
  const isPlain = keepsCorners(matrix) && !styles.has('mask') && !styles.has('filter');
  if (!isPlain && isBitmap(element)) return prepareArtwork(element, setting);
  const image = element.cloneNode(true) as Element;
  element.replaceWith(image);
  const [a, b, c, d] = matrix;
  const [x, y, width, height] = ['x', 'y', 'width', 'height'].map(name => readLength(element, name, viewport));
  const [scaleX, scaleY] = [Math.hypot(a, b), Math.hypot(c, d)];
  const centre = apply(matrix, x + width / 2, y + height / 2);
  const size = { width: width * scaleX, height: height * scaleY };
  const place = { x: centre.x - size.width / 2, y: centre.y - size.height / 2, ...size };
  for (const [name, value] of Object.entries(place)) image.setAttribute(name, String(round(value)));
  if (Math.abs(scaleX - scaleY) > tolerance * scaleX) image.setAttribute('preserveAspectRatio', 'none');
  const isMirrored = a * d < b * c;
  const angle = round((Math.atan2(isMirrored ? -b : b, isMirrored ? -a : a) * 180) / Math.PI, 2);
  const steps = [...(angle ? [`rotate(${angle})`] : []), ...(isMirrored ? ['scale(-1 1)'] : [])];
  const style = setStyles(image, styles, name => name === 'opacity');
  if (steps.length) style.setStyle('transform', steps.join(' '));
  return [image];
};
