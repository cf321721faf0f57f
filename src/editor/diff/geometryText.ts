/*
 * Turns geometries into XML text through the codec and builds new ones from such text, so that
 * differences hold plain text.
 */
import { qzCodec } from '../../core/io/qzCodec';
import type { qzGeometry } from '../../core/model/qzGeometry';
import { qzUtils } from '../../core/util/qzUtils';

/** Geometries as they stand in differences. */

export const writeGeometry = (geometry: qzGeometry): string => qzUtils.getXml(new qzCodec().encode(geometry));

export const readGeometry = (xml: unknown): qzGeometry =>
  new qzCodec().decode(qzUtils.parseXml(String(xml)).documentElement);
