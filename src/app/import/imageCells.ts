import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import type { Graph } from '../../editor/graph';
import { toStyleAddress } from '../../editor/ui/toStyleAddress';
import { getOpenParent } from './openParent';

/** The look of pictures from outside; their address follows. */
const imageStyle =
  'shape=image;verticalLabelPosition=bottom;labelBackgroundColor=default;verticalAlign=top;aspect=fixed;imageAspect=0;image=';

/** True for an address or a file name that ends like that of a picture. */
export const isPictureAddress = (text: string): boolean => /\.(gif|jpe?g|tiff|png|svg)$/i.test(text);

interface Place {
  x: number;
  y: number;
  width: number;
  height: number;
}

export const insertImageCell = (graph: Graph, address: string, { x, y, width, height }: Place): qzCell =>
  transaction(graph.model, () =>
    graph.insertVertex(getOpenParent(graph), null, '', x, y, width, height, `${imageStyle}${toStyleAddress(address)};`),
  );

/** The size of a picture that must not be larger than a square; it keeps its proportions and is never enlarged. */
export function fitSize(width: number, height: number, maxSize: number): { width: number; height: number } {
  const [w, h] = [Math.max(1, width), Math.max(1, height)];
  const scale = Math.min(1, maxSize / w, maxSize / h);
  return { width: Math.max(1, Math.round(w * scale)), height: Math.max(1, Math.round(h * scale)) };
}
