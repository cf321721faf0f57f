import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import type { StyleMap } from '../../../core/types';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { isLabelOutside } from './readableColors';

type Size = Pick<qzGeometry, 'width' | 'height'>;

/** Racks and their devices, which say by their height how many units they have. */
const isOfRacks = ({ shape }: StyleMap): boolean => String(shape).startsWith('qzgraph.rack.');

/** Icons and pictures, whose name stands beside them. Other shapes only have it there if somebody has put it there. */
export const isIcon = (style: StyleMap): boolean =>
  isLabelOutside(style) && (style['aspect'] === 'fixed' || /^(image$|umlActor$|qzgraph\.)/.test(style['shape'] ?? ''));

/** As much of the page in other proportions. */
function reshape({ width, height }: Size, model: Size): Size {
  const factor = Math.sqrt((width * height) / (model.width * model.height));
  return { width: Math.round(model.width * factor), height: Math.round(model.height * factor) };
}

const haveSameProportions = (one: Size, other: Size): boolean =>
  Math.abs((one.width * other.height) / (one.height * other.width) - 1) < 0.02;

/**
 * Where a cell lies once it has the look of another one, whose geometry is `model`: icons keep their proportions, and
 * what holds its text instead of an icon has room for it. Null where the cell keeps its size, as containers do.
 */
export function findReplacedBounds(
  { geometry, children }: qzCell,
  old: StyleMap,
  look: StyleMap,
  model: qzGeometry | null,
): qzRectangle | null {
  if (!geometry?.width || !geometry.height || geometry.relative || !model?.width || !model.height) return null;
  const { x, y, width } = geometry;
  if (isOfRacks(old) && isOfRacks(look)) return new qzRectangle(x, y, width, model.height);
  if (children?.some(child => child.vertex)) return null;
  let size: Size = geometry;
  const isRigid = look['aspect'] === 'fixed' || isIcon(look);
  // A task needs the room for its text: the event that it becomes would be twice as large as all others
  const isTooLarge = isIcon(look) && !isIcon(old) && reshape(geometry, model).width > model.width;
  if ((isIcon(old) && !isLabelOutside(look)) || isTooLarge) size = model;
  else if (isRigid && !haveSameProportions(geometry, model)) size = reshape(geometry, model);
  else return null;
  return new qzRectangle(
    geometry.getCenterX() - size.width / 2,
    geometry.getCenterY() - size.height / 2,
    size.width,
    size.height,
  );
}
