import { readXml } from '../../core/io/plainXml';
import { qzCodec } from '../../core/io/qzCodec';
import { encodeAsText } from '../../core/io/XmlDraft';
import type { qzGeometry } from '../../core/model/qzGeometry';

/** Geometries as they stand in differences: there may be one for each cell of a large diagram. */

let codec: qzCodec | null = null;

export const writeGeometry = (geometry: qzGeometry): string => encodeAsText(geometry);

export function readGeometry(xml: unknown): qzGeometry {
  codec ??= new qzCodec();
  return codec.decode(readXml(String(xml)));
}
